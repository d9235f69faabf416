// The commands of a player's name and portrait, and of what the player has been shown.

#include "config/rows/heroes.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "player/rules/prices.h"
#include "server/belongings.h"
#include "server/names.h"

#include <algorithm>

namespace StandIn {

static Answer setAnimation(Call& call) {
    if (call.arg(0) > 0) call.player.baseInfo.animation = 1;
    return {};
}

static Answer replaceHeadImg(Call& call) {
    const auto image = call.arg<std::string>(0);
    require(!image.empty() && image.size() <= 64, ErrCode::paras_err);
    call.player.baseInfo.headImg = image;
    return {};
}

static Answer removeNewHeadImgTip(Call& call) {
    for (auto& [id, hero] : call.player.heros.Dic) hero.isNewHeadImgTip = 0;
    return {};
}

static Answer readAnnouncement(Call& call) {
    addOnce(call.player.privateState.announcement_drawed, call.arg(0));
    return {};
}

// What has been celebrated: 1 a function, 2 a skill, 3 the new levels.
static Answer clearUnlock(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    const int kind = call.arg(0), id = call.arg(1);
    if (kind == 1) std::erase(state.funUnlockRecord, id);
    if (kind == 2)
        if (const sm_skills* skill = GameConfigData::GetskillsMo(id))
            std::erase(state.skillUnlockRecord, skill->typeId);
    if (kind == 3) state.oldLevel = state.upLevel = 0;
    return {};
}

// The first names are cheap. A new one needs a while before the next.
static Answer setNickname(Call& call) {
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    Info_PrivateState& state = call.player.privateState;
    const auto name = call.arg<std::string>(0);
    checkName(name);
    require(serverNow() - state.lastRenameTs >= settings.Rename_Cooldown, ErrCode::user_shop_DownTsLimit);
    pay(call.record, {int(EnumItemType::Cash), namePrice(state)});
    call.player.baseInfo.name = name;
    state.HistoryNames.push_back(name);
    state.lastRenameTs = serverNow();
    return {{"task"}};
}

static void finishGuide(Call& call) {
    std::erase(call.player.privateState.funUnlockRecord_3, call.arg(0));
    addOnce(call.record.finishedGuides, call.arg(0));
}

static Answer completeGuide(Call& call) {
    call.player.UpdateGuideTypeState(call.arg(0), call.arg(1));
    finishGuide(call);
    return {};
}

static Answer clearGuide(Call& call) {
    finishGuide(call);
    return {};
}

void addUserCommands(Commands& commands) {
    commands[CmdCode::user_setAnimation] = setAnimation;
    commands[CmdCode::user_replaceHeadImg] = replaceHeadImg;
    commands[CmdCode::user_removeNewHeadImgTip] = removeNewHeadImgTip;
    commands[CmdCode::user_readAnnouncement] = readAnnouncement;
    commands[CmdCode::user_clearFunUnlockInfo] = clearUnlock;
    commands[CmdCode::user_setNewNickname] = setNickname;
    commands[CmdCode::user_completeNewbieGuide] = completeGuide;
    commands[CmdCode::user_clearGuideInfo] = clearGuide;
}

}
