/*
 * Reports events by two ways. The static methods pass them straight to the phone's host as
 * "onEvent" calls, while records given to add() wait in a queue that frame() posts to the server.
 * A mutex guards the queue, because add() may run on another thread.
 */
#include "shell/host/stat_helper.h"

#include "core/formats/json.h"
#include "shell/host/host_queries.h"
#include "shell/host/http_helper_lit.h"
#include "shell/settings/const.h"

void StatHelper::tell(const std::string& event, const std::string& key, const std::string& value) {
    HostQueries::CallJavaFunction("onEvent", {event, key, value});
}

static void tellOfFirstGate(const std::string& key, const std::string& value) {
    // The host gets two events for one report: the gate first, then the value that belongs to it.
    StatHelper::tell("e_gate_0", "gate_Id", "0");
    StatHelper::tell("e_gate_0", key, value);
}

void StatHelper::Gate0_loadts(float ts) { tellOfFirstGate("loadts", Json(ts).text()); }
void StatHelper::Gate0_settel(int waveid) { tellOfFirstGate("gate_waveId", std::to_string(waveid)); }
void StatHelper::Gate0_exit(int secs) { tellOfFirstGate("gate_Exit", std::to_string(secs)); }

void StatHelper::Guide(int guideId, int guideStep) {
    tell("e_guide", "guide_id", std::to_string(guideId));
    tell("e_guide", "guide_step", std::to_string(guideStep));
}

void StatHelper::PushEvent(
    const std::string& eventName, const std::vector<std::pair<std::string, std::string>>& properties) {
    std::string joined;
    // The pairs (a, 1) and (b, 2) become "a,1;b,2". An empty list sends nothing.
    for (const auto& [key, value] : properties) joined += (joined.empty() ? "" : ";") + key + "," + value;
    if (!joined.empty()) HostQueries::CallJavaFunction("onEvent", {eventName, joined});
}

void StatHelper::add(EventLog log) {
    std::lock_guard lock(mutex);
    statLogs.push_back(std::move(log));
}

// One record a frame; one that did not get through goes to the end of the queue.
void StatHelper::frame() {
    EventLog log;
    {
        // The lock ends before the request is sent: add() takes the same mutex in the error
        // callback, and a std::mutex must not be locked twice by one thread.
        std::lock_guard lock(mutex);
        if (statLogs.empty()) return;
        log = std::move(statLogs.front());
        statLogs.pop_front();
    }
    const HttpHelperLit::Pairs fields{{"eventName", log.eventName}, {"EArgKey", log.EArgKey},
        {"EArgValue", log.EArgValue}, {"UID", log.UID}, {"zoneid", log.zoneid}};
    HttpHelperLit::Instance().Post(Const::Server_URL() + "service_call/InquireApi/ReportStatLog.php", fields, {},
        whileAlive([this, log](const std::string&) { add(log); }));
}
