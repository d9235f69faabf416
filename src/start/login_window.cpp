#include "account/sdk_call_back.h"
#include "account/soft_sdk_instance.h"
#include "account/tarvo_game_sdk.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/static_tool.h"
#include "core/log_helper.h"
#include "engine/app/application.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/widgets/controls.h"
#include "net/http_helper.h"
#include "player/proxies/system_proxy.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/host/game_center_manager.h"
#include "shell/settings/const.h"
#include "shell/settings/local_settings.h"
#include "shell/settings/settings.h"
#include "shell/windows/click.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/panel_helper.h"
#include "start/game_data.h"
#include "start/opening_story.h"
#include "start/sens_word_filter.h"

static constexpr const char *root = "Panel", *loginPanel = "Panel/LoginPanel", *enterButton = "Panel/LoginPanel/Enter",
                            *agreement = "Panel/BanHaoPanel/Toggle", *zoneBar = "Panel/LoginPanel/DistrictBGImage",
                            *tencentPanel = "TencentPanel", *iOSPanel = "iOSPanel",
                            *retryButton = "Panel/LoginPanel/Retry", *openingStory = "ForeverUI/PIantou";

namespace {

// The way from a fresh start into the game: the game's data, an account, the zone where it played last, and in.
class UI_LoginWindow : public ParameterWindow {
public:
    static inline Handle<UI_LoginWindow> pInit;

    void CreateOver() { LoginGame(); }

private:
    void created() override {
        pInit = this;
        SDKCallBack& results = SDKCallBack::Instance();
        using Data = TarvoGameCallbackData;
        results.InitCompelete = whileAlive([this](const Data&) { InitCalback(); });
        results.LoginCompelete = whileAlive([this](const Data& data) { LoginCalback(data.data); });
        results.LogoutCompelete = whileAlive([this](const Data& data) { LogoutCalback(data); });
    }

    void hidden() override {
        ParameterWindow::hidden();
        if (!SDKCallBack::IsInstanceValid()) return;
        SDKCallBack& results = SDKCallBack::Instance();
        results.InitCompelete = results.LoginCompelete = results.LogoutCompelete = {};
    }

    void shown() override {
        NameHelper::Init();
        hide(root);
        if (Object* story = Scenes::find(openingStory)) story->setActive(false);
        hide(tencentPanel);
        hide(iOSPanel);
        const auto setUp = [this] { later(0.05f, [this] { Init(); }); };
        if (GameCfg::isRelog) return setUp();
        GameCfg::Init(whileAlive([setUp] {
            SharedStaticTool::Build();
            SensWordFilter::Init();
            setUp();
        }));
    }

    void Init() {
        show(root);
        text("Panel/VersionText", "版本号： " + HostQueries::GetVersionName());
        closeTheWayIn();
        show(loginPanel);
        onClick("Panel/AccountButton", [this] { SwitchAccount(); });
        onClick(enterButton, [this] { EntranceGame(); });
        onClick("TencentPanel/Btn_QQ", [this] { QQLoginClick(); });
        onClick("TencentPanel/Btn_WX", [this] { WXLoginClick(); });
        onClick("iOSPanel/Btn_iOS", [this] { iOSLoginClick(); });
        onClick("iOSPanel/Btn_Zizovezav", [this] { ZizovezavLoginClick(); });
        const std::string& channel = HostQueries::GetPlatStr();
        show("Panel/16+", channel == "mi");
        onClick("Panel/16+", [] { PanelHelper::Instance().ShowPanel("UI_ShiLingTipsWindow"); });
        bindPages();

        // The account layer looks at this when it is first touched.
        GlobalConfig::is_SDK = channel != "dev" && channel != "tarvo" && channel != "taptap";
        TarvoGameSDK::Instance().onSDKCallBack = SDKCallBack::init;
        TarvoGameSDK::Instance().Init();

        // The first time on a device, the player agrees by hand.
        const bool wasHere = Preferences::getInt("firstSet");
        find<Toggle>(agreement).set(wasHere);
        if (!wasHere) Preferences::set("firstSet", 1);
    }

