#pragma once

#include "net/proxy_base.h"

enum class EnumSysMessageType {
    GetGem_GreaterOrangeQual_MainGate = 1,
    GetGem_GreaterOrangeQual_SweepMainGateIndex = 2,
    GetGem_GreaterOrangeQual_Active = 3,
    GetGem_GreaterOrangeQual_ShopBox = 4,
    GetGem_GreaterOrangeQual_GemCompose = 5,
    GetPifu = 100,
    GetFabao = 200,
};

// What happened in the world since one asked last.
struct SystemProxyRetVo {
    // A player's good luck. The data are his name, where it was, what he got, and of a gem its quality.
    struct SystemMessageVo {
        EnumSysMessageType type = {};
        JsonList datas;
        int ts = 0;

        FIELDS(type, datas, ts)

        std::string GetMsg() const; // with markup
    };

    std::vector<SystemMessageVo> sysMessage;
    int nextFetchTime = 0, redTip_mail = 0, redTip_MainGate = 0, redTip_FightPower = 0;

    FIELDS(sysMessage, nextFetchTime, redTip_mail, redTip_MainGate, redTip_FightPower)
};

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
