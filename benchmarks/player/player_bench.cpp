/*
 * Times what is done with the data of a very advanced player: adding up the fight power, reading
 * the whole login answer and looking for pieces to compose. The player is made up from the sample
 * game's own tables, so loadGame must have returned true before richPlayer is called. The tables
 * stay loaded for the benchmarks that follow.
 */
#include "config/rows/heroes.h"
#include "config/rows/treasures.h"
#include "config/store.h"
#include "core/formats/compress.h"
#include "player/records/player.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>

// The sample game as it is packed beside this program.
static bool loadGame(benchmark::State& state) {
    // Only the first benchmark pays for the loading, and does so before its timed loop.
    if (GameConfigData::IsReady()) return true;
    const auto path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "Client.msgp";
    std::ifstream file(path, std::ios::binary);
    // SkipWithError returns nothing, so the comma supplies the false that tells the caller to
    // leave.
    if (!file) return state.SkipWithError("pack the game first: ninja game_data"), false;
    GameConfigData::InitMsgp(CompressUtil::GZipDecode(std::string(std::istreambuf_iterator<char>(file), {})));
    return true;
}

// Who has come to the end of the game: everything is worn, set and evolved, and the bag is full.
static Player richPlayer(int pieces) {
    Player player;
    const GameConfigData& game = GameConfigData::Ins();
    player.gates.evolveMaxId_left = player.gates.evolveMaxId_right = 1'000'000;
    for (const sm_hero& hero : game.Hero()) player.heros.Dic[hero.id] = {hero.id, 1, 0};
    // Needs at least one hero in the tables, as begin() of an empty map must not be read.
    player.heros.CurrentHeroId = player.heros.Dic.begin()->first;
    for (int uid = 1; uid <= pieces; ++uid) {
        Ins_Equip& piece = player.store.equip[uid];
        piece.uid = std::to_string(uid);
        // The first six pieces are worn, one in each position. Piece 1 gets type 3204002 and goes
        // to position 2; piece 6 gets 3104002 and goes to position 1. Type and position use the
        // same uid % 6 + 1 and have to change together.
        piece.typeId = 3004002 + (uid % 6 + 1) * 100'000;
        piece.level = 60;
        piece.qual = uid <= 6 ? 16 : 1 + uid % 15;
        if (uid <= 6) player.store.equipLocation[E_EquipPositionNew(uid % 6 + 1)] = uid;
        // Worn pieces get five gems each, none used twice: piece 1 has 100006 to 100010, piece 6
        // has 100031 to 100035. The gems made below begin at 100000, one for each piece, so pieces
        // must be at least 36 for all of these to exist.
        for (int slot = 1; uid <= 6 && slot <= 5; ++slot) piece.gemSetSlot[slot] = 100'000 + uid * 5 + slot;
    }
    for (int uid = 100'000; uid < 100'000 + pieces; ++uid) {
        Ins_Gem& gem = player.store.gemStore[uid];
        gem.uid = std::to_string(uid);
        // Gem 100007 becomes type 20106 with predicate 6037: the remainder is taken first, then
        // multiplied by 10.
        gem.typeId = 20101 + uid % 6;
        gem.predicateId = 6017 + uid % 5 * 10;
    }
    for (const sm_fabao& treasure : game.Fabao()) {
        player.store.fabao_star[treasure.type].type = treasure.type;
        // Each row overwrites the star of its type, so the last row in the table decides.
        player.store.fabao_star[treasure.type].star = treasure.star;
        auto& slots = treasure.category == 1 ? player.store.fabao_equip_zhudong : player.store.fabao_equip_beidong;
        // Only rows with star 1 fill a slot, which keeps a type's further stars from taking more.
        // The size is read before the new entry exists, so slots count from 1.
        if (treasure.star == 1) slots[int(slots.size()) + 1] = treasure.type;
    }
    return player;
}

// Shown after everything that may change it; the aim is below 50 microseconds.
static void FightPower(benchmark::State& state) {
    if (!loadGame(state)) return;
    const Player player = richPlayer(300);
    for (auto _ : state) benchmark::DoNotOptimize(player.FightPower());
    state.counters["power"] = player.FightPower();
}
BENCHMARK(FightPower)->Unit(benchmark::kMicrosecond);

// The largest answer there is; the aim is below 15 milliseconds for 500 KB.
static void LoginReply(benchmark::State& state) {
    if (!loadGame(state)) return;
    // Raised by 100 before each try, so the first player has 400 pieces. It grows until the text
    // has 500,000 bytes, whatever the sample game holds.
    int pieces = 300;
    std::string text;
    while (text.size() < 500'000) text = toJson(richPlayer(pieces += 100)).text();
    const std::string sent = CompressUtil::Deflate(text);
    // Unpacking, parsing and building the player are timed together; making and packing the text
    // is not.
    for (auto _ : state) {
        const Player player = fromJson<Player>(Json::parse(CompressUtil::InFlate(sent)));
        benchmark::DoNotOptimize(&player);
    }
    state.counters["KB"] = double(text.size()) / 1024;
    state.counters["pieces"] = pieces;
}
BENCHMARK(LoginReply)->Unit(benchmark::kMillisecond);

// The red dot on the way to composing.
static void AnythingToCompose(benchmark::State& state) {
    if (!loadGame(state)) return;
    const Player player = richPlayer(int(state.range(0)));
    for (auto _ : state) benchmark::DoNotOptimize(player.store.GetIns_Equips_Compose());
}
BENCHMARK(AnythingToCompose)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);