    void bindPages() {
        const std::string pages = Const::StorageBase(), filing = Settings::get("filing_number");
        const auto open = [this](const char* path, const std::string& url) {
            onClick(path, [url] { Application::openPage(url); });
        };
        open("Panel/BanHaoPanel/URL", pages + "/kovu2024/User_agreement.html");
        open("Panel/BanHaoPanel/URL1", pages + "/kovu2024/tarvo/Privacy.html");
        open("Panel/BanHaoPanel/FilingText", Settings::get("filing_registry"));
        show("Panel/BanHaoPanel/FilingText", !filing.empty());
        text("Panel/BanHaoPanel/FilingText", filing);
    }

    void InitCalback() {
        const std::string& channel = HostQueries::GetPlatStr();
        LogHelper::Log("初始化sdk结束: " + channel);
        Preferences::set("SDK", channel);
        if (channel == "yyb") return show(tencentPanel);
        if (channel == "ios") return show(iOSPanel);
        LoginPlatform("TapTap");
    }

    void QQLoginClick() { choose(tencentPanel, "qq"); }
    void WXLoginClick() { choose(tencentPanel, "wx"); }
    void ZizovezavLoginClick() { choose(iOSPanel, "zizovezav"); }

    void iOSLoginClick() {
        GameCenterManager::Instance->AuthenticateUser(whileAlive([this](const std::string& id) {
            hide(iOSPanel);
            SoftSDKInstance::GetInstance().SendCallBackMsg({"loginSuccees", "ios", id});
        }));
    }

    void choose(const char* panel, const std::string& platform) {
        hide(panel);
        LoginPlatform(platform);
    }

    void LoginPlatform(const std::string& platform) {
        curPlatform = platform;
        LogHelper::Log("开始调用接口的登录" + platform);
        if (Application::isDevelopmentBuild()) return TarvoGameSDK::Instance().Login(!GameCfg::isRelog);
        if (!HostQueries::CallJavaFunction("OnLogin", {platform})) TarvoGameSDK::Instance().Login(true);
    }

    void LoginCalback(const std::string& account) {
        hide(iOSPanel);
        hide(tencentPanel);
        LocalSettings::setDefaultUserName(account);
        GameCfg::SaveLocalSettings();
        LogHelper::Log("登录成功 uid=" + account);
        RefreshAccountById(account);
    }

    void RefreshAccountById(const std::string& AccountId) {
        LogHelper::Log("发送大区消息" + AccountId);
        closeTheWayIn();
        const auto isWanted = [self = Handle<UI_LoginWindow>(this), asked = timesClosed] {
            return self && self->timesClosed == asked;
        };
        const auto heard = [=, this](const UserProx_GetZoneListRetVo& zones) {
            if (isWanted()) showZone(zones);
        };
        UserProxy::Instance().GetZoneList(AccountId, false, heard, [=, this](int) {
            if (!isWanted()) return true;
            onClick(retryButton, [=, this] { RefreshAccountById(AccountId); });
            show(retryButton);
            return false;
        });
    }

    // Nobody enters as the account that has left, however late its zones or its login come.
    void closeTheWayIn() {
        ++timesClosed;
        HttpHelper::Instance().giveUpLogin();
        enterTaps().OnInteract_Enable();
        for (const char* part : {enterButton, retryButton, zoneBar}) hide(part);
    }

    // An account that has played nowhere yet begins in the first zone.
    void showZone(const UserProx_GetZoneListRetVo& zones) {
        curSelectedZoneId = 1;
        int status = 0;
        for (const ZoneListItemInfoModel& zone : zones.zonelist)
            if (zone.zoneid == zones.userZoneInfo.lastZone.id) {
                curSelectedZoneId = zone.zoneid;
                status = zone.status;
                Preferences::set("ZoneName", zone.name);
                break;
            }
        for (int i = 0; i < 4; ++i) show(std::string(zoneBar) + "/status/" + std::to_string(i), status == i + 1);
        for (const ZoneListItemInfoModel& zone : zones.zonelist)
            if (zone.zoneid == curSelectedZoneId) text(std::string(zoneBar) + "/ZoneText", zone.name);
        hide(retryButton);
        show(zoneBar);
        show(enterButton);
    }

