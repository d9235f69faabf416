#include "server/accounts.h"

#include "core/dates.h"
#include "core/formats/data_error.h"
#include "core/formats/digest.h"
#include "core/texts/str_parser.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "server/keys.h"
#include "server/records.h"

#include <algorithm>
#include <cstdio>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <utility>

namespace StandIn {

constexpr const char* file = "accounts.json";
constexpr int codeSeconds = 600, codeTries = 5;

// What the player reads when the server says no.
struct Rejected {
    std::string text;
};

template<std::size_t Count> static std::string randomHex() {
    unsigned char bytes[Count];
    if (RAND_bytes(bytes, Count) != 1) throw Rejected{"服务器繁忙，请稍后再试！"};
    return hexDigits(bytes);
}

static std::string slowHash(const std::string& digest, const std::string& salt) {
    constexpr std::uint64_t cost = 1 << 14, blocks = 8, lanes = 1, memory = 64 << 20;
    unsigned char key[32];
    const auto* saltBytes = reinterpret_cast<const unsigned char*>(salt.data());
    if (EVP_PBE_scrypt(
            digest.data(), digest.size(), saltBytes, salt.size(), cost, blocks, lanes, memory, key, sizeof key) != 1)
        throw Rejected{"服务器繁忙，请稍后再试！"};
    return hexDigits(key);
}

static void setPassword(Account& account, const std::string& digest) {
    account.salt = randomHex<16>();
    account.hash = slowHash(digest, account.salt);
}

static bool hasPassword(const Account& account, const std::string& digest) {
    return isSameSecret(slowHash(digest, account.salt), account.hash);
}

static std::string text(const JsonList& paras, std::size_t index) {
    return index < paras.size() ? fromJson<std::string>(paras[index]) : "";
}

// Of an identity number only the day of birth is kept. Those of 15 digits have none: their owners are grown up.
static void tellName(Account& account, const std::string& identityNumber) {
    account.isNamed = true;
    account.born = identityNumber.size() == 18 ? StrParser::number<int>(identityNumber.substr(6, 8)) : 0;
}

Accounts::Accounts() {
    constexpr const char* wholeNumber = "identityNumber"; // an older server kept it
    const std::string kept = Files::read(file).value_or("{}");
    try {
        const Json saved = Json::parse(kept);
        fromJson(saved, accounts);
        if (kept.find(wholeNumber) == kept.npos) return;
        for (auto& [name, account] : accounts)
            if (const auto number = fromJson<std::string>(saved[name][wholeNumber]); !number.empty())
                tellName(account, number);
        Files::write(file, toJson(accounts).text());
    } catch (const DataError& error) {
        throw DataError(std::string(file) + ": " + error.what());
    }
}

void Accounts::save() const {
    if (!Files::write(file, toJson(accounts).text())) throw Rejected{"服务器繁忙，请稍后再试！"};
}

Account& Accounts::known(const std::string& name) {
    Account* account = accounts.find(name);
    if (!account) throw Rejected{"账号不存在，请先注册！"};
    return *account;
}

Account& Accounts::create(const std::string& name, const std::string& digest) {
    const bool isPhone = (name.size() == 11 || (name.size() == 12 && name[0] == '0')) &&
        std::ranges::all_of(name, [](char c) { return c >= '0' && c <= '9'; });
    if (!isPhone) throw Rejected{"手机号错误，请输入正确手机号！"};
    Account& account = accounts[name];
    account.id = std::to_string(100000 + accounts.size());
    account.name = name;
    setPassword(account, digest);
    return account;
}

// The first player who comes needs no registration: the account is made on the spot, and the answer says so.
Json Accounts::logIn(const JsonList& paras) {
    const std::string name = text(paras, 0), digest = text(paras, 1);
    const bool isFirst = accounts.empty();
    if (isFirst) {
        create(name, digest).isTrial = true;
        save();
        std::fprintf(stderr, "A new account was made for %s.\n", name.c_str());
    }
    const Account& account = known(name);
    if (!isFirst && !hasPassword(account, digest)) throw Rejected{"账号或密码错误！"};
    const bool isVerified = account.isTrial || account.isNamed;
    return JsonObject{{"uid", account.id}, {"realname_verified", isVerified}, {"created", isFirst}};
}

void Accounts::sendCode(const std::string& name, bool mustExist) {
    if (mustExist) known(name);
    if (!mustExist && accounts.contains(name)) throw Rejected{"该手机号已注册！"};
    unsigned char bytes[4];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw Rejected{"服务器繁忙，请稍后再试！"};
    const unsigned number = (bytes[0] | bytes[1] << 8 | bytes[2] << 16 | unsigned(bytes[3]) << 24) % 1'000'000;
    char digits[7];
    std::snprintf(digits, sizeof digits, "%06u", number);
    codes[name] = {digits, serverNow() + codeSeconds, codeTries};
    std::fprintf(stderr, "The code for %s is %s.\n", name.c_str(), digits);
}

std::string Accounts::codeOf(const std::string& name) {
    const std::lock_guard guard(mutex);
    const Code* code = codes.find(name);
    return code ? code->digits : "";
}

void Accounts::spendCode(const std::string& name, const std::string& digits) {
    Code* code = codes.find(name);
    if (!code || code->until < serverNow() || code->triesLeft-- < 1) throw Rejected{"验证码已失效，请重新获取！"};
    if (code->digits != digits) throw Rejected{"验证码错误！"};
    codes.erase(name);
}

Json Accounts::obey(const std::string& cmd, const JsonList& paras) {
    const std::string name = text(paras, 0), digest = text(paras, 1);
    if (cmd == "6001") return logIn(paras);
    if (cmd == "4001" || cmd == "4002") return sendCode(name, cmd == "4002"), JsonObject();
    if (cmd == "6008") return JsonObject(); // a logout ends nothing here
    if (cmd == "6004") {
        if (accounts.contains(name)) throw Rejected{"该手机号已注册！"};
        spendCode(name, text(paras, 2));
        create(name, digest);
    } else if (cmd == "6007") {
        Account& account = known(name);
        spendCode(name, text(paras, 2));
        setPassword(account, digest);
    } else if (cmd == "6006") {
        Account& account = known(name);
        if (!hasPassword(account, Md5(text(paras, 2)))) throw Rejected{"原密码错误！"}; // sent as it was typed
        setPassword(account, digest);
    } else if (cmd == "6003") {
        tellName(known(name), text(paras, 2));
    } else {
        throw Rejected{"未知的请求！"};
    }
    save();
    return JsonObject();
}

std::string Accounts::answer(const std::string& request) {
    const std::lock_guard guard(mutex);
    try {
        const Json packet = Json::parse(request);
        const Json& paras = packet["paras"];
        const auto cmd = fromJson<std::string>(packet["cmd"]);
        if (cmd == "4001" && !isSameSecret(fromJson<std::string>(packet["uid"]), Keys::registrationCaller()))
            throw Rejected{"该客户端不能申请验证码！"};
        const Json result = obey(cmd, paras.list() ? *paras.list() : JsonList());
        return Json(JsonObject{{"err", "0"}, {"result", result}}).text();
    } catch (const Rejected& rejected) {
        return Json(JsonObject{{"err", "1"}, {"tag", JsonObject{{"errmsg", rejected.text}}}}).text();
    } catch (const DataError&) {
        return Json(JsonObject{{"err", "1"}, {"tag", JsonObject{{"errmsg", "请求的内容有误！"}}}}).text();
    }
}

// Who has registered counts as a minor until the real name was told.
static bool isGrownUp(const Account& account) {
    if (!account.isNamed) return account.isTrial;
    const std::time_t now = serverNow() + beijingOffset;
    std::tm date{};
    gmtime_r(&now, &date);
    const int today = (date.tm_year + 1900) * 10000 + (date.tm_mon + 1) * 100 + date.tm_mday;
    return today - account.born >= 18'0000;
}

// Reports come every 15 seconds, at times from two places at once. What lies between two of them was played.
std::string Accounts::report(const std::string& formText) {
    constexpr std::int64_t longestPause = 30;
    const std::lock_guard guard(mutex);
    const std::string query = formText.substr(0, formText.find("&sign="));
    if (!isSameSecret(formText, query + "&sign=" + Md5(query + Keys::report())))
        return Json(JsonObject{{"ret", 1}, {"msg", "签名错误"}}).text();
    std::string name;
    for (const std::string_view field : StrParser::Split(query, '&'))
        if (field.starts_with("pid=")) name = field.substr(4);
    Account* account = accounts.find(name);
    if (!account) return Json(JsonObject{{"ret", 1}, {"msg", "账号不存在"}}).text();
    if (const int day = tsDay(serverNow()); account->day != day) account->day = day, account->secondsToday = 0;
    const std::int64_t pause = serverNow() - std::exchange(account->reportedAt, serverNow());
    if (pause > 0 && pause <= longestPause) account->secondsToday += int(pause);
    Files::write(file, toJson(accounts).text());
    const JsonObject data{{"isRealname", account->isNamed}, {"ageType", isGrownUp(*account) ? "00" : "01"},
        {"todayGameTime", account->secondsToday}};
    return Json(JsonObject{{"ret", 0}, {"data", data}, {"sign", ""}, {"msg", ""}}).text();
}

}
