#include "server_fixture.h"

#include "core/formats/compress.h"
#include "core/formats/digest.h"
#include "server/web.h"

#include <algorithm>
#include <thread>

TEST_F(ServerTest, OnlyTheNewestLoginIsHeard) {
    const std::string old = token;
    EXPECT_EQ(send(CmdCode::task_getInfo).err, ErrCode::ok);
    signIn();
    EXPECT_NE(token, old);
    const auto ask = [this](const std::string& account, const std::string& tk) {
        return server->answer({account, CmdCode::task_getInfo, {}, ++ts, 1, 0, tk}).err;
    };
    EXPECT_EQ(ask(uid, old), ErrCode::err_anotherlogin);
    EXPECT_EQ(ask(uid, ""), ErrCode::err_signo);
    EXPECT_EQ(ask("own-100002", token), ErrCode::err_signo);
    EXPECT_EQ(ask(uid, token), ErrCode::ok);

    server.emplace(); // a new start
    EXPECT_EQ(ask(uid, old), ErrCode::err_signo);
    EXPECT_EQ(ask(uid, token), ErrCode::ok);
    EXPECT_EQ(Files::read("players/" + Files::list("players").at(0))->find(token), std::string::npos);
}

TEST_F(ServerTest, ACommandThatIsSentAgainIsNotDoneAgain) {
    const int piece = giveOne("1101001");
    give("101,50;1,100000");
    const ReqVo first{uid, CmdCode::store_equipUpgrade, {piece}, ++ts, 1, 7, token};
    ASSERT_EQ(server->answer(first).err, ErrCode::ok);
    result(CmdCode::store_equipUpgrade, {piece});

    // Also after a new start of the server. The answer tells what is true by now.
    server.emplace();
    signIn();
    ReqVo again = first;
    again.SN = 9;
    again.TK = token;
    const RespVo reply = server->answer(again);
    ASSERT_EQ(reply.err, ErrCode::ok);
    EXPECT_EQ(fromJson<Info_Store>(reply.result["store"]).equip.find(piece)->level, 3);
    EXPECT_EQ(player().store.equip.find(piece)->level, 3);
}

// The client may have put newer data in place meanwhile, and the answer's handler then changes those.
TEST_F(ServerTest, AnAnswerThatIsGivenAgainBringsThePlayerAsHeIsNow) {
    give("50202,1;2,1000");
    const auto sendTwice = [this](int cmd, JsonList paras, const std::function<void()>& meanwhile) {
        const ReqVo command{uid, cmd, std::move(paras), ++ts, 1, 0, token};
        EXPECT_EQ(server->answer(command).err, ErrCode::ok) << cmd;
        meanwhile();
        return server->answer(command).result;
    };
    const int first = player().heros.CurrentHeroId;
    const Json hero = sendTwice(CmdCode::hero_switch, {201}, [&] { result(CmdCode::hero_switch, {first}); });
    EXPECT_EQ(hero["player"]["heros"]["CurrentHeroId"], Json(first));
    const Json renamed =
        sendTwice(CmdCode::user_setNewNickname, {"桃花仙子"}, [&] { result(CmdCode::shop_BuyTili, {0}); });
    EXPECT_EQ(renamed["player"]["baseInfo"]["cash"], Json(player().baseInfo.cash));
}

TEST_F(ServerTest, ARefusedCommandLeavesNothingDone) {
    const int piece = giveOne("1101001");
    const Json before = toJson(player());
    EXPECT_EQ(send(CmdCode::store_equipUpgrade, {piece}).err, ErrCode::notenough_item); // the gold would do
    EXPECT_EQ(toJson(player()), before);
    EXPECT_EQ(send(CmdCode::store_equipUpgrade).err, ErrCode::parasnotenough_msg);
    EXPECT_EQ(send(CmdCode::store_equipUpgrade, {"piece"}).err, ErrCode::paras_err);
    EXPECT_EQ(send(CmdCode::store_equipUpgrade, {999}).err, ErrCode::user_store_NoEquip);
}

