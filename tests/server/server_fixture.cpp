/*
 * Unpacks the sample game's tables into GameConfigData, once per process however many tests ask.
 */
#include "server_fixture.h"

#include "core/formats/compress.h"
#include "engine/files/read_whole.h"

std::string ServerTest::gameData() { return testGameFile(); }

void ServerTest::loadSampleGame() {
    if (GameConfigData::IsReady()) return;
    GameConfigData::InitMsgp(CompressUtil::GZipDecode(Files::readWhole(gameData()).value()));
}
