#include "server/records.h"

#include "config/rows/world_boss.h"
#include "config/store.h"
#include "core/dates.h"
#include "core/formats/data_error.h"
#include "core/formats/digest.h"
#include "core/texts/str_parser.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/log.h"

#include <map>

namespace StandIn {

int serverNow() { return int(Clock::unixSeconds()); }

namespace {

// What older files have in its place: one started fight, and rounds of the world boss by their numbers in the tables.
struct FormerRecord {
    int fightingGate = 0, bossTurn = 0;
    OrderedMap<int, std::int64_t> bossHurt;

    FIELDS(fightingGate, bossTurn, bossHurt)
};

}

// A round that began after the player's last day is another one of the same number: the old one keeps it, and is over.
static int roundOf(int turn, int lastDay) {
    const sm_worldboss_turnnum* row = GameConfigData::Getworldboss_turnnumMo(turn);
    const int first = row ? tsDay(StrParser::number<std::int64_t>(row->startTs)) : 0;
    return first && first <= lastDay ? first : turn;
}

static PlayerRecord read(const std::string& text) {
    const Json json = Json::parse(text);
    auto record = fromJson<PlayerRecord>(json);
    const auto former = fromJson<FormerRecord>(json);
    if (former.fightingGate) record.fights.push_back(former.fightingGate);
    if (former.bossTurn) record.bossRound = roundOf(former.bossTurn, record.day);
    for (const auto& [turn, damage] : former.bossHurt) record.bossDamage[roundOf(turn, record.day)] = damage;
    return record;
}

namespace Players {

static std::map<std::string, std::string> fileOfName;

// Account names come from outside, so they are no file names.
static std::string fileOf(const std::string& uid, int zone) {
    return "players/" + Md5(uid) + "-" + std::to_string(zone) + ".json";
}

static std::string fileOf(const PlayerRecord& record) { return fileOf(record.player.uid, record.player.zoneid); }

std::vector<PlayerRecord> all() {
    std::vector<PlayerRecord> records;
    for (const std::string& name : Files::list("players")) {
        if (!name.ends_with(".json")) continue; // cut off while it was written
        try {
            records.push_back(read(Files::read("players/" + name).value_or("")));
        } catch (const DataError& error) {
            logError(name + " is damaged: " + error.what());
        }
    }
    return records;
}

void open() {
    fileOfName.clear();
    for (const PlayerRecord& record : all()) fileOfName[record.player.baseInfo.name] = fileOf(record);
}

std::optional<PlayerRecord> load(const std::string& uid, int zone) {
    const auto text = Files::read(fileOf(uid, zone));
    if (!text) return {};
    return read(*text);
}

bool save(const PlayerRecord& record) {
    const std::string file = fileOf(record);
    if (!Files::write(file, toJson(record).text())) return false;
    std::erase_if(fileOfName, [&](const auto& entry) { return entry.second == file; });
    fileOfName[record.player.baseInfo.name] = file;
    return true;
}

void erase(const PlayerRecord& record) {
    Files::remove(fileOf(record));
    fileOfName.erase(record.player.baseInfo.name);
}

bool isNameTaken(const std::string& name) { return fileOfName.contains(name); }

}

}
