/*
 * Signs the player in and keeps the shared player record in step with the server. The hooks set at
 * start-up give commands their session and send replies through takeBrought, which updates stamina
 * and heroes before a command's own handler and the remaining parts after it. The requests below
 * change the record in their reply handlers, not on sending, and call done last. Changes of fight
 * power arrive as one event and leave as another only if the number really moved. The static
 * getters read the record and the config.
 */
#include "player/proxies/user_proxy.h"

#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/rows/texts.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/events/event_manager.h"
#include "core/texts/enum_names.h"
#include "engine/clock.h"
#include "player/records/own.h"
#include "player/rules/activity_rules.h"
#include "player/rules/prices.h"
#include "player/views/red_tips.h"

#include <algorithm>

namespace {

struct Brought_ret {
    // Optional, so that a reply without stamina can be told from one that says 0.
    std::optional<int> tili, tili_ts;
    std::optional<Info_Heros> heros;

    FIELDS(tili, tili_ts, heros)
};

}

// These replies describe another player; taking heroes or stamina from them would overwrite those
// of whoever is signed in.
static bool isOfAnother(int cmd) {
    return cmd == CmdCode::fight_rank_uidEquipInfo || cmd == CmdCode::fight_PvP_GetPlayerData;
}

// Any reward may be stamina, or a card that brings a hero, so these two are taken from whichever reply has them.
static void takeStaminaAndHeroes(int cmd, const Json& result) {
    // A purchase of stamina names the amount bought, and the start of the tower names none that counts.
    const bool hasOwnRule = cmd == CmdCode::shop_BuyTili || cmd == CmdCode::fight_startFight;
    if (isOfAnother(cmd) || hasOwnRule || !result.object()) return;
    const auto ret = fromJson<Brought_ret>(result);
    take(UserProxy::player.baseInfo.tili, ret.tili);
    take(UserProxy::player.baseInfo.tili_ts, ret.tili_ts);
    take(UserProxy::player.heros, ret.heros);
}

// An answer that is given again, or the first of a day, has parts of the player beside its own. They are taken after
// the handler: what it adds to the player would count twice in them.
static std::function<void()> takeBrought(int cmd, const Json& result) {
    // Runs at once, ahead of the handler, while the function returned below is for afterwards. A
    // handler therefore already sees the new stamina and heroes.
    takeStaminaAndHeroes(cmd, result);
    const Json& parts = result["player"];
    if (!parts.isNull()) fromJson<Player>(parts); // damaged ones are a failure before anything is done
    const bool isLogin = cmd == CmdCode::user_loginuserinfo;
    // A store at the top level counts except in two cases: at login it is part of the whole
    // player, whose power UserLogin measures itself, and in a reply about another player it is not
    // ours.
    const bool hasStore = !parts["store"].isNull() || (!isLogin && !isOfAnother(cmd) && !result["store"].isNull());
    // Both are captured by value, since the reference to the reply need not outlive this call.
    return [parts, hasStore] {
        if (!parts.isNull()) fromJson(parts, UserProxy::player);
        // There may be a new magic treasure in it, which makes its owner stronger.
        if (hasStore) EventManager::Fire(&UserProxy::Instance(), ChangeFightPowerEvent(E_FightPowerChangeReason::None));
    };
}

// Commands are given by who is signed in, and timed rules follow the server's clock.
const bool UserProxy::joined = [] {
    // Reads the player whenever it is called, so commands sent after a new login carry the new
    // uid, zone and TK.
    HttpHelper::session = [] { return Session{player.uid, player.zoneid, player.TK}; };
    HttpHelper::anyResult = takeBrought;
    clock = HttpHelper::serverTS;
    return true;
}();

void UserProxy::GetZoneList(
    const std::string& uid, bool getRecommended, Callback<const UserProx_GetZoneListRetVo&> done, OnFail onFail) const {
    // The uid is handed over directly, with 1 where UserLogin puts its zone, because no player
    // needs to be signed in yet.
    Post<UserProx_GetZoneListRetVo>(CmdCode::user_getzonelist, uid, 1, {getRecommended}, done, std::move(onFail));
}

void UserProxy::UserLogin(
    const std::string& uid, int zoneid, const std::string& nickName, Callback<> done, OnFail onFail) {
    const auto enter = [=, this](Player& ret) {
        // The reply replaces the whole record, so uid and zoneid have to be written after the
        // move; set earlier, they would be lost.
        player = std::move(ret);
        player.uid = uid;
        player.zoneid = zoneid;
        RedTips::forget();
        done();
        EventManager::Fire(this, UserLoginEvent(uid));
        // Measured after done and the login listeners, so whatever they change is part of the
        // starting value.
        curFightPower = player.FightPower();
        // A second login in the same run must not subscribe again, or each change would be handled
        // twice.
        if (!EventManager::Check(this, &UserProxy::OnChangeFightPower))
            EventManager::Subscribe(this, &UserProxy::OnChangeFightPower);
    };
    Post<Player>(CmdCode::user_loginuserinfo, uid, zoneid, {nickName}, enter, std::move(onFail));
}

