#include "config/gates.h"
#include "config/store.h"
#include "core/data_error.h"
#include "core/msgpack.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

static std::string bytesOfSecretBoxes() {
    config::GameTables tables;
    auto box = std::make_shared<sm_gate_sbox>();
    box->id = 1;
    box->gateId = 101;
    box->posX = 2.5f;
    box->posY = -1;
    box->stype = 2;
    tables.table("gate_sbox")->put(box);
    return config::writeDocument(tables);
}

TEST(Document, IsWrittenInItsCanonicalForm) {
    const std::string bytes = bytesOfSecretBoxes();
    EXPECT_EQ(bytes.substr(0, 19), "\xDE\x00\x5E\xAEglobalsettings\xC0"s);
    const std::string row = "\x86\xA2id\x01\xA6gateId\x65\xA4posX\xCA\x40\x20\x00\x00\xA4posY\xCA\xBF\x80\x00\x00"
                            "\xA6sboxId\xC0\xA5stype\x02"s;
    EXPECT_NE(bytes.find("\xA9gate_sbox\x81\x65\x91"s + row), bytes.npos);
}
