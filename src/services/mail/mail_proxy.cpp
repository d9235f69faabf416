/*
 * Asks the server about the player's letters and writes what the answers change into the local
 * player record. Requests go out through `Post`, and answers that touch the record are stored
 * before `done` runs, so a callback that redraws the screen reads the new state. Feedback takes
 * another way: it goes out as an e-mail and not as a server command.
 */
#include "services/mail/mail_proxy.h"

#include "core/dates.h"
#include "engine/clock.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/activity_rules.h"
#include "services/mail/feedback_mail.h"
#include "shell/host/host_queries.h"

std::int64_t MailVo::ExpireTs() const { return insertts + letterDays * daySeconds; }

std::string MailVo::ReceiveTime() const {
    constexpr std::int64_t hour = 3600;
    // Divisions round down: 5000 seconds give 1 hour. If the device's clock is behind the letter's
    // time, `ago` is negative and the letter counts as having just come.
    const std::int64_t ago = Clock::unixSeconds() - insertts;
    if (ago < hour) return "刚刚";
    return ago < daySeconds ? std::to_string(ago / hour) + "小时前" : std::to_string(ago / daySeconds) + "天前";
}

namespace {

struct GetMailListRetVo {
    std::vector<MailVo> mailQueue;
    FIELDS(mailQueue)
};

}

// `done` gets a reference into the decoded answer, so it must copy the letters it wants to keep.
void MailProxy::QueryMyMails(Callback<const std::vector<MailVo>&> done) const {
    Post<GetMailListRetVo>(CmdCode::mail_getmaillist, {}, [=](const GetMailListRetVo& ret) { done(ret.mailQueue); });
}

namespace {

struct Ret_MailRedTip {
    int redTip = 0;
    FIELDS(redTip)
};

}

void MailProxy::ReadMail(int mailId, Callback<> done) const {
    Post<Ret_MailRedTip>(CmdCode::mail_readmail, {mailId}, [=](const Ret_MailRedTip& ret) {
        // Stored before `done`, so that isExistRed_Mail already gives the new answer inside the
        // callback.
        player().privateState.redTip_Mail = ret.redTip;
        done();
    });
}

namespace {

// The answer to drawing one letter and to drawing all of them. The optional parts may be missing
// from it.
struct DrawAllMailRetVo {
    std::string reward, reward_Gem, reward_equip;
    int num = 0, redTip = 0;
    std::optional<Info_Store> store;
    std::optional<Info_UserBase> baseInfo;
    std::optional<std::vector<int>> funUnlockRecord, funUnlockRecord_2;

    FIELDS(reward, reward_Gem, reward_equip, num, redTip, store, baseInfo, funUnlockRecord, funUnlockRecord_2)
};

}

// Shared by both ways of drawing: brings the player's record up to date and returns the rewards to
// show. It changes the record, so call it once per answer.
static std::vector<ItemVo> open(const DrawAllMailRetVo& ret) {
    Info_PrivateState& state = player().privateState;
    take(player().baseInfo, ret.baseInfo);
    take(player().store, ret.store);
    take(state.funUnlockRecord, ret.funUnlockRecord);
    take(state.funUnlockRecord_2, ret.funUnlockRecord_2);
    state.redTip_Mail = ret.redTip;
    return rewards(ret);
}

void MailProxy::DrawAMail(int mailId, RewardAction done) const {
    Post<DrawAllMailRetVo>(CmdCode::mail_DrawReward, {mailId}, [=](const DrawAllMailRetVo& ret) { done(open(ret)); });
}

void MailProxy::DrawAllMails(Callback<int, const std::vector<ItemVo>&> done) const {
    // `open` has finished before the body of `done` starts, since it is one of its arguments.
    Post<DrawAllMailRetVo>(
        CmdCode::mail_DrawAllRewards, {}, [=](const DrawAllMailRetVo& ret) { done(ret.num, open(ret)); });
}

namespace {

struct DelMailRetvo {
    int num = 0;
    FIELDS(num)
};

}

void MailProxy::Delmails(Callback<int> done) const {
    Post<DelMailRetvo>(CmdCode::mail_delMailReaded, {}, [=](const DelMailRetvo& ret) { done(ret.num); });
}

namespace {

struct Ret_QueryNoDealNum {
    int num = 0;
    FIELDS(num)
};

}

void MailProxy::QueryMyMailsNotHandledNum(Callback<int> done) const {
    Post<Ret_QueryNoDealNum>(CmdCode::mail_notReadMailNum, {}, [=](const Ret_QueryNoDealNum& ret) { done(ret.num); });
}

void MailProxy::SendTestingItems(
    const std::string& itemId, const std::string& num, Callback<const std::vector<MailVo>&> done) const {
    Post<GetMailListRetVo>(
        CmdCode::mail_SendTestItems, {itemId, num}, [=](const GetMailListRetVo& ret) { done(ret.mailQueue); });
}

// Looks at the stored mark without asking the server. Just the value 1 counts as a red dot.
bool MailProxy::isExistRed_Mail() { return player().privateState.redTip_Mail == 1; }

void MailProxy::SubmitFeedbackInfo(
    const std::string& bugTypeCtx, const std::string& feedback, const std::string& playerEmail, Callback<bool> done) {
    // A way to answer is required, and at least one of the two texts. This refusal calls `done` at
    // once, within the call, while FeedbackMail::send answers later through the main thread's
    // queue.
    if (playerEmail.empty() || (bugTypeCtx.empty() && feedback.empty())) return done(false);
    std::string text = "玩家邮箱/电话: " + playerEmail + "\n";
    if (!bugTypeCtx.empty()) text += "反馈内容类型:" + bugTypeCtx + "\n";
    if (!feedback.empty()) text += "反馈内容:\n" + feedback;
    FeedbackMail::send(
        "青石回廊游戏玩家反馈 玩家账号为 - " + player().uid + " (" + HostQueries::GetPlatStr() + ")", text, done);
}
