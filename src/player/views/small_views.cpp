/*
 * Supplies small values for windows: the player's header, announcements, stamina offers, hero
 * attributes and a month of logins. Most views keep just an id, or nothing, and read the signed-in
 * player and the config on each call, so they follow changes without being refreshed. Names and
 * contents are empty when the row is missing, while the Mo methods hand out the null itself.
 * HeroAttrVo and MonthLogin carry their own data instead.
 */
#include "player/views/small_views.h"

#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/rows/texts.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/numbers.h"
#include "core/texts/str_parser.h"
#include "player/records/own.h"
#include "player/records/signed_in.h"
#include "player/rules/activity_rules.h"

#include <algorithm>

std::string GameMain::userName() const { return player().baseInfo.name; }
std::string GameMain::headImg() const { return player().baseInfo.headImg; }
int GameMain::gold() const { return player().baseInfo.gold; }
int GameMain::yuanbao() const { return player().baseInfo.cash; }
int GameMain::level() const { return player().baseInfo.level; }
int GameMain::tili() const { return player().CurTili(); }
int GameMain::tiliMax() const { return player().GetTili_RecoverrMax(); }

const sm_announcement* AnnouncementVo::mo() const { return GameConfigData::GetannouncementMo(id); }
std::string AnnouncementVo::name() const { return mo() ? mo()->name : ""; }
std::string AnnouncementVo::content() const { return mo() ? mo()->content : ""; }
bool AnnouncementVo::isRead() const { return std::ranges::count(player().privateState.announcement_drawed, id); }

static const sm_globalsettings& settings() { return GameConfigData::Ins().globalsettings(); }
using StrParser::number;
// The setting holds the price first and the amount second: "50,60" sells 60 stamina for 50.
static std::array<int, 2> priceAndAmount() {
    return Deconstruct<2>(StrParser::Parser(settings().BuyTiliCost).CommaInt());
}

int BuyTiliVo::tili_guanggao() const { return number<int>(settings().GuanggaoGetTili); }
int BuyTiliVo::tili_buy() const { return priceAndAmount()[1]; }
int BuyTiliVo::tili_buy_cost() const { return priceAndAmount()[0]; }

int BuyTiliVo::tili_guanggao_RemainNum() const {
    // Never below 0: with a daily limit of 3 and 4 already used, for instance after the limit was
    // lowered, the result is 0 and not -1.
    return std::max(number<int>(settings().GuanggaoGetTili_DailyMaxNum) - player().privateState.guanggaoGetTiliNum, 0);
}

int BuyTiliVo::tili_buy_RemainNum() const {
    return std::max(number<int>(settings().BuyTili_DailyMaxNum) - player().privateState.buyTiliNum, 0);
}

int BuyTiliVo::buyType() const {
    const std::int64_t last = player().privateState.guanggaoGetTili_ts;
    // A time of 0 means that no advert was watched yet, so there is nothing to wait for. Otherwise
    // the wait ends exactly at guangGao_downTs, and that second already counts as free.
    return !last || SignedIn::GetCurrentUnixTimeStamp() >= guangGao_downTs() ? 2 : 4;
}

std::int64_t BuyTiliVo::guangGao_downTs() const {
    return player().privateState.guanggaoGetTili_ts + secondsBetweenAdverts;
}

const sm_fun_unlock* FunUnlockVo::Mo() const { return GameConfigData::Getfun_unlockMo(id); }
const sm_gold_exchange* GoldExchangeVo::Mo() const { return GameConfigData::Getgold_exchangeMo(gold); }

HeroAttrVo::HeroAttrVo(int id, float val, bool equipHasEffected)
    : hasEquipVal(equipHasEffected)
    , attrId(id)
    , attrVal(val) {
    // isPer looks up the row by attrId, so this can run only after that member is set. The value
    // is scaled once, here: 0.15 is kept as 15. An id without a row stays unscaled.
    if (isPer()) attrVal *= 100;
}

const sm_heroattr* HeroAttrVo::Mo() const { return GameConfigData::GetheroattrMo(attrId); }
std::string HeroAttrVo::name() const { return Mo() ? Mo()->name : ""; }
bool HeroAttrVo::isPer() const { return Mo() && Mo()->isPer == 1; }

bool MonthLogin::IsLogin(int day) const { return BitsUtil::Bit(data, std::clamp(day, 0, 31)); }

// Returns the object itself so that calls can be chained: after Login(0).Login(2) on an empty
// month, ToString begins with "101" and LoginDays is 2.
MonthLogin& MonthLogin::set(int day, bool isLogin) {
    data = BitsUtil::SetBitValue(data, std::clamp(day, 0, 31), isLogin);
    return *this;
}

std::vector<bool> MonthLogin::Slice(int start, int lenth) const {
    std::vector<bool> days;
    // Cut to the days of the month, so the result can be shorter than asked: start 28 with length
    // 5 gives days 28, 29 and 30, and start -2 with length 5 gives days 0, 1 and 2.
    for (int day = std::max(start, 0); day < std::min(start + lenth, Count); ++day) days.push_back(IsLogin(day));
    return days;
}

int MonthLogin::LoginDays() const { return int(std::ranges::count(Slice(0, Count), true)); }

std::string MonthLogin::ToString() const {
    std::string text;
    for (const bool isLogin : Slice(0, Count)) text += isLogin ? '1' : '0';
    return text;
}