void UserProxy::OnChangeFightPower(EventSender sender, const ChangeFightPowerEvent& event) {
    // With nobody signed in the power counts as unchanged, and nothing is announced.
    const int power = player.uid.empty() ? curFightPower : player.FightPower();
    if (power == curFightPower) return;
    // The old value is swapped out before the event is fired. Going from 1200 to 1500, listeners
    // receive 1200 and 1500, and curFightPower already reads 1500 while they run.
    EventManager::Fire(sender, FightPowerChangedEvent(event.Reason, std::exchange(curFightPower, power), power));
}

void UserProxy::SetAnimation(int tag, Callback<> done) const {
    Post<Ret_null>(CmdCode::user_setAnimation, {tag}, [=](const Ret_null&) {
        // Only an unset flag is raised, and only to 1, whatever positive tag was sent; a tag of 0
        // leaves it alone.
        if (!player.baseInfo.animation && tag > 0) player.baseInfo.animation = 1;
        done();
    });
}

void UserProxy::ReplaceHeadImg(const std::string& img, Callback<> done) const {
    Post<Ret_null>(CmdCode::user_replaceHeadImg, {img}, [=](const Ret_null&) {
        player.baseInfo.headImg = img;
        done();
    });
}

void UserProxy::RemoveNewHeadImgTip(Callback<> done) const {
    Post<Ret_null>(CmdCode::user_removeNewHeadImgTip, {}, [=](const Ret_null&) {
        for (auto& [id, hero] : player.heros.Dic)
            if (hero.isUnlock == 1) hero.isNewHeadImgTip = 0;
        done();
    });
}

std::vector<HeadImgVo> UserProxy::GetHeadImgList() {
    std::vector<HeadImgVo> list;
    for (const char* name : {"baihuaxiuIcon", "baozijingIcon", "gulouIcon", "langIcon", "longnvIcon", "qingfengIcon",
             "taishanglaojunIcon", "zhuyaoIcon"}) {
        // The reference is good only until the next emplace_back, which may move the list's
        // elements.
        HeadImgVo& portrait = list.emplace_back();
        portrait.headImg = name;
        // Marks the portrait in use. The comparison is by text, as headImg is a std::string.
        portrait.type = name == player.baseInfo.headImg;
    }
    return list;
}

bool UserProxy::isExistNewHeadImg() {
    return std::ranges::any_of(player.heros.Dic,
        [](const auto& entry) { return entry.second.isUnlock == 1 && entry.second.isNewHeadImgTip == 1; });
}

void UserProxy::DelUserUid(Callback<> done) const {
    Post<Ret_null>(CmdCode::user_delUserUid, {}, [=](const Ret_null&) { done(); });
}

int UIvo_SetNewName::cost() { return namePrice(state()); }

std::int64_t UIvo_SetNewName::CountDownSeconds() {
    // Widened before the addition so that a late timestamp plus the cooldown cannot overflow an
    // int. Last renamed at 1000 with a cooldown of 600, the end is 1600: at 1500 this leaves 100
    // seconds, at 1700 it gives 0.
    const std::int64_t end =
        std::int64_t(state().lastRenameTs) + GameConfigData::Ins().globalsettings().Rename_Cooldown;
    return std::max<std::int64_t>(end - Clock::unixSeconds(), 0);
}

// Equals the present moment once the cooldown is over, because the countdown stops at 0.
std::int64_t UIvo_SetNewName::NextRenameTime() { return Clock::unixSeconds() + CountDownSeconds(); }
bool UIvo_SetNewName::CanRename() { return CountDownSeconds() < 1; }

namespace {

struct SetUserNickName_ret {
    std::optional<Info_Task> task;
    FIELDS(task)
};

}

void UserProxy::SetUserNickName(const std::string& nick, Callback<> done) const {
    Post<SetUserNickName_ret>(CmdCode::user_setNewNickname, {nick}, [=](const SetUserNickName_ret& ret) {
        take(player.task, ret.task);
        player.baseInfo.name = nick;
        // Must come before the next two lines: the price is worked out from the same state they
        // change, and this rename has to be charged by the state before it.
        player.baseInfo.cash -= UIvo_SetNewName::cost();
        state().lastRenameTs = int(Clock::unixSeconds());
        state().HistoryNames.push_back(nick);
        done();
    });
}

