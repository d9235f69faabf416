/*
 * Plays the part of a channel's own windows by sending prepared results to the game's callback.
 * Display picks a trial by the action in its data, and the three buttons choose which of its
 * results goes out. The choice stays in force until the next Display.
 */
#include "account/panels/form_manager.h"
#include "account/soft_sdk_instance.h"

namespace {

// One request of the game: its name, the hint shown for it, and the results for yes, no and back.
struct Trial {
    std::string_view action, hint;
    TarvoGameCallbackData confirmed, cancelled, left;
};

// No and back can differ: for "Login" no sends loginFail, while back sends loginCancel.
const Trial trials[]{
    {"Init", "data表示平台标识(initSuccees,initFail)",
        {"initSuccees", "游戏初始化成功！(data表示平台标识)", "tarvtest"},
        {"initFail", "游戏初始化失败！(data表示平台标识)", "tarvtest"},
        {"initFail", "游戏初始化失败！(data表示平台标识)", "tarvtest"}},
    {"Login", "data表示获取的用户ID(loginSuccees,loginFail,loginCancel)",
        {"loginSuccees", "登录成功！(data表示获取的用户ID)", "tarvtest001"}, {"loginFail", "登录失败！", ""},
        {"loginCancel", "登录取消！", ""}},
    {"Logout",
        "这里特殊注意：直接按返回按钮，会有switchAccount返回，data是要切换的账号。(logoutSuccees,logoutFail,"
        "switchAccount)",
        {"logoutSuccees", "登出成功!", ""}, {"logoutFail", "登出失败!", ""},
        {"switchAccount", "切换为新账号!", "tarvtest002"}},
    {"ExitGame", "退出游戏（exitSuccees，exitCancle,noExit）直接按返回按钮返回noExit,标识SDK不支持退出界面，要用自己的",
        {"exitSuccees", "确认退出!", ""}, {"exitCancle", "退出取消", ""}, {"noExit", "不支持退出界面，要用自己的", ""}},
};

// Lets a developer answer in a channel's place, with fixed results. Nothing shows it yet.
class TestPanel : public BaseUIForm {
    void Init() override {
        onTap("BackPanel/TrueButton", [this] {
            send(&Trial::confirmed);
            Hiding();
        });
        onTap("BackPanel/CancelButton", [this] {
            // Hides directly; going through GoBackParent would send the result for back as well.
            send(&Trial::cancelled);
            Hiding();
        });
        onTap("BackPanel/BackButton", [this] { GoBackParent(); });
    }

    void Display(BaseUIForm* _parent, const Data& data) override {
        // Cleared first, so an unknown action does not answer with the trial of the last showing.
        trial = nullptr;
        for (const Trial& known : trials)
            if (known.action == valueOf(data, "action")) trial = &known;
        text("BackPanel/TitleText", valueOf(data, "title"));
        text("BackPanel/ShowText", trial ? trial->hint : "");
        BaseUIForm::Display(_parent, data);
    }

    void GoBackParent() override {
        send(&Trial::left);
        BaseUIForm::GoBackParent();
    }

    // The member pointer names one of the three results, so all buttons share this code. Without a
    // trial an empty JSON object is sent.
    void send(TarvoGameCallbackData Trial::*result) const {
        SoftSDKInstance::GetInstance().SendCallBackMsg(trial ? (trial->*result).json() : "{}");
    }

    const Trial* trial = nullptr;
};
COMPONENT(TestPanel)

}
