/*
 * Times the turning of a large JSON text into structs and back again. login() fills a Store with
 * 2,000 items and 4,000 pieces, writes it as text once and keeps that text for both benchmarks.
 * The members named in FIELDS are the ones that toJson and fromJson carry.
 */
#include "core/formats/fields.h"

#include <benchmark/benchmark.h>

struct Piece {
    std::string uid;
    int typeId = 0, count = 0, level = 0, qual = 0, isNew = 0;
    OrderedMap<int, int> gemSetSlot;
    FIELDS(uid, typeId, count, level, qual, isNew, gemSetSlot)
};

struct Store {
    OrderedMap<int, int> items;
    OrderedMap<int, Piece> equip;
    FIELDS(items, equip)
};

// What a player with a full bag gets at login.
static const std::string& login() {
    static const std::string text = [] {
        Store store;
        for (int i = 0; i < 2000; ++i) store.items[1000 + i] = i * 7;
        for (int i = 0; i < 4000; ++i) {
            // For i = 117 this is uid "117", typeId 10217, count 1, level 17 and qual 5; its four
            // slots then hold 118 to 121.
            Piece& piece = store.equip[i] = {std::to_string(i), 10100 + i, 1, i % 100, i % 16, 0, {}};
            for (int slot = 1; slot <= 4; ++slot) piece.gemSetSlot[slot] = i + slot;
        }
        return toJson(store).text();
    }();
    return text;
}

static void readLogin(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(fromJson<Store>(Json::parse(login())));
    state.counters["KB"] = double(login().size()) / 1024;
}
BENCHMARK(readLogin)->Unit(benchmark::kMillisecond);

static void writeLogin(benchmark::State& state) {
    // Read before the loop, so that only the writing is timed.
    const auto store = fromJson<Store>(Json::parse(login()));
    for (auto _ : state) benchmark::DoNotOptimize(toJson(store).text());
}
BENCHMARK(writeLogin)->Unit(benchmark::kMillisecond);
