#include "server/progress.h"

#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/rows/shops.h"
#include "config/rows/skills.h"
#include "config/rows/tasks.h"
#include "config/rows/unlocks.h"
#include "config/rows/waves.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "engine/chance.h"
#include "engine/files/files.h"
#include "player/rules/equip_views.h"
#include "player/rules/unlock_rules.h"
#include "server/belongings.h"
#include "server/commands/shop.h"

#include <algorithm>

namespace StandIn {

void count(PlayerRecord& record, Counted what, int amount) {
    for (Counts* counts : {&record.today, &record.thisWeek, &record.ever}) (*counts)[int(what)] += amount;
}

static bool hasPassed(const Player& player, std::string_view gate) {
    const Ins_GateInfo* stage = player.gates.GateList.find(StrParser::number<int>(gate));
    return stage && stage->pass > 0;
}

static int progressOf(const PlayerRecord& record, const sm_activeTask& task) {
    const Player& player = record.player;
    switch (Counted(task.cmd)) {
    case Counted::StagePassed:
        return hasPassed(player, task.paras);
    case Counted::PiecesWorn:
        return int(player.store.equipLocation.size());
    case Counted::FightPower:
        return player.FightPower();
    default:
        break;
    }
    switch (Enum_ActiveType(task.type)) {
    case Enum_ActiveType::DailyTask:
    case Enum_ActiveType::FlipCardLotteryTask:
        return record.today.get(task.cmd);
    case Enum_ActiveType::WeekTask:
        return record.thisWeek.get(task.cmd);
    default:
        return record.ever.get(task.cmd);
    }
}

void updateTasks(PlayerRecord& record) {
    const int eventDay = tsDay(serverNow()) - tsDay(record.player.task.day7_startTs) + 1;
    for (auto& [uid, task] : record.player.task.activeTaskInfo) {
        const sm_activeTask* row = task.Mo();
        if (!row || task.state != int(Enum_TaskCardStateType::ing)) continue;
        if (row->type == int(Enum_ActiveType::happy_Day7) && row->day > eventDay) continue;
        task.cur = std::min(progressOf(record, *row), row->num);
        if (task.cur >= row->num) task.state = int(Enum_TaskCardStateType::finish);
    }
}

void dealTask(PlayerRecord& record, int type) {
    const int uid = newUid(record);
    record.player.task.activeTaskInfo[uid] = {uid, type, 0, int(Enum_TaskCardStateType::ing), 0};
}

void goOnWithStory(PlayerRecord& record) {
    auto& tasks = record.player.task.activeTaskInfo;
    for (const auto& [uid, task] : tasks) {
        const sm_activeTask* row = task.Mo();
        const bool isTaken = task.state == int(Enum_TaskCardStateType::drawed);
        if (!row || row->type != int(Enum_ActiveType::MainTask) || !row->next || !isTaken) continue;
        tasks.erase(uid);
        return dealTask(record, row->next);
    }
}

void dealTasks(PlayerRecord& record, Enum_ActiveType type) {
    Info_Task& tasks = record.player.task;
    std::vector<int> old;
    for (const auto& [uid, task] : tasks.activeTaskInfo)
        if (const sm_activeTask* row = task.Mo(); !row || row->type == int(type)) old.push_back(uid);
    for (const int uid : old) tasks.activeTaskInfo.erase(uid);
    for (const sm_activeTask& row : GameConfigData::Ins().Activetask())
        if (row.type == int(type)) dealTask(record, row.id);
    tasks.closeBoxes(type);
    tasks.activeTaskLength = int(tasks.activeTaskInfo.size());
}

Unlocked::Unlocked(const Player& player) {
    for (const sm_fun_unlock& row : GameConfigData::Ins().Fun_Unlock())
        if (isUnlocked(player, row)) functions.insert(row.id);
    for (const sm_skills& row : GameConfigData::Ins().Skills())
        if (!skills.contains(row.typeId) && isUnlocked(player, row)) skills.insert(row.typeId);
}

// A guide leads only through windows that the client has.
static bool canBePlayed(int guide) {
    bool hasSteps = false;
    for (const auto& step : GameConfigData::Ins().Guide()) {
        if (step.id != guide) continue;
        hasSteps = true;
        const std::string window = step.btnPath.substr(0, step.btnPath.find('/'));
        if (!Files::gameHas("windows/" + window + ".window")) return false;
    }
    return hasSteps;
}

// It opens the first box of equipment.
static bool hasKey(const Player& player) {
    const sm_shop_box* box = GameConfigData::Getshop_boxMo(3);
    return box && player.store.GetItemNum(Deconstruct<2>(StrParser::Parser(box->cost_one_yaoshi).CommaInt())[0]);
}

static bool canLightFirstLamp(const Player& player) {
    const auto& lamps = GameConfigData::Ins().Evolve();
    if (lamps.begin() == lamps.end()) return false;
    const sm_evolve& first = *lamps.begin();
    return player.baseInfo.level >= first.level && player.baseInfo.gold >= first.needGold_unlock;
}

static bool canRaiseWeapon(const Player& player) {
    const auto worn = player.store.GetEquipeds();
    const Ins_Equip* weapon = worn.find(E_EquipPositionNew::Weapon);
    return weapon && Vo_Equip_levelUpGrade(*weapon, player).isCanLevelUp();
}

static bool hasFinishedFirstTask(const Player& player) {
    return std::ranges::any_of(player.task.activeTaskInfo, [](const auto& entry) {
        return entry.second.typeId == GameConfigData::Ins().globalsettings().FirstMainTaskId && entry.second.isFinish();
    });
}

// The guide to the roster points at the card of one hero.
static bool hasGuidedFriend(const Player& player) {
    constexpr int friendType = 2;
    return std::ranges::any_of(player.heros.Dic, [](const auto& entry) {
        return entry.second.isUnlock && entry.second.Mo() && entry.second.Mo()->typeID == friendType;
    });
}

// Each guide waits until its last step can be done, and is forgotten when the player has found the way alone.
static std::vector<int> dueGuides(const PlayerRecord& record, const Unlocked& now) {
    const Player& player = record.player;
    const sm_glc2& settings = GameConfigData::Ins().glc2();
    const auto isOpen = [&](E_FunUnlockType function) { return now.functions.contains(int(function)); };
    const Ins_GateInfo first = player.gates.GateList.get(GameConfigData::Ins().globalsettings().FirstGateId);
    const bool hasBlueprints = player.gates.isReceivedGateTs(
        settings.guide_equipLevel_triggerGateId, settings.guide_equipLevel_triggerGateBoxIndex);
    const auto never = [&](Counted what) { return !record.ever.get(int(what)); };
    const std::pair<int, bool> guides[] = {
        {8, first.pass && first.FirstReward.empty()}, // the boxes of the first stage
        {6, hasFinishedFirstTask(player)},            // which gives the first weapon
        {4, isOpen(E_FunUnlockType::Equip) && !player.store.equip.empty() && player.store.equipLocation.empty()},
        {5, first.pass && !first.FirstReward.empty() && record.ever.get(int(Counted::StoryFights)) == first.fightNum},
        {7, hasBlueprints && never(Counted::Levels) && canRaiseWeapon(player)},
        {2, isOpen(E_FunUnlockType::Qiling) && never(Counted::EvolveSteps) && canLightFirstLamp(player)},
        // The client leads to the shop after the first lamp in any case: earlier, this one would come twice.
        {3, isOpen(E_FunUnlockType::Shop) && !never(Counted::EvolveSteps) && never(Counted::Boxes) && hasKey(player)},
        {9,
            hasGuidedFriend(player) && isOpen(E_FunUnlockType::Equip) &&
                player.heros.CurrentHeroId == GameConfigData::Ins().globalsettings().CreateUserGame_defaultHeroId},
    };
    std::vector<int> due;
    for (const auto& [guide, isDue] : guides)
        if (isDue && !std::ranges::count(record.finishedGuides, guide) && canBePlayed(guide)) due.push_back(guide);
    return due;
}

void celebrate(PlayerRecord& record, const Unlocked& before) {
    Info_PrivateState& state = record.player.privateState;
    const Unlocked now(record.player);
    for (const sm_fun_unlock& row : GameConfigData::Ins().Fun_Unlock())
        if (row.unlockIndex && now.functions.contains(row.id) && !before.functions.contains(row.id))
            addOnce(state.funUnlockRecord, row.id);
    for (const int skill : now.skills)
        if (!before.skills.contains(skill)) addOnce(state.skillUnlockRecord, skill);
    state.funUnlockRecord_3 = dueGuides(record, now);
}

static void signIn(Info_PrivateState& state) {
    constexpr std::size_t days = 7;
    if (state.LoginDays.size() >= days) {
        state.LoginDays.clear();
        state.day7_drawed.clear();
    }
    state.LoginDays.push_back(int(state.LoginDays.size()) + 1);
    ++state.day7_accumulate;
    if (state.day7_drawed_newPlayer_LoginDays.size() < days)
        state.day7_drawed_newPlayer_LoginDays.push_back(int(state.day7_drawed_newPlayer_LoginDays.size()) + 1);
}

void turnDay(PlayerRecord& record) {
    dropOldLetters(record); // their week ends at any hour
    const int day = tsDay(serverNow());
    if (day == record.day) return;
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    Player& player = record.player;
    Info_PrivateState& state = player.privateState;
    record.today.clear();
    player.task.dailyTaskPoint = 0;
    dealTasks(record, Enum_ActiveType::DailyTask);
    dealTasks(record, Enum_ActiveType::FlipCardLotteryTask);
    if (weekOf(day) != weekOf(record.day)) {
        record.thisWeek.clear();
        player.task.weekTaskPoint = 0;
        dealTasks(record, Enum_ActiveType::WeekTask);
    }
    const auto layers = GameConfigData::GetwavesMo(settings.TowerGateId);
    const bool isOnTop = !layers.empty() && player.gates.TowerGate.CurLayer > layers.back().waveId;
    player.gates.TowerGate.TodayChanNum = isOnTop ? 0 : settings.tower_daily_chanceNum;
    player.gates.TowerGate.RefreshSkillTimes = 0;
    player.gates.fightSweepNum = player.gates.fightSweepTs = 0;
    record.drawsToday.clear();
    player.active.treasure_mianfeiRecord.clear();
    state.dailyShopReceived.clear();
    state.goldShopReceived.clear();
    state.YuanbaoBuy_RewardRecord.clear();
    dealDailyOffers(state);
    turnDayOfTopUps(record);
    state.onlineGiftIDs.clear();
    state.onlineGiftts = 0;
    state.dailyShop_GuangGaoNum = state.goldShop_GuangGaoNum = state.guanggaoGetTiliNum = state.buyTiliNum = 0;
    state.dailyShop_GuangGaoTs = state.goldShop_CoolDownTs_1 = 0; // the pause after an advert ends with its day
    state.flipCardNum_daily = state.gateSettleGold_daily = state.challange_RedMask = 0;
    signIn(state);
    turnDayOfOffers(record);
    turnDayOfLotteries(record);
    turnBoss(record);
    count(record, Counted::DaysSignedIn);
    record.day = day;
}

static std::string newShortId() {
    std::string digits = std::to_string(Chance::range(1, 10));
    while (digits.size() < 8) digits += char('0' + Chance::range(0, 10));
    return digits;
}

static void welcomeHeroes(Info_Heros& heros) {
    for (const sm_hero& row : GameConfigData::Ins().Hero()) {
        const bool isThere = std::ranges::any_of(
            heros.Dic, [&](const auto& entry) { return entry.second.Mo() && entry.second.Mo()->typeID == row.typeID; });
        if (row.starLv == 1 && !row.is_hide && !isThere)
            heros.Dic[row.id] = {row.id, row.isDefaultUnlock || row.id == heros.CurrentHeroId, 0};
    }
}

void bringNews(PlayerRecord& record) {
    // Who has begun a fight has seen the opening story.
    if (record.player.gates.lastStartFightTs) record.player.baseInfo.animation = 1;
    welcomeHeroes(record.player.heros);
    openStages(record.player.gates);
    goOnWithStory(record);
}

PlayerRecord newPlayer(const std::string& uid, int zone, const std::string& name) {
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    const int now = serverNow();
    PlayerRecord record;
    Player& player = record.player;
    player.uid = uid;
    player.zoneid = zone;

    Info_UserBase& base = player.baseInfo;
    base.firstLogin = now;
    base.name = name;
    base.shortId = newShortId();
    base.level = 1;
    if (const sm_player_level* level = GameConfigData::Getplayer_levelMo(1)) base.maxXp = int(level->xp_need);
    base.tili = settings.tili_RecoverrMax;
    base.tili_ts = now;
    base.gold = settings.Init_Player_gold;
    base.cash = settings.Init_Player_cash;
    base.animation = knowsTheStory;

    player.heros.CurrentHeroId = settings.CreateUserGame_defaultHeroId;
    welcomeHeroes(player.heros);
    if (const Ins_Hero* hero = player.heros.CurHero(); hero && hero->Mo()) base.headImg = hero->Mo()->headImg;

    player.gates.CurrentGateId = player.gates.UnlockedGatesMaxId = settings.FirstGateId;
    player.gates.GateList[settings.FirstGateId].GateId = settings.FirstGateId;
    player.gates.xunluo_StartTs = now;
    player.gates.TowerGate.CurLayer = 1;

    player.privateState.day7_drawed_newPlayer_startTs = now;
    player.privateState.skillLockerNumber = settings.Skill_LockBtn_InitCount;
    player.task.day7_startTs = now;
    dealTasks(record, Enum_ActiveType::happy_Day7);
    if (settings.FirstMainTaskId) dealTask(record, settings.FirstMainTaskId);
    grant(record, settings.Init_Packet_Items);
    sendLetter(record,
        {.sender_name = "土地公",
            .title = "欢迎来到桃花村",
            .content = "灯节前夜，灯都灭了，妖怪倒是来得很齐。\n路上带点盘缠，打不过就绕着圈跑，不丢人。",
            .appendix = "1,500;2,20"});
    turnDay(record);
    return record;
}

}
