/*
 * Drives Schedule one tick at a time and reads from a string which systems ran and in what order.
 * Most systems here are run<letter>, which adds its letter to the shared string; after() clears
 * the string, ticks once and returns it. The expected strings thus fix the order of groups and
 * systems, the start and stop of a system, and the moment when recorded changes become visible.
 */
#include "engine/world/schedule.h"

#include "engine/log.h"
#include <gtest/gtest.h>
#include <string>

namespace {

struct Hero {};
struct Queue {
    int request;
};

}

static std::string ran;
static constexpr float tick = 1 / 60.0f;

template<char name> static void run(Step&) { ran += name; }

static std::string after(Schedule& schedule, World& world, float dt = tick) {
    ran.clear();
    schedule.tick(world, dt);
    return ran;
}

TEST(Schedule, GroupsRunInTurnAndSystemsInTheOrderTheyAskFor) {
    World world;
    Schedule schedule;
    schedule.add(Schedule::Presentation, "draw", run<'d'>);
    schedule.add(Schedule::Physics, "fly", run<'f'>);
    // Of the two names only "move" holds "hit" back. "fly" belongs to Physics, which runs after
    // the whole Simulation, so h still comes before f; naming a system of another group is no
    // error.
    schedule.add(Schedule::Simulation, "hit", run<'h'>).after("move").after("fly");
    schedule.add(Schedule::Simulation, "cast", run<'c'>);
    schedule.add(Schedule::Simulation, "move", run<'m'>);
    schedule.add(Schedule::Simulation, "buff", run<'b'>).after("hit");
    EXPECT_EQ(after(schedule, world), "cmhbfd");
    EXPECT_EQ(after(schedule, world, 0), "cmhbd") << "physics rests while the game is paused";
    EXPECT_FLOAT_EQ(world.time, tick);
}

TEST(Schedule, RefusesAnOrderThatCannotBe) {
    World world;
    Schedule unknown, ring;
    // The wrong name is accepted here and refused by the tick, when all systems are known; so a
    // system may name one that is added later, as "a" does with "b" below.
    unknown.add(Schedule::Simulation, "hit", run<'h'>).after("moove");
    EXPECT_THROW(unknown.tick(world, tick), std::logic_error);
    ring.add(Schedule::Simulation, "a", run<'a'>).after("b");
    ring.add(Schedule::Simulation, "b", run<'b'>).after("a");
    EXPECT_THROW(ring.tick(world, tick), std::logic_error);
}

TEST(Schedule, ASystemRunsWhileAllItNeedsExistsAndStartsAgainAfterAStop) {
    World world;
    Schedule schedule;
    schedule.add(Schedule::Simulation, "cast", run<'u'>)
        .needs<Hero, Buffer<Queue>>()
        .created(run<'C'>)
        .started(run<'S'>)
        .stopped(run<'E'>);
    // created runs in the first tick although neither Hero nor the queue exists yet, and does not
    // run again after a restart.
    EXPECT_EQ(after(schedule, world), "C");
    const Entity hero = world.create(Hero{});
    EXPECT_EQ(after(schedule, world), "");
    world.create(Buffer<Queue>{});
    EXPECT_EQ(after(schedule, world), "Su") << "an empty buffer counts";
    EXPECT_EQ(after(schedule, world), "u");
    // The change is only recorded; the next tick plays it before it looks at the needs, so that
    // tick already gives E and no u.
    world.next.activate(hero, false);
    EXPECT_EQ(after(schedule, world), "E");
    EXPECT_EQ(after(schedule, world), "");
    world.next.activate(hero, true);
    EXPECT_EQ(after(schedule, world), "Su");
}

TEST(Schedule, WhatASystemRecordsExistsInTheNextTickOrAfterTheSimulation) {
    World world;
    Schedule schedule;
    schedule.add(Schedule::Simulation, "record", [](Step& step) {
        ran += "hero " + std::to_string(step.world.count<Hero>()) + " ";
        step.next.create(Hero{});
        step.afterSimulation.create(Queue{});
    });
    schedule.add(Schedule::Simulation, "look", [](Step& step) { ran += std::to_string(step.world.count<Queue>()); });
    schedule.add(Schedule::Physics, "see", [](Step& step) {
        ran += std::to_string(step.world.count<Queue>()) + std::to_string(step.world.count<Hero>()) + " ";
    });
    // "look" still counts 0 queues, but "see" counts 1, since afterSimulation is played before
    // Physics; the hero waits for the next tick. In the second tick the counts are 1 hero, 1
    // queue, then 2 queues and 1 hero.
    EXPECT_EQ(after(schedule, world), "hero 0 010 ");
    EXPECT_EQ(after(schedule, world), "hero 1 121 ");
}

TEST(Schedule, TellsWhereTheTimeWent) {
    World world;
    Schedule schedule;
    schedule.add(Schedule::Simulation, "idle", run<'i'>).needs<Hero>();
    schedule.add(Schedule::Simulation, "busy", [](Step& step) { step.world.create(Queue{}); });
    schedule.tick(world, tick);
    const auto times = schedule.times();
    // Physics has an entry of its own in front of the two systems, even when no system was added
    // to its group.
    ASSERT_EQ(times.size(), 3u);
    EXPECT_STREQ(times[0].name, "physics");
    EXPECT_STREQ(times[1].name, "idle");
    EXPECT_EQ(times[1].seconds, 0);
    EXPECT_GT(times[0].seconds, 0);
    EXPECT_GT(times[2].seconds, 0);
    // Reading the times also sets them back to zero, so each reading covers the time since the one
    // before.
    EXPECT_EQ(schedule.times()[2].seconds, 0);
}

TEST(Schedule, AFaultStaysInItsSystemAndIsWrittenDownOnce) {
    // Static, so that the sink can count without capturing anything; set to zero by hand because a
    // repeated run of the test would find the old count.
    static int errors;
    errors = 0;
    setLogSink([](LogLevel level, std::string_view text) {
        errors += level == LogLevel::Error && text.find("broken") != text.npos && text.find("Hero") != text.npos;
    });
    World world;
    Schedule schedule;
    // No Hero exists, so one() throws in each tick. The schedule must catch that, let "sound" run,
    // and log one error for two failures.
    schedule.add(Schedule::Simulation, "broken", [](Step& step) { step.world.one<Hero>(); });
    schedule.add(Schedule::Simulation, "sound", run<'s'>);
    EXPECT_EQ(after(schedule, world), "s");
    EXPECT_EQ(after(schedule, world), "s");
    setLogSink(nullptr);
    EXPECT_EQ(errors, 1);
}
