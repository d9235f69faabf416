#include "server_fixture.h"

#include "core/compress.h"

#include <fstream>

std::string ServerTest::gameData() { return testGameFile(); }

void ServerTest::loadSampleGame() {
    if (GameConfigData::IsReady()) return;
    std::ifstream file(gameData(), std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(file)), {});
    GameConfigData::InitMsgp(CompressUtil::GZipDecode(bytes));
}
