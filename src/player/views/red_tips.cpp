/*
 * Decides whether a feature or one of its tabs shows a red dot. isHasRedTip_Fun checks that the
 * feature is unlocked and passes it to wants, which reads the player's records, calls an answer
 * registered in RedTips, or goes on to isHasRedTip_SubFun for the tabs. That one checks the locks
 * of the tab and of its parent feature, and does not call back into wants, so the two cannot loop.
 * The world boss differs from the rest: its dot follows a rank kept in this file, which is
 * refreshed by a request to the server.
 */
#include "player/views/red_tips.h"

#include "config/rows/gifts.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/texts/enum_names.h"
#include "core/texts/text_form.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "player/records/ins_rank.h"
#include "player/records/own.h"
#include "player/rules/activity_rules.h"
#include "player/rules/equip_views.h"
#include "player/rules/stage_map.h"

#include <algorithm>

constexpr double secondsBetweenQuestions = 30;

// Looks for a day that has been reached but not yet taken. With the tag at 2 and only day 1 in the
// record, day 2 is waiting and the dot shows; once 2 is recorded too, day 3 is still above the tag
// and the dot goes.
static bool firstRecharge() {
    const Info_PrivateState& state = player().privateState;
    for (const sm_firstrecharge_reward& row : GameConfigData::Ins().Firstrecharge_Reward())
        if (row.day <= state.firstRecharge_receiveTag && !std::ranges::count(state.firstRechargeRewardRecord, row.day))
            return true;
    return false;
}

static bool equipment() {
    const Vo_Equip_Compose compose = player().equip_compose();
    if (compose.isCanCompose_Onekey()) return true;
    const std::vector<Ins_Equip> pieces = compose.equips();
    // Only the first piece of the list is asked about, so the list must be known to be non-empty
    // before it is indexed. The check over all equipment comes last and decides when neither
    // composing test has said yes.
    return (!pieces.empty() && compose.isRedTip(pieces[0])) || player().isHadRedTip_equip_all();
}

static bool treasures() {
    const auto waits = [](Enum_FaBaoCategory category) {
        // Each entry pairs a slot with a flag, and 1 is the value that asks for a dot. One such
        // slot in either category is enough.
        const auto slots = player().store.FaBaoPosition_RedTip(category);
        return std::ranges::any_of(slots, [](const auto& slot) { return slot.second == 1; });
    };
    return waits(Enum_FaBaoCategory::zhudong) || waits(Enum_FaBaoCategory::beidong);
}

namespace {

struct selfRank_Ret {
    Ins_rank selfRank;
    FIELDS(selfRank)
};

}

// One's last known rank in the world boss's ranking.
static struct {
    // Empty until the first reply has come, and until then there is no dot.
    std::optional<Ins_rank> rank;
    // When the last question was sent, on the clock that counts from the start of the program.
    // Empty means that none was sent, so the first check may ask at once.
    std::optional<double> askedAt;
    // True while a reply is outstanding; it keeps a second question from being sent meanwhile.
    bool isAsked = false;
} boss;

// Clears the time of the last question along with the rank, so the next player neither inherits a
// rank nor waits out the rest of the 30 seconds.
void RedTips::forget() { boss = {}; }

// The client asks this by itself, so the player hears nothing when it fails.
bool UserProxy::isHasRedTip_WorldBoss() {
    // As long as nobody has registered a judge for the rank, an answer would be of no use, so the
    // server is not asked either.
    if (!RedTips::worldBoss) return false;
    const double now = Clock::sinceStart();
    // Window code may call this often, so questions are limited in two ways: none while one is
    // open, and none within 30 seconds of the last. One sent at second 100 blocks the next until
    // 130, even if its reply came at 101.
    if (!boss.isAsked && (!boss.askedAt || now - *boss.askedAt >= secondsBetweenQuestions)) {
        boss.isAsked = true;
        // Set on sending and not on the reply, so a failed question also counts towards the 30
        // seconds.
        boss.askedAt = now;
        const auto keep = [](const selfRank_Ret& ret) {
            boss.rank = ret.selfRank;
            boss.isAsked = false;
        };
        // A failure only reopens the way for a later question. The rank stays as it was, and with
        // it the dot.
        Post<selfRank_Ret>(CmdCode::fight_WorldBoss_getSelfRank, {}, keep, [](int) {
            boss.isAsked = false;
            return true;
        });
    }
    // Uses the rank held at this moment, so a dot can lag behind the server until a later call
    // finds the new reply.
    return boss.rank && RedTips::worldBoss(*boss.rank);
}

