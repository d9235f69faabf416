#pragma once

#include "core/singleton.h"

#include <deque>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

// Tells the phone's host, and through a queue the server, what players do. Nothing fills the queue yet.
class StatHelper : public SingletonComponent<StatHelper> {
public:
    struct EventLog {
        std::string eventName, EArgKey, EArgValue, UID = "-", zoneid = "0";
    };

    static void tell(const std::string& event, const std::string& key, const std::string& value);
    static void Gate0_loadts(float ts); // seconds from the end of the intro to the first battle
    static void Gate0_settel(int waveid);
    static void Gate0_exit(int secs);
    static void Guide(int guideId, int guideStep);
    static void PushEvent(
        const std::string& eventName, const std::vector<std::pair<std::string, std::string>>& properties);
    // Moments that could be counted. None is recorded.
    static void AddEvent(std::string_view /*eventID*/, std::string_view /*EArgKey*/, std::string_view /*EArgValue*/) {}

    void add(EventLog log); // from any thread

private:
    void frame() override;

    std::mutex mutex;
    std::deque<EventLog> statLogs;
};
