#pragma once

#include "net/proxy_base.h"
#include "player/rules/rewards.h"

// A letter in the player's mailbox. Moments are Unix seconds, 0 for what has not happened.
struct MailVo {
    int mailId = 0;
    std::string sender_uid, sender_name;
    int type = 0;
    std::string title, content;
    std::string appendix; // what it brings: "type,count;type,count"
    Json tag;             // the server's own
    int drawedts = 0, insertts = 0, readts = 0;

    FIELDS(mailId, sender_uid, sender_name, type, title, content, appendix, tag, drawedts, insertts, readts)

    bool isDrawed() const { return drawedts > 0; }
    const std::string& getRewardStr() const { return appendix; }
    bool IsRewardEmail() const { return !appendix.empty(); }
    std::vector<ItemVo> rewardList() const { return ItemVo::ParsItemContentStr(appendix); }
    std::int64_t ExpireTs() const;
    std::string ReceiveTime() const; // how long ago it came, on the device's clock
};

// The mailbox.
class MailProxy : public ProxyBase<MailProxy> {
public:
    void QueryMyMails(Callback<const std::vector<MailVo>&> done) const;
    void ReadMail(int mailId, Callback<> done = {}) const;
    void DrawAMail(int mailId, RewardAction done = {}) const;
    void DrawAllMails(Callback<int, const std::vector<ItemVo>&> done = {}) const; // hears from how many letters
    void Delmails(Callback<int> done = {}) const; // those that were read; hears how many
    void QueryMyMailsNotHandledNum(Callback<int> done) const;
    // For trying things out: the server sends so many of an item by letter. `done` hears of all letters.
    void SendTestingItems(
        const std::string& itemId, const std::string& num, Callback<const std::vector<MailVo>&> done = {}) const;
    static bool isExistRed_Mail();

    // What the player writes to us, with a way to answer: false when it did not go out.
    static void SubmitFeedbackInfo(const std::string& bugTypeCtx, const std::string& feedback,
        const std::string& playerEmail, Callback<bool> done = {});
};