    void LogoutCalback(const TarvoGameCallbackData& data) {
        LogHelper::Log("登出时输出:" + data.action + " " + data.msg + " " + data.data);
        closeTheWayIn();
        const std::string channel = Preferences::getText("SDK");
        const bool isByChannel = data.action == "0";
        if (channel == "yyb") {
            if (!isByChannel) Preferences::set("LoginYYBSDK", "");
            DisplayAccount();
        } else if (channel == "ios" && !isByChannel) {
            show(iOSPanel);
        } else {
            LoginPlatform(curPlatform);
        }
        if (!isByChannel) LogHelper::Log("登出时返回错误提示：" + data.msg);
    }

    void DisplayAccount() {
        const bool usesHost = Application::platform() == "Android" && GlobalConfig::is_SDK;
        const int needsLogin = Preferences::getInt("NeedLogin");
        if (usesHost && needsLogin == 1) return LoginPlatform(curPlatform);
        if (usesHost && needsLogin) return;
        const std::string account = LocalSettings::DefaultUserName();
        if (!usesHost && (Application::platform() == "iOS" || account.empty())) return;
        RefreshAccountById(account);
    }

    void SwitchAccount() {
        SystemProxy::HearbeatBehavor::Instance().Stop();
        closeTheWayIn();
        if (!Application::isDevelopmentBuild() && HostQueries::CallJavaFunction("OnLogout", {""})) return;
        TarvoGameSDK::Instance().Logout();
        TarvoGameSDK::Instance().Login(false);
    }

    EventTriggerListener& enterTaps() const {
        return EventTriggerListener::Get(find<Widget>(enterButton).object(), 0.5f);
    }

    void EntranceGame() {
        if (!find<Toggle>(agreement).on()) return UI_TipsWindow::InitFloatDialog("请同意用户协议与隐私政策后再登录!");
        enterTaps().OnInteract_Disable();
        HttpHelper::Instance().giveUpLogin(); // the retry of one that failed may be under way
        UserProxy::Instance().UserLogin(LocalSettings::DefaultUserName(), curSelectedZoneId,
            NameHelper::GetRandomName(), whileAlive([this] { LoginGame(); }),
            [self = Handle<UI_LoginWindow>(this)](int) {
                if (self) self->enterTaps().OnInteract_Enable();
                return false;
            });
    }

    void LoginGame() {
        if (Application::isPhone() && (GlobalConfig::is_SDK || Application::platform() == "iOS")) {
            LocalSettings::setDefaultUserName("");
            GameCfg::SaveLocalSettings();
        }
        UserProxy::player.ageRange = HostQueries::GetUserAge();
        SystemProxy::HearbeatBehavor::Instance().Start();
        LogHelper::Log("进行到这里,成功");
        if (!UserProxy::IsOpenAnimation()) return beginStory();
        if (resumeFight()) return;
        LevelManager::pInit->toMain();
    }

    static void beginStory() {
        SSR::Clear();
        if (Object* story = Scenes::find(openingStory)) story->get<NoviceTimeLineController>()->Init();
    }

    // A fight that was cut off goes on, if it was this player's.
    static bool resumeFight() {
        if (!SSR::Exist()) return resumeClimb();
        const SSR fight = SSR::Value();
        if (!UserProxy::player.gates.GateList.contains(fight.gateId)) {
            LogHelper::LogError("断点存档不匹配当前账号,清除!");
            SSR::Clear();
            return false;
        }
        FightProxy::ReStoreFight(fight.gateId, fight.waveId, E_FightModel(fight.model), fight.difficult);
        LevelManager::pInit->toBattle();
        return true;
    }

    // A climb that was closed while its skills were being chosen has taken one of the day's chances already.
    static bool resumeClimb() {
        const Info_Gates& gates = UserProxy::player.gates;
        const int tower = GateManager::TowerGateId(), layer = gates.TowerGate.CurLayer;
        if (!SSR::IsClimbBegun() || !gates.GateList.contains(tower) || layer > WaveManager::MaxTowerLayer())
            return false;
        FightProxy::ReStoreFight(tower, layer, E_FightModel::Tower, 0);
        LevelManager::pInit->toBattle();
        return true;
    }

    int curSelectedZoneId = 1, timesClosed = 0;
    std::string curPlatform;
};
COMPONENT(UI_LoginWindow)

}
