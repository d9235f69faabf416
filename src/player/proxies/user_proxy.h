#pragma once

#include "core/events/events.h"
#include "net/proxy_base.h"
#include "player/records/signed_in.h"
#include "player/views/small_views.h"

// One of the game's zones. A player has a life of its own in each.
struct ZoneListItemInfoModel {
    int zoneid = 0;
    std::string name;
    int status = 0, publicTs = 0;

    FIELDS(zoneid, name, status, publicTs)

    std::string Status() const { return status == 3 ? "hot" : status == 2 ? "maintain" : "new"; }
};

// What the account has reached in a zone.
struct ZoneInfoModel {
    int id = 0, level = 0;
    std::string nickName, img;

    FIELDS(id, level, nickName, img)
};

struct UserZoneInfoModel {
    OrderedMap<int, ZoneInfoModel> playedZones;
    ZoneInfoModel lastZone;

    FIELDS(playedZones, lastZone)
};

struct UserProx_GetZoneListRetVo {
    bool isNewUser = false;
    std::vector<ZoneListItemInfoModel> zonelist;
    UserZoneInfoModel userZoneInfo;

    FIELDS(isNewUser, zonelist, userZoneInfo)
};

// What another name costs, and when it can be had. Counted on the device's own clock.
namespace UIvo_SetNewName {

int cost();
std::int64_t CountDownSeconds();
std::int64_t NextRenameTime();
bool CanRename();

}

// The account: signs in, keeps the player's data and fight power, and answers what is open and what wants attention.
class UserProxy : public ProxyBase<UserProxy>, public SignedIn {
public:
    std::string userName; // the account layer's: the channel, "-" and the account
    std::string pwd;      // stays empty: passwords are the account layer's alone

    void GetZoneList(const std::string& uid, bool getRecommended, Callback<const UserProx_GetZoneListRetVo&> done,
        OnFail onFail = {}) const;
    void UserLogin(
        const std::string& uid, int zoneid, const std::string& nickName, Callback<> done, OnFail onFail = {});

    // The opening film was seen.
    void SetAnimation(int tag, Callback<> done = {}) const;
    static int IsOpenAnimation() { return player.baseInfo.animation; }

    void ReplaceHeadImg(const std::string& img, Callback<> done = {}) const;
    void RemoveNewHeadImgTip(Callback<> done = {}) const;
    static std::vector<HeadImgVo> GetHeadImgList();
    static bool isExistNewHeadImg();

    void DelUserUid(Callback<> done = {}) const;
    void SetUserNickName(const std::string& nick, Callback<> done = {}) const;

    void ReadAnnouncement(int id, Callback<> done = {}) const;
    static std::vector<AnnouncementVo> GetAnnouncement(); // those of today
    static bool isExistRed_Announcement();

    // What a player has reached is celebrated once: type 1 is a function, 2 a skill, 3 the new level.
    void ResetUnlockInfo(int type, int id, Callback<> done = {}) const;
    static std::optional<LevelUpgradeVo> GetLevelUpgradeVo();
    static std::vector<FunUnlockVo> GetFunUnlockList();
    static std::vector<int> GetSkillUnlockList(); // skill ids

    void CompleteNewbieGuide(int type, bool forceSave, Callback<> done = {}) const;
    void ResetGuideInfo(int id, Callback<> done = {}) const;
    static void CheckGuide();                                                // starts the guide that waits
    static inline void (*showGuide)(int guidID, int step) = [](int, int) {}; // the guide's window knows how

    // What is open, by the game's rules or the server's word (unlocks.cpp).
    static bool isUnlock_FunType(E_FunUnlockType type);
    static bool isUnlock_SubFun(E_SubFunUnlockType type);
    static std::vector<E_SubFunUnlockType> GetSubFunUnlockInfo(E_FunUnlockType type, bool isUnlock);

    // What wants attention (red_tips.cpp).
    static bool isHasRedTip_Fun(E_FunUnlockType type);
    static bool isHasRedTip_SubFun(E_SubFunUnlockType type);
    static bool isHasRedTip_WorldBoss();
    static bool isGateRewardRed_Main();
    bool isQilingRedTip_Fashushu_FengYin() const;
    void OnQiling_Fashushu_FengYinBtn_Clicked() { _qilingRedtipShowed = true; }

    int curFightPower = 0; // as it was last announced
    void OnChangeFightPower(EventSender sender, const ChangeFightPowerEvent& event);

private:
    static const bool joined;
    bool _qilingRedtipShowed = false;
};
