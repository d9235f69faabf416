#pragma once

#include "net/proxy_base.h"
#include "player/records/news.h"

// What the client tells and asks by itself while somebody is signed in. It never troubles the player when it fails.
class SystemProxy : public ProxyBase<SystemProxy> {
public:
    static inline bool BroadcastTag = true, heartBeatTag = true;

    void Heartbeat(Callback<int> done) const; // hears how many seconds it took
    void Request(std::int64_t ts, Callback<const SystemProxyRetVo&> done) const;

    // Every 30 seconds of real time. The first beat after a login may come earlier.
    class HearbeatBehavor : public SingletonComponent<HearbeatBehavor> {
    public:
        void Start();
        void Stop() { heartBeatTag = false; }

    private:
        void OnAwake() override { Start(); }
        void frame() override;
        float ts = 0;
    };
};
