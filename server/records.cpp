#include "server/records.h"

#include "core/formats/data_error.h"
#include "core/formats/digest.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/log.h"

#include <map>

namespace StandIn {

int serverNow() { return int(Clock::unixMillis() / 1000); }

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
            records.push_back(fromJson<PlayerRecord>(Json::parse(Files::read("players/" + name).value_or(""))));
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
    return fromJson<PlayerRecord>(Json::parse(*text));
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