TEST_F(ServerTest, AnAnswerCannotNameAPartThatNoPlayerHas) {
    EXPECT_EQ(render(player(), {{"store", "gold"}}).object()->size(), 2u);
    EXPECT_THROW(render(player(), {{"store", "glod"}}), DataError);
}

TEST_F(ServerTest, ADamagedPlayerIsReportedAndKept) {
    const std::string file = "players/" + Files::list("players").at(0);
    Files::write(file, "{\"player\":");
    EXPECT_EQ(signIn().err, ErrCode::user_data_broken_err);
    EXPECT_EQ(Files::read(file), "{\"player\":");
}

// The whole server behind a port, as the client sees it.
class WebTest : public ServerTest {
protected:
    Accounts accounts;
    std::unique_ptr<Web> web;
    httplib::Server http;
    std::thread thread;
    std::optional<httplib::Client> client;

    void SetUp() override {
        ServerTest::SetUp();
        web.reset(new Web{*server, accounts, gameData(), gameData()});
        web->open(http);
        const int port = http.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { http.listen_after_bind(); });
        client.emplace("127.0.0.1", port);
    }
    void TearDown() override {
        http.stop();
        thread.join();
    }

    httplib::Result post(int cmd, JsonList paras = {}) {
        const ReqVo request{uid, cmd, paras, ++ts, 1, 0, token};
        return client->Post(
            "/kovu2026/own/Gameserver/App/", CompressUtil::Deflate(toJson(request).text()), "application/octet-stream");
    }
    static RespVo read(const httplib::Result& reply) {
        return fromJson<RespVo>(Json::parse(CompressUtil::InFlate(reply->body)));
    }
};

TEST_F(WebTest, FaultsHappenOnceAsOrdered) {
    const auto order = [this](const std::string& what) { return client->Post("/order/" + what)->status; };
    EXPECT_EQ(order("refuse?cmd=6201&value=3014"), 200);
    EXPECT_EQ(read(post(CmdCode::system_Message, {0})).err, ErrCode::ok);
    EXPECT_EQ(read(post(CmdCode::task_getInfo)).err, ErrCode::notenough_gold_msg);
    EXPECT_EQ(read(post(CmdCode::task_getInfo)).err, ErrCode::ok);
    for (const char* broken : {"cut", "drop"}) {
        order(broken);
        EXPECT_FALSE(post(CmdCode::task_getInfo)) << broken;
    }
    order("nonsense");
    EXPECT_THROW(read(post(CmdCode::task_getInfo)), DataError);
    order("status?value=503");
    EXPECT_EQ(post(CmdCode::task_getInfo)->status, 503);
    order("grant?items=2,50");
    EXPECT_EQ(read(post(CmdCode::task_getInfo)).err, ErrCode::ok);
    EXPECT_EQ(player().baseInfo.cash, 150);
    EXPECT_EQ(order("nothing"), 404);
}

TEST_F(WebTest, ABodyThatHoldsNoCommandIsRefused) {
    for (const std::string& body : {std::string("nonsense"), CompressUtil::Deflate("[1")})
        EXPECT_EQ(read(client->Post("/kovu2026/own/Gameserver/App/", body, "application/octet-stream")).err,
            ErrCode::paras_err);
}

TEST_F(WebTest, AKnownFileIsNotSentAgain) {
    const char* path = "/kovu2026/own/cfg/1.2.3/Client.msgp";
    const auto whole = client->Get(path);
    ASSERT_EQ(whole->status, 200);
    std::string tag = '"' + Md5(whole->body) + '"';
    std::ranges::transform(tag, tag.begin(), ::toupper);
    EXPECT_EQ(whole->get_header_value("ETag"), tag) << "the client checks its copies so";
    const auto known = client->Get(path, {{"If-None-Match", whole->get_header_value("ETag")}});
    EXPECT_EQ(known->status, 304);
    EXPECT_TRUE(known->body.empty());
}
