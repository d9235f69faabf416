#include "server/accounts.h"

#include "core/formats/digest.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "server/keys.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace StandIn;

class AccountsTest : public testing::Test {
protected:
    const std::string phone = "13800000000", other = "13800000001";
    std::optional<Accounts> accounts;

    void SetUp() override {
        const std::string folder = testing::TempDir() + "accounts_test";
        std::filesystem::remove_all(folder);
        Files::setFolders(folder, folder);
        Clock::drive(1'767'585'600'000);
        accounts.emplace();
    }

    Json ask(const char* cmd, JsonList paras, const std::string& caller = Keys::registrationCaller()) {
        return Json::parse(
            accounts->answer(Json(JsonObject{{"uid", caller}, {"cmd", cmd}, {"paras", std::move(paras)}}).text()));
    }
    bool accepts(const char* cmd, JsonList paras) { return ask(cmd, std::move(paras))["err"] == Json("0"); }
    bool logsIn(const std::string& account, const std::string& password) {
        return accepts("6001", {account, Md5(password), "103"});
    }
    Json report(const std::string& account) {
        const std::string query = "addTs=0&app=103&pid=" + account;
        return Json::parse(accounts->report(query + "&sign=" + Md5(query + Keys::report())))["data"];
    }
    // The code that was printed for a phone.
    std::string code(const char* cmd, const std::string& account) {
        testing::internal::CaptureStderr();
        EXPECT_TRUE(accepts(cmd, {account, "103"}));
        const std::string printed = testing::internal::GetCapturedStderr();
        return printed.substr(printed.rfind(' ') + 1, 6);
    }
};

TEST_F(AccountsTest, OnlyTheVeryFirstAccountIsMadeOnTheSpot) {
    EXPECT_FALSE(logsIn("123", "secret"));
    const Json first = ask("6001", {phone, Md5("secret"), "103"});
    EXPECT_EQ(first["result"]["created"], Json(true));
    const Json again = ask("6001", {phone, Md5("secret"), "103"});
    EXPECT_EQ(again["result"]["created"], Json(false));
    EXPECT_EQ(again["result"]["uid"], first["result"]["uid"]);
    EXPECT_FALSE(logsIn(phone, "guess"));
    EXPECT_FALSE(logsIn(other, "secret"));
}

TEST_F(AccountsTest, PasswordsAreKeptAsSaltedHashes) {
    logsIn(phone, "secret");
    ASSERT_TRUE(accepts("6004", {other, Md5("secret"), code("4001", other)}));
    const std::string file = Files::read("accounts.json").value();
    EXPECT_EQ(file.find(Md5("secret")), file.npos);
    const Json saved = Json::parse(file);
    EXPECT_NE(saved[phone]["hash"], saved[other]["hash"]);
    accounts.emplace();
    EXPECT_TRUE(logsIn(other, "secret"));
}

TEST_F(AccountsTest, ACodeServesOnceAndForAWhile) {
    logsIn(phone, "secret");
    const std::string used = code("4002", phone);
    EXPECT_FALSE(accepts("6007", {phone, Md5("new"), used == "000000" ? "000001" : "000000"}));
    EXPECT_TRUE(accepts("6007", {phone, Md5("new"), used}));
    EXPECT_TRUE(logsIn(phone, "new"));
    EXPECT_FALSE(accepts("6007", {phone, Md5("newer"), used}));
    const std::string late = code("4002", phone);
    Clock::advance(3600);
    EXPECT_FALSE(accepts("6007", {phone, Md5("newer"), late}));
    EXPECT_FALSE(accepts("6006", {phone, Md5("newer"), "secret"}));
    EXPECT_TRUE(accepts("6006", {phone, Md5("newer"), "new"}));
    EXPECT_TRUE(logsIn(phone, "newer"));
}

TEST_F(AccountsTest, TheTimeOfMinorsIsCounted) {
    logsIn(phone, "secret");
    EXPECT_EQ(report(phone)["ageType"], Json("00")) << "who only tries the game";
    ASSERT_TRUE(accepts("6004", {other, Md5("secret"), code("4001", other)}));
    EXPECT_EQ(report(other)["ageType"], Json("01")) << "who has registered and not yet told a name";
    accepts("6003", {other, "小明", "110101199003071233", "103"});
    EXPECT_EQ(report(other)["ageType"], Json("00"));
    accepts("6003", {phone, "小明", "110101201501011234", "103"});
    for (const int pause : {15, 0, 15, 3600}) Clock::advance(pause), report(phone); // two at once count once
    const Json data = report(phone);
    EXPECT_NE(data["ageType"], Json("00"));
    EXPECT_EQ(data["todayGameTime"], Json(30));
}

TEST_F(AccountsTest, OfAnIdentityNumberOnlyTheDayOfBirthIsKept) {
    Files::write("accounts.json", R"({"13800000000": {"id": "100001", "identityNumber": "110101201501011234"},
        "13800000001": {"id": "100002", "identityNumber": ""}})"); // as older servers wrote it
    accounts.emplace();
    accepts("6003", {other, "小红", "110101201602021234", "103"});
    const std::string file = Files::read("accounts.json").value();
    for (const char* end : {"011234", "021234", "identity"}) EXPECT_EQ(file.find(end), file.npos) << file;
    accounts.emplace();
    for (const std::string& account : {phone, other}) {
        EXPECT_EQ(report(account)["isRealname"], Json(true));
        EXPECT_EQ(report(account)["ageType"], Json("01"));
    }
}

TEST_F(AccountsTest, WhoLacksTheKeysGetsNoCodeAndReportsNothing) {
    logsIn(phone, "secret");
    EXPECT_NE(ask("4001", {other, "103"}, "")["err"], Json("0"));
    EXPECT_EQ(accounts->codeOf(other), "");
    const std::string query = "addTs=0&app=103&pid=" + phone;
    for (const std::string& report : {query, query + "&sign=", query + "&sign=" + Md5(query)})
        EXPECT_EQ(Json::parse(accounts->report(report))["ret"], Json(1)) << report;
}
