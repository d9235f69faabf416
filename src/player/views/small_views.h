#pragma once

#include "player/records/item_vo.h"

#include <array>

struct sm_announcement;
struct sm_fun_unlock;
struct sm_gold_exchange;
struct sm_heroattr;

// Small things that windows show of who is signed in.

// What stands at the top of the screen. Nothing uses it yet.
struct GameMain {
    std::string userID() const { return ""; }
    std::string userName() const;
    std::string headImg() const;
    int gold() const;
    int yuanbao() const;
    int level() const;
    int tili() const;
    int tiliMax() const;
};

struct AnnouncementVo {
    int id = 0;

    const sm_announcement* mo() const;
    std::string name() const;
    std::string content() const;
    bool isRead() const;
};

// Stamina for an advert or for yuanbao.
struct BuyTiliVo {
    int tili_guanggao() const;
    int tili_buy() const;
    int tili_buy_cost() const;
    int tili_guanggao_RemainNum() const;
    int tili_buy_RemainNum() const;
    int buyType() const; // 2: an advert can be watched, 4: the next one has to wait
    std::int64_t guangGao_downTs() const;
};

struct FunUnlockVo {
    int id = 0;

    const sm_fun_unlock* Mo() const;
};

struct GoldExchangeVo {
    int gold = 0, cash = 0;

    const sm_gold_exchange* Mo() const;
};

// A portrait; type 1 is the one in use.
struct HeadImgVo {
    int heroId = 0;
    std::string headImg;
    bool isUnlock = false;
    int type = 0;
    bool isNew = false;
};

// A line of a hero's attributes. Some are shown in percent. Nothing uses it yet.
struct HeroAttrVo {
    bool hasEquipVal;
    int attrId;
    float attrVal;

    HeroAttrVo(int id, float val, bool equipHasEffected);
    const sm_heroattr* Mo() const;
    std::string name() const;
    bool isPer() const;
    bool valIsNaN() const { return attrVal == 0; }
};

struct LevelUpgradeVo {
    int oldLevel = 0, newLevel = 0;
    std::vector<ItemVo> reward;
};

// The days of a month, counted from 0, on which the player came. Nothing uses it yet.
struct MonthLogin {
    static constexpr int Count = 31;
    int data = 0;

    explicit operator int() const { return data; }
    explicit operator std::vector<bool>() const { return Slice(0, Count); }
    bool operator[](int day) const { return IsLogin(day); }
    bool IsLogin(int day) const;
    MonthLogin& Login(int day) { return set(day, true); }
    MonthLogin& set(int day, bool isLogin);
    std::vector<bool> Slice(int start, int lenth) const;
    int LoginDays() const;
    std::string ToString() const; // "101000..."
};
