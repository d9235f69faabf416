#pragma once

#include "core/formats/fields.h"

// Who the player is, and what the bar at the top shows.
struct Info_UserBase {
    std::int64_t firstLogin = 0;
    std::string name, shortId, headImg;
    int imgBorderId = 0;
    std::string img;
    int level = 0, xp = 0, maxXp = 0;
    int tili = 0, tili_ts = 0; // stamina, and when it was that much
    int gold = 0, cash = 0;
    int charge_amt = 0, accumulateYuanBao = 0;
    int animation = 0, fRechargePriceReceived = 0;
    int guide = 0, guide_type = 0, guide_type_forceSave = 0;

    FIELDS(firstLogin, name, shortId, headImg, imgBorderId, img, level, xp, maxXp, tili, tili_ts, gold, cash,
        charge_amt, accumulateYuanBao, animation, fRechargePriceReceived, guide, guide_type, guide_type_forceSave)
};
