/*
 * Serves one made-up game file from a local HTTP server and checks how the start of the client
 * takes it: a failure box, the closed-server flag, the forbidden word list and the window labels.
 * A test builds a file with document(), packs it with GZipEncode and passes it to begins(). That
 * stores the bytes in `stored`, which the server's handler sends back when GameCfg::Init asks for
 * them. The label test skips the server and loads an unpacked document directly.
 */
#include "start/game_data.h"

#include "battle/world/static_tool.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/rows/texts.h"
#include "config/store.h"
#include "core/formats/msgpack.h"
#include "engine/app/loop.h"
#include "net/game_server.h"
#include "shell/dialogs/message_box.h"
#include "shell/resources/game_cfg.h"
#include "shell/windows/panel_helper.h"
#include "start/sens_word_filter.h"

// The game's data come from a storage on this machine.
class GameDataTest : public GameServerTest {
protected:
    GameDataTest() : GameServerTest(ASSETS_DIR) {}

    void SetUp() override {
        // One handler answers any path with whatever `stored` holds at that moment, and the ETag
        // stays the same even when the bytes change.
        server.Get("/.*", [this](const httplib::Request&, httplib::Response& response) {
            response.set_header("ETag", "\"tag\"");
            response.set_content(stored, "application/octet-stream");
        });
        GameServerTest::SetUp();
        Settings::set("storage_base", "http://" + address);
    }
    // The tables and the language are static and outlive a test, so they are put back here. The
    // label test, for one, ends with the language at jp.
    void TearDown() override {
        GameServerTest::TearDown();
        GameConfigData::OnReload();
        GameCfg::mySettingLanguage = GameSeting_Language::zh;
    }

    // Rows may be of different types: the fold puts them in one after another, behind one default
    // row of each of the two settings tables. The result is not gzipped yet.
    template<class... Rows> static std::string document(Rows... rows) {
        config::GameTables tables;
        tables.put(sm_globalsettings());
        tables.put(sm_glc2());
        (tables.put(rows), ...);
        return config::writeDocument(tables);
    }

    // Does the login go on with this file?
    bool begins(const std::string& file) {
        stored = file;
        // With an unchanging ETag, a kept download could pass for the new file, so the cache goes
        // before each start.
        std::filesystem::remove_all(data + "/HttpDownloadCache");
        bool goesOn = false;
        GameCfg::Init([&] {
            SharedStaticTool::Build();
            goesOn = true;
        });
        // The callback writes to a local variable, so the frames must run before this function
        // returns. If the callback never comes, the answer stays false.
        settle();
        return goesOn;
    }

private:
    std::string stored;
};

using CompressUtil::GZipEncode;

TEST_F(GameDataTest, WhatCannotBeUsedEndsInOneBox) {
    sm_skills misspelt;
    misspelt.bullet_hitType = "BlowUp,Typo";
    // The message alone is as long as longestUnpacked, so the document around it exceeds that
    // length.
    const sm_errmsg huge{.msg = std::string(CompressUtil::longestUnpacked, 'x')};
    MsgpackWriter flood; // 20 kilobytes when it is packed
    // In MessagePack the byte 0x80 is an empty map, so each of the 20,000,000 rows costs one byte,
    // and the repetition packs down to almost nothing.
    flood.map(1), flood.text("waves"), flood.map(1), flood.integer(1), flood.list(20'000'000);
    flood.bytes.append(20'000'000, '\x80');
    // "cut off" is shortened before it is packed: the gzip is whole and the document inside ends
    // after 99 bytes. "nil" is a valid MessagePack value, but no map of tables.
    const std::pair<const char*, std::string> cases[] = {{"empty", ""}, {"no gzip", document()},
        {"cut off", GZipEncode(document().substr(0, 99))}, {"nil", GZipEncode("\xC0")},
        {"too long", GZipEncode(document(huge))}, {"a wrong word", GZipEncode(document(misspelt))},
        {"empty rows without end", GZipEncode(flood.bytes)}};
    for (const auto& [fault, file] : cases) {
        EXPECT_FALSE(begins(file)) << fault;
        EXPECT_TRUE(UI_CueDialog::mInstance->showing()) << fault;
        EXPECT_EQ(
            textOf("ForeverUI/UI_CueDialog/CueDialog/Panel/content"), "游戏配置加载失败.\n 检查网络后重新启动游戏!");
        // Closed here, so that the next case has to open a box of its own.
        UI_CueDialog::mInstance->Close();
    }
    // The failures before leave nothing behind that would stop a good file.
    EXPECT_TRUE(begins(GZipEncode(document())));
    EXPECT_FALSE(UI_CueDialog::mInstance->showing());
}

TEST_F(GameDataTest, WithoutAListOfForbiddenWordsThereIsOnlyTheWayOut) {
    const std::string box = "ForeverUI/UI_CueDialog/CueDialog/Panel/";
    SensWordFilter::Init();
    settle();
    EXPECT_EQ(textOf(box + "content"), "游戏内置敏感数据库初始化失败!\n (建议重启游戏尝试自动修复) \n");
    EXPECT_FALSE(sees(box + "ButtonCancel"));
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a client that has quit stays so
    // The child process taps the button and then exits with quitting() as its code, so code 1
    // means that the tap made the client quit.
    EXPECT_EXIT((tap(box + "ButtonConfirm"), std::_Exit(Loop::quitting())), testing::ExitedWithCode(1), "");
}

// The server counts as closed while start < now < end. With start == now or end == now it is open,
// yet the reason is filled in all three cases and the login goes on.
TEST_F(GameDataTest, MaintenanceLeavesOutBothOfItsEnds) {
    constexpr int now = 1'700'000'000;
    const struct {
        int start, end;
        bool isClosed;
    } cases[] = {{now - 1, now + 1, true}, {now, now + 1, false}, {now - 1, now, false}};
    for (const auto& [start, end, isClosed] : cases) {
        // The clock takes milliseconds; the LL keeps the product from overflowing an int.
        Clock::drive(now * 1000LL);
        ASSERT_TRUE(begins(GZipEncode(document(sm_service_schedule{{}, 1, start, end, "搬家"}))));
        EXPECT_EQ(GameCfg::CloseServer, isClosed) << start << " " << end;
        EXPECT_EQ(GameCfg::StrCloseServerReason, "搬家");
    }
}

TEST_F(GameDataTest, WindowsAreLabelledInTheChosenLanguage) {
    const std::string window = "UI_ShiLingTipsWindow";
    GameConfigData::InitMsgp(document(sm_localtexts{{}, window + "_TitleText", "年龄", "Age", "年齢"}));
    using enum GameSeting_Language;
    for (const auto& [language, title] : {std::pair{zh, "年龄"}, {en, "Age"}, {jp, "年齢"}}) {
        GameCfg::mySettingLanguage = language;
        PanelHelper::Instance().ShowPanel(window);
        EXPECT_EQ(textOf(window + "/Panel/TitleText"), title);
        // Unloaded, so that the next language has to label the window anew.
        PanelHelper::Instance().UnloadPanel(window);
    }
}
