#include "account/tarvo_game_sdk.h"
#include "core/dates.h"
#include "core/platform.h"
#include "core/texts/time_texts.h"
#include "engine/app/application.h"
#include "engine/widgets/controls.h"
#include "player/proxies/system_proxy.h"
#include "player/proxies/user_proxy.h"
#include "services/activities/active_proc.h"
#include "shell/dialogs/message_box.h"
#include "shell/dialogs/tips_window.h"
#include "shell/host/host_queries.h"
#include "shell/resources/game_cfg.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/pieces.h"
#include "start/sens_word_filter.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/main/home/top_bar_window.h"

static const std::string portraits = "Panel/ChangImgPanel", renaming = "Panel/RenamePanel",
                         farewell = "Panel/DelUserPanel";

namespace {

// Who the player is: portrait and name, gift codes, and the ways out.
class UI_RoleInfoWindow : public Window {
    void created() override;
    void shown() override;

    void Init() const;
    void RefreshTips() const { show("Panel/Tips", UserProxy::isExistNewHeadImg()); }

    void OpenChangeImgPanel();
    void replacePortrait();
    void OpenRenamePanel() const;
    void OpenDelUserPanel() const { show(farewell); }
    void takeName();
    void redeem();
    static void logOut();

    void setPortrait(const std::string& path, const std::string& headImg) const {
        IconManager::Instance().SetIcon(find<Image>(path), IconPrefixConst::RoleIcon, headImg);
    }

    std::string picked; // the portrait that was tapped since its panel has been open
};
COMPONENT(UI_RoleInfoWindow)

}

static const Info_UserBase& user() { return UserProxy::player.baseInfo; }

void UI_RoleInfoWindow::created() {
    const std::string& channel = HostQueries::GetPlatStr();
    show("Panel/DelButton", channel == "dev" || channel == "ios");
    show("Panel/InputField", channel != "ios");
    show("Panel/DuihuanButton", channel != "ios");
    for (const char* way : {"Panel/CloseButton", "Panel/ClickImage"})
        onClick(way, [this] {
            if (const auto tabs = UI_BottomTabWindow::Instance) tabs->Refresh();
            if (const auto bar = UI_TopMessageWindow::Instance) bar->RefreshTips();
            close();
        });
    onClick("Panel/btn_CopyID", [] {
        Application::setClipboard(user().shortId);
        UI_CueDialog::mInstance->OpenTips("复制成功");
    });
    onClick("Panel/Role/RoleIcon", [this] { OpenChangeImgPanel(); });
    onClick("Panel/RenameButton", [this] { OpenRenamePanel(); });
    onClick("Panel/DuihuanButton", [this] { redeem(); });
    onClick("Panel/DelButton", [this] { OpenDelUserPanel(); });
    onClick("Panel/LogoutButton", [] { logOut(); });
    for (const std::string& panel : {portraits, renaming})
        for (const char* way : {"/CloseButton", "/ClickImage"}) onClick(panel + way, [this, panel] { hide(panel); });
    onClick(portraits + "/OKButton", [this] { replacePortrait(); });
    onClick(renaming + "/RenameButton", [this] { takeName(); });
    onClick(farewell + "/CancelButton", [this] { hide(farewell); });
    onClick(farewell + "/OKButton", [] { UserProxy::Instance().DelUserUid([] { EngineHelper::ExitGame(); }); });
}

void UI_RoleInfoWindow::shown() {
    for (const std::string& panel : {portraits, renaming, farewell}) hide(panel);
    Init();
    RefreshTips();
}

void UI_RoleInfoWindow::Init() const {
    find<InputField>("Panel/InputField").set("");
    text("Panel/RoleName/NameText", user().name);
    text("Panel/RoleUID/UIDText", user().shortId);
    text("Panel/LVText", "等级:<color=#b67b27>" + std::to_string(user().level) + "</color>");
    setProgress(*this, "Panel/ExpSlider", user().xp, user().maxXp);
    setPortrait("Panel/Role/RoleIcon", user().headImg);
}