void UserProxy::ReadAnnouncement(int id, Callback<> done) const {
    Post<Ret_null>(CmdCode::user_readAnnouncement, {id}, [=](const Ret_null&) {
        std::vector<int>& read = state().announcement_drawed;
        // Reading an announcement again must not add its id twice.
        if (!std::ranges::count(read, id)) read.push_back(id);
        done();
    });
}

std::vector<AnnouncementVo> UserProxy::GetAnnouncement() {
    std::vector<AnnouncementVo> list;
    // Taken once, so that all rows are judged at the same moment.
    const std::int64_t now = GetCurrentUnixTimeStamp();
    for (const sm_announcement& row : GameConfigData::Ins().Announcement())
        if (isOn(row, now)) list.push_back({row.id});
    return list;
}

// With no announcements all_of is true, so an empty list shows no dot.
bool UserProxy::isExistRed_Announcement() { return !std::ranges::all_of(GetAnnouncement(), &AnnouncementVo::isRead); }

void UserProxy::ResetUnlockInfo(int type, int id, Callback<> done) const {
    Post<Ret_null>(CmdCode::user_clearFunUnlockInfo, {type, id}, [=](const Ret_null&) {
        // For type 2 the id names a skill, but the record holds skill types, so the row is needed
        // to translate. An unknown skill erases nothing.
        const sm_skills* skill = type == 2 ? GameConfigData::GetskillsMo(id) : nullptr;
        if (type == 1) std::erase(state().funUnlockRecord, id);
        if (skill) std::erase(state().skillUnlockRecord, skill->typeId);
        // Both at 0 is what GetLevelUpgradeVo takes for nothing to celebrate.
        if (type == 3) state().oldLevel = state().upLevel = 0;
        done();
    });
}

// Gathers the rewards of the levels above old, up to and including up. From 3 to 5, the rows of
// levels 4 and 5 are joined with ";" in level order and parsed as one list; rows without a reward
// are left out.
std::optional<LevelUpgradeVo> UserProxy::GetLevelUpgradeVo() {
    const int old = state().oldLevel, up = state().upLevel;
    if (!old && !up) return {};
    std::vector<const sm_player_level*> reached;
    for (const sm_player_level& row : GameConfigData::Ins().Player_Level())
        if (row.level > old && row.level <= up && !row.reward.empty()) reached.push_back(&row);
    std::ranges::stable_sort(reached, {}, &sm_player_level::level);
    std::vector<std::string> rewards;
    for (const sm_player_level* row : reached) rewards.push_back(row->reward);
    return LevelUpgradeVo{old, up, ItemVo::ParsItemContentStr_zip(Implode(rewards, ";"))};
}

std::vector<FunUnlockVo> UserProxy::GetFunUnlockList() {
    // Sorts the player's own record in place, not a copy. Ids without a config row count as index
    // 0, and equal indexes keep their order.
    std::ranges::stable_sort(state().funUnlockRecord, {}, [](int id) {
        const sm_fun_unlock* row = GameConfigData::Getfun_unlockMo(id);
        return row ? row->unlockIndex : 0;
    });
    std::vector<FunUnlockVo> list;
    for (const int id : state().funUnlockRecord) list.push_back({id});
    return list;
}

// Turns each recorded skill type into the id of its first skill, a form that ResetUnlockInfo
// accepts for type 2. Types without skills are dropped.
std::vector<int> UserProxy::GetSkillUnlockList() {
    std::vector<int> list;
    for (const int typeId : state().skillUnlockRecord)
        if (const auto skills = sm_skills::GetSkillListByTypeId(typeId); !skills.empty())
            list.push_back(skills[0]->skillId);
    return list;
}

void UserProxy::CompleteNewbieGuide(int type, bool forceSave, Callback<> done) const {
    Post<Ret_null>(CmdCode::user_completeNewbieGuide, {type, forceSave}, [=](const Ret_null&) {
        player.UpdateGuideTypeState(type, forceSave);
        // The guide is also struck from the record here, so no separate ResetGuideInfo is needed
        // after it.
        std::erase(state().funUnlockRecord_3, type);
        done();
    });
}

// Only strikes the id from the record; unlike CompleteNewbieGuide, it leaves the guide's own state
// as it was.
void UserProxy::ResetGuideInfo(int id, Callback<> done) const {
    Post<Ret_null>(CmdCode::user_clearGuideInfo, {id}, [=](const Ret_null&) {
        std::erase(state().funUnlockRecord_3, id);
        done();
    });
}

void UserProxy::CheckGuide() {
    const int guide = player.isTriggerGuide();
    LogHelper::Log("GuideTypeState-------------" + enumText(E_GuideTypeState(guide)));
    // 0 means that no guide waits. It is logged above all the same, before the return.
    if (!guide) return;
    LogHelper::Log("GuideTypeState-------------进来了");
    showGuide(guide, 0);
}
