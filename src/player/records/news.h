#pragma once

#include "core/formats/fields.h"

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