// Does not check whether the feature itself is unlocked; isHasRedTip_Fun has to do that first. A
// type without a case here has no dot.
static bool wants(E_FunUnlockType type) {
    const Info_PrivateState& state = player().privateState;
    const auto tab = UserProxy::isHasRedTip_SubFun;
    using Tab = E_SubFunUnlockType;
    switch (type) {
    case E_FunUnlockType::Announcement:
        return UserProxy::isExistRed_Announcement();
    case E_FunUnlockType::Mail:
        return state.redTip_Mail == 1;
    case E_FunUnlockType::Rank:
        return RedTips::rank();
    case E_FunUnlockType::ActiveTask:
        return tab(Tab::DailyTask) || tab(Tab::WeekTask) || tab(Tab::Day7_Sign);
    case E_FunUnlockType::Happy_7Day:
        return TaskProc::isHasRedTip_7Day();
    case E_FunUnlockType::Shop:
        return RedTips::shop();
    case E_FunUnlockType::Equip:
        return equipment();
    case E_FunUnlockType::Challange:
        // The tower is a feature with a lock of its own, so it is checked separately before its
        // dot may count here. The mask works independently: while it is unset, the dot shows even
        // if the tower is locked.
        return (UserProxy::isUnlock_FunType(E_FunUnlockType::YaoWuChongXian) &&
                   player().gates.TowerGate_ChallengeRedTip()) ||
            !state.challange_RedMask;
    case E_FunUnlockType::FirstRecharge:
        return firstRecharge();
    case E_FunUnlockType::YaoWuChongXian:
        return player().gates.TowerGate_ChallengeRedTip();
    case E_FunUnlockType::Experience:
        return tab(Tab::Tili_BattleBass) || tab(Tab::Gate_BattleBass) ||
            RedTips::battlePass(int(Tab::ActivePoint_BattlePass));
    case E_FunUnlockType::Lottery:
        return RedTips::lotteryTree();
    case E_FunUnlockType::OnlineInfos:
        return RedTips::onlineGift();
    case E_FunUnlockType::YuanBaoBuyItemInfos:
        return RedTips::yuanBaoItem();
    case E_FunUnlockType::FlipCardLottery:
        return tab(Tab::FlipCardLottery) || tab(Tab::FlipCardLottery_exchange) || tab(Tab::FlipCardLottery_task);
    case E_FunUnlockType::WorldBoss:
        return UserProxy::isHasRedTip_WorldBoss();
    case E_FunUnlockType::FaBao:
        return treasures();
    default:
        return false;
    }
}

bool UserProxy::isHasRedTip_Fun(E_FunUnlockType type) {
    // Must come before wants: a locked feature shows no dot, and a locked world boss sends no
    // question to the server from here.
    if (!isUnlock_FunType(type)) return false;
    const bool shown = wants(type);
    logInfo("-------红点----E_FunUnlockType-----" + enumText(type) + "--------" + textForm(shown));
    return shown;
}

bool UserProxy::isHasRedTip_SubFun(E_SubFunUnlockType type) {
    const sm_subfun_unlock* row = GameConfigData::Getsubfun_unlockMo(int(type));
    // The row names the parent feature. A tab without a row, under a locked parent or locked
    // itself has no dot, whatever its reward says.
    if (!row || !isUnlock_FunType(E_FunUnlockType(row->funTypeId)) || !isUnlock_SubFun(type)) return false;
    switch (type) {
    case E_SubFunUnlockType::AccumulateRecharge:
        return RedTips::accumulateRecharge();
    case E_SubFunUnlockType::Day7_Sign:
    case E_SubFunUnlockType::DailyTask:
    case E_SubFunUnlockType::WeekTask:
        return TaskProc::isRewardWaiting(type);
    case E_SubFunUnlockType::Day7_Happy:
        return TaskProc::isHasRedTip_7Day();
    case E_SubFunUnlockType::FirstRecharge:
        return firstRecharge();
    case E_SubFunUnlockType::ActivePoint_BattlePass:
    case E_SubFunUnlockType::Tili_BattleBass:
    case E_SubFunUnlockType::Gate_BattleBass:
        return RedTips::battlePass(int(type));
    case E_SubFunUnlockType::Lottory_Accumulate:
        return RedTips::lotteryBox();
    case E_SubFunUnlockType::Lottory_Exchange:
        return RedTips::lotteryExchange();
    case E_SubFunUnlockType::FlipCardLottery:
        // Either a box is waiting or at least one ticket is left to play.
        return RedTips::flipCardBox() || player.store.GetItemNum(flipTicket) > 0;
    case E_SubFunUnlockType::FlipCardLottery_task:
        return std::ranges::any_of(player.GetFlipCardTask(), &Ins_TaskStep_Active::isFinish);
    case E_SubFunUnlockType::FlipCardLottery_exchange:
        return RedTips::flipCardExchange();
    default:
        return false;
    }
}

// Once the hint has been shown, the flag keeps it away and the rule is no longer asked.
bool UserProxy::isQilingRedTip_Fashushu_FengYin() const { return !_qilingRedtipShowed && RedTips::skillRelock(); }

// A box of the stage map can be opened.
bool UserProxy::isGateRewardRed_Main() {
    for (const std::vector<GateBoxVo>& boxes : player.GetGateInfoVos())
        for (const GateBoxVo& box : boxes)
            if (box.IsSatisfyCondition() && !box.isReviced()) return true;
    return false;
}