void UI_RoleInfoWindow::OpenChangeImgPanel() {
    picked.clear();
    show(portraits);
    setPortrait(portraits + "/Mask/RoleIcon", user().headImg);
    rows(portraits + "/ScrollView", UserProxy::GetHeadImgList(), [this](Widget& cell, const HeadImgVo& portrait) {
        cell.show("Active", portrait.type == 1);
        cell.show("Tips", portrait.isNew);
        IconManager::Instance().SetIcon(
            cell.find<Image>("Mask/IconImage"), IconPrefixConst::RoleIcon, portrait.headImg);
        cell.onClick("ClickImage", [this, &cell, headImg = portrait.headImg] {
            picked = headImg;
            setPortrait(portraits + "/Mask/RoleIcon", headImg);
            cell.hide("Tips");
        });
    });
    if (!UserProxy::isExistNewHeadImg()) return;
    UserProxy::Instance().RemoveNewHeadImgTip(whileAlive([this] {
        RefreshTips();
        if (const auto bar = UI_TopMessageWindow::Instance) bar->RefreshTips();
    }));
}

void UI_RoleInfoWindow::replacePortrait() {
    if (picked.empty()) return hide(portraits);
    UserProxy::Instance().ReplaceHeadImg(picked, whileAlive([this] {
        hide(portraits);
        setPortrait("Panel/Role/RoleIcon", user().headImg);
        if (const auto bar = UI_TopMessageWindow::Instance) bar->RefreshHeadImg();
    }));
}

void UI_RoleInfoWindow::OpenRenamePanel() const {
    const int cost = UIvo_SetNewName::cost();
    const bool isReady = UIvo_SetNewName::CanRename();
    show(renaming);
    show(renaming + "/RenameButton", isReady);
    show(renaming + "/CostText", isReady);
    show(renaming + "/CoolDwon", !isReady);
    text(renaming + "/CostText", cost < 1 ? "本次改名免费" : "本次改名需要花费" + std::to_string(cost) + "元宝");
    const std::int64_t left = UIvo_SetNewName::CountDownSeconds();
    text(renaming + "/CoolDwon/TimeText", timeLeft(left, left < daySeconds ? "hm" : "dhm"));
}

void UI_RoleInfoWindow::takeName() {
    const std::string name = find<InputField>(renaming + "/InputField").text();
    if (name.empty()) return UI_TipsWindow::InitFloatDialog("输入名称不能为空！");
    SensWordFilter::HasSenswords(name, whileAlive([this, name](bool isForbidden) {
        if (isForbidden) return UI_TipsWindow::InitFloatDialog("输入的名称包含敏感词！");
        if (user().cash < UIvo_SetNewName::cost()) return UI_TipsWindow::InitFloatDialog("元宝不够！");
        UserProxy::Instance().SetUserNickName(name, whileAlive([this] {
            text("Panel/RoleName/NameText", user().name);
            if (const auto bar = UI_TopMessageWindow::Instance) bar->RefreshName();
            UI_TipsWindow::InitFloatDialog("改名成功");
            hide(renaming);
        }));
    }));
}

void UI_RoleInfoWindow::redeem() {
    ActiveProc::Instance().DrawPackageByCode(0, find<InputField>("Panel/InputField").text(), [](bool isRedeemed) {
        if (isRedeemed) UI_TipsWindow::InitFloatDialog("兑换成功,请前往邮箱查收邮件");
    });
}

void UI_RoleInfoWindow::logOut() {
    MainScene::chooseTab = ETabEnum::tapGate;
    GameCfg::isRelog = true;
    if (Application::isDevelopmentBuild() || !HostQueries::CallJavaFunction("OnLogout", {""}))
        TarvoGameSDK::Instance().Logout();
    SystemProxy::HearbeatBehavor::Instance().Stop();
    LevelManager::pInit->LoadLevel(E_Level::Login, "1Login");
}
