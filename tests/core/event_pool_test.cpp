/*
 * Checks the event pool and the two containers tested beside it, a linked list that keeps removed
 * nodes for reuse and a dictionary of several values per key. Events are either queued by Fire and
 * delivered by Update, or delivered at once by FireNow. The mode of a pool decides how many
 * handlers an event may or must have. Ear is the listener of these tests: it records senders and
 * can run one action in the midst of a delivery.
 */
#include "core/events/event_pool.h"

#include <functional>
#include <gtest/gtest.h>

using namespace core;

namespace {

struct Rain : GameEvent<Rain> {};
struct Snow : GameEvent<Snow> {};

struct Ear {
    std::vector<EventSender> senders;
    std::function<void()> then;

    void hear(EventSender sender, const GameEventArgs&) {
        senders.push_back(sender);
        // The action is taken out before it runs, so it happens once even if it brings about
        // another delivery to this ear.
        if (const auto action = std::exchange(then, nullptr)) action();
    }
    // The handler points at this ear, which must therefore stay in place while it is subscribed.
    operator EventHandler<GameEventArgs>() { return {this, &Ear::hear}; }
};

}

using Pool = EventPool<GameEventArgs>;

static std::string refusalOf(const std::function<void()>& call) {
    try {
        // An empty result means that the call went through. Exceptions of other types are not
        // caught here.
        call();
        return "";
    } catch (const EventBusException& refusal) {
        return refusal.what();
    }
}

template<class Values> static std::string letters(const Values& values) { return {values.begin(), values.end()}; }

TEST(PooledList, UsesItsOldestSpareNodeFirst) {
    PooledLinkedList<char> list;
    auto *b = list.AddLast('b'), *a = list.AddFirst('a');
    list.AddAfter(b, 'a');
    list.AddBefore(b, std::make_unique<LinkedListNode<char>>('x'));
    EXPECT_EQ(letters(list), "axba");
    EXPECT_EQ(list.FindLast('a'), list.Last());
    // The list is a, x, b, a. Removing by node takes out b, and removing by value takes the first
    // a, leaving x, a. The spares are reused in that order: b carries the new c, and the old first
    // a carries d.
    list.Remove(b);
    EXPECT_TRUE(list.Remove('a'));
    EXPECT_FALSE(list.Remove('q'));
    EXPECT_EQ(letters(list), "xa");
    EXPECT_EQ(list.CachedNodeCount(), 2);
    EXPECT_EQ(list.AddLast('c'), b);
    EXPECT_EQ(list.AddFirst('d'), a);
    EXPECT_EQ(letters(list), "dxac");
    list.Clear();
    // All four nodes ever made are now spare, two of them having been used twice.
    EXPECT_EQ(list.CachedNodeCount(), 4);
    EXPECT_EQ(refusalOf([&] { list.RemoveFirst(); }), "First is invalid.");
    EXPECT_EQ(refusalOf([&] { list.RemoveLast(); }), "Last is invalid.");
}

TEST(MultiDictionary, KeepsTheValuesOfEachKeyInTheirOrder) {
    MultiDictionary<int, char> table;
    for (const auto& [key, value] : {std::pair{1, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}, {1, 'e'}}) table.Add(key, value);
    // The values d and e were added after key 2 had its c, yet they join the run of key 1.
    EXPECT_EQ(letters(table[1]), "abde");
    EXPECT_FALSE(table.Remove(1, 'c')) << "it is another key's";
    EXPECT_FALSE(table.Remove(1, '\0')) << "the end of a run is no value";
    // These are the two ends of the run, whose bounds must move when they go.
    for (const char gone : {'a', 'e'}) EXPECT_TRUE(table.Remove(1, gone));
    EXPECT_EQ(letters(table[1]), "bd");
    EXPECT_TRUE(table.Remove(2, 'c'));
    EXPECT_EQ(table.Count(), 1);
    EXPECT_TRUE(table.RemoveAll(1));
    EXPECT_FALSE(table.RemoveAll(1));
    // A missing key gives an empty range that can be counted, but walking through it is refused.
    EXPECT_EQ(table[1].Count(), 0);
    EXPECT_EQ(refusalOf([&] { letters(table[1]); }), "Range is invalid.");
}

