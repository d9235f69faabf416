/*
 * Measures the entity world by itself, with small made-up components: physics, walking over
 * components, queued changes, a whole schedule and a search for the nearest. fill makes monsters
 * and bullets from a fixed seed, and moveOn keeps them in motion between steps, so that physics
 * does not come to rest. The longer benchmarks run 300 steps before timing, to measure a crowd
 * that has already pressed together.
 */
#include "engine/world/schedule.h"

#include <benchmark/benchmark.h>
#include <utility>

// The figures behind each name are those that a trial of this design reached on one core (median).

namespace {

struct Monster {
    int hp;
};
struct Pace {
    float value;
};
struct Mark {
    int value;
};
// Each number makes a component type of its own, so the 200 systems below work on 200 different
// sorts of entity.
template<int number> struct Part { float value; };

constexpr float tick = 1 / 60.0f;
// One bit each, so that they can be joined: monsters meet monsters and bullets, while bullets meet
// monsters but not each other.
constexpr std::uint32_t monsterMask = 1, skillMask = 2;

}

// A crowd as it stands around a hero: as many as find room, nearest ones pressed together.
static void fill(World& world, int monsters, int bullets) {
    Random random(1);
    // Half the side of the square, growing with the root of the count, so each monster has 0.36 of
    // area at any size. For 3,000 it is about 16.4.
    const float field = 0.3f * root(float(monsters));
    const auto somewhere = [&](float z) {
        return Vec3{(random.fraction() * 2 - 1) * field, (random.fraction() * 2 - 1) * field, z};
    };
    for (int i = 0; i < monsters; ++i)
        world.create(Transform{somewhere(0)}, Monster{100}, Pace{1}, Mark{},
            Body{.size = {0.35f, 0.35f}, .belongsTo = monsterMask, .collidesWith = monsterMask | skillMask});
    for (int i = 0; i < bullets; ++i)
        world.create(Transform{somewhere(0)}, Motion{.velocity = direction(random.fraction() * 360) * 8},
            Body{.trigger = true, .size = {0.3f, 0.3f}, .belongsTo = skillMask, .collidesWith = monsterMask},
            Triggers{});
}

// Monsters press to the middle, so that there is always somebody to push, and bullets turn back at the crowd's edge.
static void moveOn(World& world) {
    // The same formula as in fill; the two must agree for bullets to turn at the edge of the
    // crowd. Monsters have no Motion, so their places are changed directly, by 1/30 a call, and
    // the second walk leaves them alone.
    const float field = 0.3f * root(float(world.count<Monster>()));
    world.each([](Transform& place, const Monster&) { place.position -= unit(place.position) * (2 * tick); });
    world.each([&](const Transform& place, Motion& motion) {
        if (length(place.position) > field) motion.velocity = unit(-place.position) * 8;
    });
}

static void physicsStep(benchmark::State& state) {
    World world;
    Physics physics;
    fill(world, int(state.range(0)), 1000);
    for (int i = 0; i < 300; ++i) {
        physics.step(world, tick);
        moveOn(world);
    }
    for (auto _ : state) {
        physics.step(world, tick);
        state.PauseTiming();
        // Not part of physics, so it runs with the clock stopped.
        moveOn(world);
        state.ResumeTiming();
    }
}
BENCHMARK(physicsStep)
    ->Name("physics step, 1000 bullets (0.7 / 1.4 / 2.8 ms)")
    ->Arg(1000)
    ->Arg(3000)
    ->Arg(10000)
    ->Unit(benchmark::kMillisecond);

static void walk(benchmark::State& state) {
    World world;
    fill(world, 3000, 1000);
    // The bullets have neither Pace nor Monster and are passed over.
    for (auto _ : state)
        world.each([](Transform& place, const Pace& pace, Monster& monster) {
            place.position.x += pace.value * tick;
            monster.hp += 1;
        });
}
BENCHMARK(walk)->Name("walk over 3000 with 3 components (20 us)")->Unit(benchmark::kMicrosecond);

static void addAndRemove(benchmark::State& state) {
    World world;
    Entity monsters[1000];
    for (Entity& monster : monsters) monster = world.create(Transform{}, Monster{}, Pace{});
    for (auto _ : state) {
        // Commands wait in world.next until play() carries them out. The adds are played before
        // the removes are queued, so there is a Mark to remove, and the round ends with the
        // monsters as they began.
        for (Entity monster : monsters) world.next.add(monster, Mark{1});
        world.next.play();
        for (Entity monster : monsters) world.next.remove<Mark>(monster);
        world.next.play();
    }
}
BENCHMARK(addAndRemove)->Name("1000 adds and 1000 removes by command (31 us)")->Unit(benchmark::kMicrosecond);

// 200 small systems, each with bullets of its own sort, and the monsters' walk.
template<int number> static void update(Step& step) {
    step.world.each([&](Transform& place, Part<number>& part) {
        part.value += step.dt;
        place.position.x += part.value * 0.001f;
    });
}

template<int... numbers>
static void addSystems(Schedule& schedule, World& world, std::integer_sequence<int, numbers...>) {
    (schedule.add(numbers % 2 ? Schedule::Physics : Schedule::Simulation, "part", update<numbers>)
            .template needs<Part<numbers>, Monster>(),
        ...);
    // Five entities for each of the 200 numbers make 1000, which with the 340 bullets of wholeTick
    // are the 1340 others in its name.
    for (int i = 0; i < 5; ++i) (world.create(Transform{}, Part<numbers>{}), ...);
}

static void wholeTick(benchmark::State& state) {
    World world;
    Schedule schedule;
    fill(world, 3000, 340);
    addSystems(schedule, world, std::make_integer_sequence<int, 200>());
    // The 201st system, in Presentation, while the numbered ones are split by odd and even between
    // Physics and Simulation.
    schedule.add(Schedule::Presentation, "move", [](Step& step) { moveOn(step.world); });
    for (int i = 0; i < 300; ++i) schedule.tick(world, tick);
    for (auto _ : state) schedule.tick(world, tick);
}
BENCHMARK(wholeTick)->Name("tick of 201 systems, 3000 monsters, 1340 others (1.3 ms)")->Unit(benchmark::kMillisecond);

static void nearest(benchmark::State& state) {
    World world;
    fill(world, 3000, 0);
    for (auto _ : state) {
        // Built anew in each round, so with one search the time is mostly that of building. The
        // figure for 1000 searches shows what the searches add.
        const Places places = placesOf<Monster>(world);
        for (int i = 0; i < state.range(0); ++i) benchmark::DoNotOptimize(places.nearest(direction(float(i)) * 5));
    }
}
BENCHMARK(nearest)->Name("nearest of 3000, so many times")->Arg(1)->Arg(1000)->Unit(benchmark::kMicrosecond);
