#include "server/game_server.h"

#include "core/formats/digest.h"
#include "engine/log.h"
#include "server/belongings.h"
#include "server/names.h"
#include "server/progress.h"

#include <algorithm>
#include <openssl/rand.h>
#include <openssl/sha.h>

namespace StandIn {

constexpr int zones[] = {1, 2}; // new players come to the first
constexpr int openZone = 1;     // how the client is told that a zone is new
constexpr int dataVersion = 1;
constexpr std::size_t rememberedCommands = 100;

static std::string randomToken() {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw Refusal{ErrCode::err_innerfault};
    return hexDigits(bytes);
}

static std::string digestOf(const std::string& token) {
    unsigned char bytes[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(token.data()), token.size(), bytes);
    return hexDigits(bytes);
}

template<class Record> static bool addPart(const Record& record, const std::string& name, JsonObject& result) {
    for (const json::Field& field : json::fieldsOf<Record>()) {
        if (field.name != name) continue;
        result.emplace_back(name, field.write(reinterpret_cast<const char*>(&record) + field.offset));
        return true;
    }
    return false;
}

Json render(const Player& player, const Answer& answer) {
    if (answer.more.integer()) return answer.more;
    JsonObject result;
    for (const std::string& part : answer.parts) {
        const bool isKnown = addPart(player, part, result) || addPart(player.baseInfo, part, result) ||
            addPart(player.privateState, part, result) || addPart(player.gates, part, result) ||
            addPart(player.store, part, result);
        if (!isKnown) throw DataError("the answer names \"" + part + "\", which is no part of a player");
    }
    if (const JsonObject* more = answer.more.object()) result.insert(result.end(), more->begin(), more->end());
    if (answer.beside.empty()) return result;
    JsonObject beside;
    for (const std::string& part : answer.beside) addPart(player, part, beside);
    result.emplace_back("player", beside);
    return result;
}

static void tellBeside(Answer& answer, std::initializer_list<const char*> parts) {
    for (const char* part : parts)
        if (!std::ranges::count(answer.beside, part)) answer.beside.push_back(part);
}

// It may come late, and the client then puts it over newer data: so it brings what commands change most, as it is now.
static Answer again(Answer answer) {
    tellBeside(answer, {"baseInfo", "privateState", "store", "heros"});
    return answer;
}

// Any reward may be stamina or a hero's card, so every answer tells of these when its command has changed them.
static void addChanges(Answer& answer, const Player& before, const Player& now) {
    const auto has = [&](const char* part) { return std::ranges::count(answer.parts, part); };
    const Info_UserBase &was = before.baseInfo, &is = now.baseInfo;
    if ((was.tili != is.tili || was.tili_ts != is.tili_ts) && !has("tili") && !has("baseInfo"))
        answer.parts.insert(answer.parts.end(), {"tili", "tili_ts"});
    if (!has("heros") && toJson(before.heros) != toJson(now.heros)) answer.parts.push_back("heros");
}

GameServer::GameServer() {
    addUserCommands(commands);
    addSystemCommands(commands);
    addActivityCommands(commands);
    addTaskCommands(commands);
    addEquipmentCommands(commands);
    addGemCommands(commands);
    addTreasureCommands(commands);
    addTreasureHuntCommands(commands);
    addFightCommands(commands);
    addDuelCommands(commands);
    addStageCommands(commands);
    addTowerCommands(commands);
    addWorldBossCommands(commands);
    addGrowthCommands(commands);
    addMailCommands(commands);
    addPurchaseCommands(commands);
    addShopCommands(commands);
    addTopUpCommands(commands);
    addRankingCommands(commands);
    addPassCommands(commands);
    addLotteryCommands(commands);
    Players::open();
}

Json GameServer::listZones(const std::string& uid) const {
    JsonList list;
    JsonObject played;
    Json last;
    for (const int zone : zones) {
        list.push_back(JsonObject{
            {"zoneid", zone}, {"name", zone == 1 ? "桃花村" : "桃花渡"}, {"status", openZone}, {"publicTs", 0}});
        const auto record = Players::load(uid, zone);
        if (!record) continue;
        const Info_UserBase& base = record->player.baseInfo;
        last = JsonObject{{"id", zone}, {"level", base.level}, {"nickName", base.name}, {"img", base.headImg}};
        played.emplace_back(std::to_string(zone), last);
    }
    const bool isNew = played.empty();
    if (isNew) last = JsonObject{{"id", zones[0]}, {"level", 0}, {"nickName", ""}, {"img", ""}};
    return JsonObject{{"isNewUser", isNew}, {"zonelist", list},
        {"userZoneInfo", JsonObject{{"playedZones", played}, {"lastZone", last}}}};
}

// A first login makes the player. A second one ends the first: its token is no longer good.
Json GameServer::signIn(const ReqVo& request) {
    require(!request.uid.empty(), ErrCode::user_login_err);
    require(std::ranges::count(zones, request.zoneid), ErrCode::user_zoneinfo_no_err);
    const auto wish = argument<std::string>(request.paras, 0);
    auto known = Players::load(request.uid, request.zoneid);
    PlayerRecord record = known ? std::move(*known) : newPlayer(request.uid, request.zoneid, freeName(wish));
    const Unlocked before(record.player);
    bringNews(record);
    restStamina(record.player, record.onlineSince);
    turnDay(record);
    updateTasks(record);
    noteMilestones(record);
    updateRankTips(record);
    celebrate(record, before);
    record.onlineSince = serverNow();
    const std::string token = randomToken();
    record.tokenDigest = digestOf(token);
    require(Players::save(record), ErrCode::err_db);
    Player told = record.player;
    told.TK = token;
    listChallengeGates(record, told.gates);
    sessions[request.uid] = std::move(record);
    lastUid = request.uid;
    return toJson(told);
}

// Who signed in before the server was started anew is known by the file.
PlayerRecord& GameServer::sessionOf(const ReqVo& request) {
    require(!request.TK.empty(), ErrCode::err_signo);
    const std::string digest = digestOf(request.TK);
    if (!sessions.contains(request.uid)) {
        auto saved = Players::load(request.uid, request.zoneid);
        require(saved && saved->tokenDigest == digest, ErrCode::err_signo);
        sessions[request.uid] = std::move(*saved);
        if (lastUid.empty()) lastUid = request.uid;
    }
    PlayerRecord& session = sessions[request.uid];
    require(session.tokenDigest == digest, ErrCode::err_anotherlogin);
    require(session.player.zoneid == request.zoneid, ErrCode::user_zoneinfo_no_err);
    return session;
}

Json GameServer::obey(const ReqVo& request) {
    if (request.cmd == CmdCode::user_getzonelist) return listZones(request.uid);
    if (request.cmd == CmdCode::user_loginuserinfo) return signIn(request);
    PlayerRecord& session = sessionOf(request);
    if (request.cmd == CmdCode::user_delUserUid) {
        Players::erase(session);
        sessions.erase(request.uid);
        return JsonObject();
    }

    const std::string digest =
        Md5(std::to_string(request.cmd) + "/" + std::to_string(request.ts) + Json(request.paras).text());
    for (const DoneCommand& done : session.done)
        if (done.digest == digest) return render(session.player, again(done.answer));

    const auto command = commands.find(request.cmd);
    require(command != commands.end(), ErrCode::err_method_notimplement);
    PlayerRecord record = session;
    const Unlocked before(record.player);
    turnDay(record);
    Call call{record, request.paras};
    Answer answer = command->second(call);
    if (record.day != session.day) tellBeside(answer, {"gates", "privateState", "task", "active"});
    addChanges(answer, session.player, record.player);
    updateTasks(record);
    noteMilestones(record);
    celebrate(record, before);
    if (record.done.size() >= rememberedCommands) record.done.erase(record.done.begin());
    record.done.push_back({digest, answer});
    Json result = render(record.player, answer);
    require(Players::save(record), ErrCode::err_db);
    session = std::move(record);
    return result;
}

RespVo GameServer::answer(const ReqVo& request) {
    const std::lock_guard guard(mutex);
    RespVo reply;
    reply.DN = dataVersion;
    try {
        reply.result = obey(request);
    } catch (const Refusal& refusal) {
        reply.err = refusal.code;
        reply.errmsg = refusal.text;
    } catch (const DataError& error) {
        logError("command " + std::to_string(request.cmd) + ": " + error.what());
        reply.err =
            request.cmd <= CmdCode::user_loginuserinfo ? ErrCode::user_data_broken_err : ErrCode::err_innerfault;
    }
    reply.ts = serverNow();
    return reply;
}

bool GameServer::change(const std::string& uid, const std::function<void(PlayerRecord&)>& change) {
    const std::lock_guard guard(mutex);
    const auto session = sessions.find(uid.empty() ? lastUid : uid);
    if (session == sessions.end()) return false;
    change(session->second);
    return Players::save(session->second);
}

}
