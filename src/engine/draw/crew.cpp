/*
 * Splits a job among the calling thread and up to seven workers, which are started by the first
 * job that isn't a single part. `run` publishes the job under the mutex, all threads take part
 * numbers from one atomic counter, and `run` returns once no worker is busy. There is room for one
 * job at a time, so a job must not start another that needs the crew.
 */
#include "engine/draw/crew.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace {

// Workers sleep until there is a job, then take one part after the other.
class Crew {
public:
    Crew() {
        // Counts from 1, as the thread that calls `run` takes parts too.
        for (int i = 1; i < processors(); ++i) workers.emplace_back([this] { work(); });
    }

    ~Crew() {
        {
            std::lock_guard lock(mutex);
            isOver = true;
        }
        begins.notify_all();
        for (std::thread& worker : workers) worker.join();
    }

    void run(int parts, const std::function<void(int)>& job) {
        {
            std::lock_guard lock(mutex);
            current = &job;
            next = 0;
            end = parts;
            ++number;
        }
        begins.notify_all();
        takeParts(job);
        std::unique_lock lock(mutex);
        current = nullptr; // who wakes up only now finds nothing to do
        ends.wait(lock, [this] { return busy == 0; });
    }

private:
    void takeParts(const std::function<void(int)>& job) {
        for (int part = next++; part < end; part = next++) job(part);
    }

    void work() {
        std::unique_lock lock(mutex);
        for (unsigned seen = 0;;) {
            // The number tells a new job from one this worker has already seen, and from a wake-up
            // without cause.
            begins.wait(lock, [&] { return isOver || number != seen; });
            if (isOver) return;
            seen = number;
            const std::function<void(int)>* job = current;
            if (!job) continue;
            // Counted before the lock is released, so `run` waits for this worker and the job
            // outlives its use here.
            ++busy;
            lock.unlock();
            takeParts(*job);
            lock.lock();
            if (--busy == 0) ends.notify_one();
        }
    }

    std::vector<std::thread> workers;
    std::mutex mutex;
    std::condition_variable begins, ends;
    const std::function<void(int)>* current = nullptr;
    std::atomic<int> next = 0;
    int end = 0, busy = 0;
    unsigned number = 0;
    bool isOver = false;
};

}

// hardware_concurrency gives 0 when it doesn't know, hence the lower limit.
int processors() { return int(std::clamp(std::thread::hardware_concurrency(), 1u, 8u)); }

void sideBySide(int parts, const std::function<void(int)>& job) {
    if (parts == 1) return job(0);
    static Crew crew;
    crew.run(parts, job);
}
