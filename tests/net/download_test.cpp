#include "core/formats/digest.h"
#include "net/game_server.h"
#include "net/http_helper.h"

#include <algorithm>

// A storage that marks its files with their digests, as the real one does.
class DownloadTest : public GameServerTest {
protected:
    DownloadTest() : GameServerTest(ASSETS_DIR) {}

    std::string stored = "first", tag;
    std::vector<std::string> known; // the tags that the client named
    int sent = 0;

    void SetUp() override {
        server.Get("/.*", [this](const httplib::Request& request, httplib::Response& response) {
            if (stored.empty()) return void(response.status = 404);
            known.push_back(request.get_header_value("If-None-Match"));
            const std::string now = tag.empty() ? "\"" + upper(Md5(stored)) + "\"" : tag;
            if (now != "-") response.set_header("ETag", now);
            if (known.back() == now) return void(response.status = 304);
            ++sent;
            response.set_content(stored, "application/octet-stream");
        });
        GameServerTest::SetUp();
    }

    static std::string upper(std::string text) {
        std::transform(text.begin(), text.end(), text.begin(), ::toupper);
        return text;
    }
    static std::string fileOf(const std::string& bytes) { return "HttpDownloadCache/" + upper(Md5(bytes)); }

    std::string load(const std::string& name = "/Client.msgp") {
        std::string got = "nothing came";
        HttpHelper::DownLoadWithCache("http://" + address + name, [&](const std::string& bytes) { got = bytes; });
        settle();
        return got;
    }
};

TEST_F(DownloadTest, AnUnchangedFileTravelsOnce) {
    EXPECT_EQ(load(), "first");
    EXPECT_EQ(load(), "first");
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(known, (std::vector<std::string>{"\"0\"", "\"" + upper(Md5("first")) + "\""}));
    stored = "second";
    EXPECT_EQ(load(), "second");
    EXPECT_EQ(load("/senswords.txt"), "second");
    EXPECT_EQ(Files::list("HttpDownloadCache").size(), 1u) << "the old file has gone";
}

TEST_F(DownloadTest, DamagedCopiesAndIndexesAreFetchedAnew) {
    load();
    Files::write(fileOf("first"), "fIrst");
    EXPECT_EQ(load(), "first");
    EXPECT_TRUE(sees("UI_TipsWindow")) << "the player hears of it";
    EXPECT_EQ(Files::read(fileOf("first")), "first");
    for (const char* broken : {"{\"http", "[]", "{\"http://x\":[1]}"}) {
        Files::write("HttpDownloadCacheData.db", broken);
        EXPECT_EQ(load(), "first") << broken;
    }
    EXPECT_EQ(sent, 5);
}

TEST_F(DownloadTest, TagsNeverLeadOutOfTheFolder) {
    Files::write("Local.conf", "mine");
    tag = "\"../Local.conf\"";
    EXPECT_EQ(load(), "first") << "it is used, but not kept";
    EXPECT_EQ(Files::read("Local.conf"), "mine");
    tag = "";
    Files::write("HttpDownloadCacheData.db",
        toJson(OrderedMap<std::string, std::string>{{"http://" + address + "/Client.msgp", "\"../Local.conf\""}})
            .text());
    EXPECT_EQ(load(), "first");
    EXPECT_EQ(Files::read("Local.conf"), "mine");
}

TEST_F(DownloadTest, WhatCannotBeKeptIsUsedAllTheSame) {
    tag = '"' + std::string(400, 'A') + '"';
    EXPECT_EQ(load(), "first") << "no file can have so long a name";
    tag = "";
    std::filesystem::create_directories(data + "/HttpDownloadCacheData.db/in the way");
    EXPECT_EQ(load(), "first");
}

TEST_F(DownloadTest, WithoutAFileThereIsNothing) {
    tag = "-";
    EXPECT_EQ(load(), "") << "no entity tag";
    tag = "";
    stored = "";
    EXPECT_EQ(load(), "") << "no file";
}