TEST(EventPool, RefusesWhatItsModeDoesNotAllow) {
    using enum EventPoolMode;
    const std::string event = "Event '" + std::to_string(Rain::Id()) + "' not allow ";
    const std::string none = event + "no handler.", multi = event + "multi handler.";
    const struct {
        EventPoolMode mode;
        std::string unheard, another, again;
    } cases[] = {
        {Default, none, multi, multi},
        {AllowNoHandler | AllowMultiHandler, "", "", event + "duplicate handler."},
        {AllowMultiHandler | AllowDuplicateHandler, none, "", ""},
    };
    for (const auto& [mode, unheard, another, again] : cases) {
        Pool pool(mode);
        Ear first, second;
        pool.Fire(nullptr, std::make_unique<Rain>());
        // Fire just queues, so a missing handler is noticed at the update.
        EXPECT_EQ(refusalOf([&] { pool.Update(); }), unheard);
        pool.Subscribe(Rain::Id(), first);
        EXPECT_EQ(refusalOf([&] { pool.Subscribe(Rain::Id(), second); }), another);
        EXPECT_EQ(refusalOf([&] { pool.Subscribe(Rain::Id(), first); }), again);
        // Each refusal text that is empty stands for a subscription that went through, so the
        // three modes end with 1, 2 and 3 handlers.
        EXPECT_EQ(pool.Count(Rain::Id()), 1 + another.empty() + again.empty());
        EXPECT_EQ(refusalOf([&] { pool.Subscribe(Snow::Id(), {}); }), "Event handler is invalid.");
    }
}

TEST(EventPool, HandsTheSenderToTheHandlersOfTheEventOrToTheDefaultOne) {
    Pool pool(EventPoolMode::Default);
    Ear rain, rest;
    // Both hold 0, so only their addresses tell the senders apart.
    const int cloud = 0, mountain = 0;
    pool.Subscribe(Rain::Id(), rain);
    pool.SetDefaultHandler(rest);
    pool.Fire(&cloud, std::make_unique<Rain>());
    // Nobody subscribed to Snow, and this mode would refuse that, but the default handler takes
    // it. Rain has its own handler and does not reach the default one.
    pool.Fire(&mountain, std::make_unique<Snow>());
    EXPECT_EQ(pool.EventCount(), 2);
    pool.Update();
    EXPECT_EQ(rain.senders, std::vector<EventSender>{&cloud});
    EXPECT_EQ(rest.senders, std::vector<EventSender>{&mountain});
}

TEST(EventPool, MayBeChangedFromWithinADelivery) {
    Pool pool(EventPoolMode::AllowNoHandler | EventPoolMode::AllowMultiHandler);
    Ear first, second;
    for (const int id : {Rain::Id(), Snow::Id()})
        for (Ear* ear : {&first, &second}) pool.Subscribe(id, *ear);
    const Rain rain;
    // Here first drops the other ear from Snow while Rain is still on its way to it.
    first.then = [&] { pool.Unsubscribe(Snow::Id(), second); };
    pool.FireNow(nullptr, &rain);
    EXPECT_EQ(second.senders.size(), 1u) << "it has left only the other event";

    first.then = [&] { pool.Shutdown(); };
    for (int i = 0; i < 2; ++i) pool.Fire(nullptr, std::make_unique<Rain>());
    pool.Update();
    // One Rain came through FireNow and one through the update, whose first delivery shut the pool
    // down. That stops second from hearing the same event and discards the one still queued.
    EXPECT_EQ(first.senders.size(), 2u);
    EXPECT_EQ(second.senders.size(), 1u);
    EXPECT_EQ(pool.EventHandlerCount(), 0);
}
