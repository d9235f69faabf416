#pragma once

#include "player/records/player.h"

namespace StandIn {

// What an answer tells: parts of the player by name, as they are when it goes out, and what else the command brings.
struct Answer {
    std::vector<std::string> parts;
    Json more;
    std::vector<std::string> beside = {}; // whole parts that the command doesn't ask for: they come under "player"

    FIELDS(parts, more, beside)
};

// A command that has been done. Sent again, because its answer got lost, it is only answered again.
struct DoneCommand {
    std::string digest;
    Answer answer;

    FIELDS(digest, answer)
};

// How often something happened, by what the tasks call it.
using Counts = OrderedMap<int, int>;

// A letter in the mailbox. Its moments are 0 for what has not happened.
struct Letter {
    int mailId = 0;
    std::string sender_uid, sender_name;
    int type = 0;
    std::string title, content, appendix; // what it brings: "type,count;type,count"
    int drawedts = 0, insertts = 0, readts = 0;

    FIELDS(mailId, sender_uid, sender_name, type, title, content, appendix, drawedts, insertts, readts)
};

// All that the server keeps of a player in one zone.
struct PlayerRecord {
    Player player;
    std::string tokenDigest;                  // of the latest login, which so outlives the server
    int lastUid = 1000;                       // of pieces of equipment and gems
    int day = 0;                              // the last day on which the player was here, as tsDay counts
    Counts today, thisWeek, ever;             // for the tasks
    Counts drawsToday, draws;                 // of supplies and armament, by section and id
    std::vector<int> fights;                  // stages that were started and not yet settled, the newest last
    int duels = 0;                            // rivals met so far
    int bossRound = 0;                        // of the world boss that the player knows, by its first day
    OrderedMap<int, std::int64_t> bossDamage; // the most that one fight has brought, by round
    std::int64_t onlineSince = 0;             // the moment up to which today's online time is counted
    std::vector<int> finishedGuides;          // by id
    std::vector<std::string> giftCodes;       // those that were used
    std::vector<Letter> letters;
    JsonList news;                            // of other players, the newest last
    OrderedMap<int, std::int64_t> milestones; // of the rankings, and when they were reached
    std::vector<DoneCommand> done;            // the newest last

    FIELDS(player, tokenDigest, lastUid, day, today, thisWeek, ever, fights, bossRound, bossDamage, onlineSince,
        finishedGuides, duels, letters, news, milestones, done, drawsToday, draws, giftCodes)
};

int serverNow(); // in Unix seconds

// The players on disk, each in a file of its own that is replaced whole after every command.
namespace Players {

// Reads all names, so that none is given twice.
void open();
// None for a new player. Throws a DataError when the file is damaged: it stays as it is.
std::optional<PlayerRecord> load(const std::string& uid, int zone);
std::vector<PlayerRecord> all(); // without damaged ones
bool save(const PlayerRecord& record);
void erase(const PlayerRecord& record);
bool isNameTaken(const std::string& name);

}

}
