#pragma once

#include "engine/log.h"

#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <utility>

// Work that any thread may add and the main thread does once a frame, in its order.
template<class Work> class WorkQueue {
public:
    explicit WorkQueue(const char* name) : name(name) {}

    void add(Work work) {
        const std::lock_guard guard(lock);
        waiting.push_back(std::move(work));
    }

    // What is added meanwhile is done in the same go. Work is taken out before it is done, so that work which throws
    // ends this frame's go and the rest is done in the next.
    template<class Do> void drain(Do todo) {
        for (int done = 0; std::optional<Work> work = take(); ++done) {
            todo(*work);
            if (done < saneCount) continue;
            return logError(std::string(name) + " never ends: its work adds more and more work");
        }
    }

    std::size_t size() const {
        const std::lock_guard guard(lock);
        return waiting.size();
    }
    void clear() {
        const std::lock_guard guard(lock);
        waiting.clear();
    }

private:
    static constexpr int saneCount = 10'000;

    std::optional<Work> take() {
        const std::lock_guard guard(lock);
        if (waiting.empty()) return {};
        std::optional<Work> first(std::move(waiting.front()));
        waiting.pop_front();
        return first;
    }

    const char* name;
    mutable std::mutex lock;
    std::deque<Work> waiting;
};
