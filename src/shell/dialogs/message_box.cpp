#include "shell/dialogs/message_box.h"

#include "core/log_helper.h"
#include "core/platform.h"
#include "engine/widgets/graphic.h"
#include "shell/host/host_queries.h"
#include "shell/settings/const.h"
#include "shell/windows/click.h"

COMPONENT(UI_CueDialog)

static constexpr const char *box = "CueDialog", *background = "CueDialog/Panel/bg", *notice = "TipsPanel",
                            *confirmButton = "CueDialog/Panel/ButtonConfirm",
                            *cancelButton = "CueDialog/Panel/ButtonCancel";

void UI_CueDialog::created() {
    mInstance = this;
    EventTriggerListenerDialog::Get(find<Widget>(confirmButton).object()).onClick = [this](Object&) { OkEvent(); };
    EventTriggerListenerDialog::Get(find<Widget>(cancelButton).object()).onClick = [this](Object&) { CancelEvent(); };
    // Its canvas lies behind all others, so it hears the back key only when no window wants it.
    find<BackKey>("Exit").pressed = [this] {
        if (GlobalConfig::is_SDK && HostQueries::CallJavaFunction("OnExitGame")) return;
        ExitGameCue();
    };
    hide(box);
    hide(notice);
}

void UI_CueDialog::destroyed() { LogHelper::Log("UI_CueDialog 被销毁!"); }

bool UI_CueDialog::showing() const { return find<Widget>(box).object().active(); }

void UI_CueDialog::Open(const std::string& content, const std::string& title, E_DialogType type, Done okFun,
    Done cancelFun, const std::string& leftBtnName, const std::string& rightBtnName) {
    if (showing()) return;
    OpenAndReplace(content, title, type, std::move(okFun), std::move(cancelFun), leftBtnName, rightBtnName);
}

void UI_CueDialog::OpenAndReplace(const std::string& content, const std::string& title, E_DialogType type, Done okFun,
    Done cancelFun, const std::string& leftBtnName, const std::string& rightBtnName) {
    const bool hasTwo = type == E_DialogType::TwoBntton;
    mAc_Confirm = std::move(okFun);
    mAc_Cancel = std::move(cancelFun);
    text("CueDialog/Panel/title", title);
    show("CueDialog/Panel/Box/Ribbon", !title.empty());
    text("CueDialog/Panel/content", content);
    text("CueDialog/Panel/ButtonConfirm/Text", leftBtnName);
    text("CueDialog/Panel/ButtonCancel/Text", rightBtnName);
    show(confirmButton);
    show(cancelButton, hasTwo);
    const char* place = hasTwo ? "CueDialog/Panel/left" : "CueDialog/Panel/mid";
    find<Widget>(confirmButton).setWorldPosition(find<Widget>(place).worldPosition());
    find<Widget>(cancelButton).setWorldPosition(find<Widget>("CueDialog/Panel/right").worldPosition());
    // A box with one button also obeys a tap beside it.
    auto& beside = EventTriggerListenerDialog::Get(find<Widget>(background).object());
    beside.onClick = [this, hasTwo](Object&) {
        if (!hasTwo) OkEvent();
    };
    show(box);
}

void UI_CueDialog::OpenIOSTIPS(const std::string& content, const std::string& title) {
    OpenAndReplace(content, title, E_DialogType::TwoBntton);
    hide(confirmButton);
    hide(cancelButton);
}

void UI_CueDialog::Close() { hide(box); }

// The box closes first, so that the action may open the next one.
void UI_CueDialog::OkEvent() {
    const Done action = mAc_Confirm;
    Close();
    if (action) action();
}

void UI_CueDialog::CancelEvent() {
    const Done action = mAc_Cancel;
    Close();
    if (action) action();
}

void UI_CueDialog::OpenTips(const std::string& content) {
    mInterval = 0;
    text("TipsPanel/Panel/ContentText", content);
    show(notice);
}

void UI_CueDialog::TipsClose() { hide(notice); }

void UI_CueDialog::frame() {
    if (mInterval > 150)
        TipsClose();
    else
        ++mInterval;
}

void UI_CueDialog::NetCue(const std::string& content, E_CueLevel level) {
    const Done quit = [this] { ExitGame(); };
    switch (level) {
    case E_CueLevel::Low:
        return Open(content, "", E_DialogType::OneButton);
    case E_CueLevel::Mid:
        return Open(content, "", E_DialogType::TwoBntton, ReUpdate, quit, "重试", "退出游戏");
    case E_CueLevel::High:
        return Open(content, "", E_DialogType::TwoBntton, ReLogin, quit, "返回登陆", "退出游戏");
    case E_CueLevel::Super:
        return Open(content, "", E_DialogType::TwoBntton, ReUpdate, quit, "重新链接", "退出游戏");
    }
    Open("客户端异常", "", E_DialogType::OneButton, quit);
}

void UI_CueDialog::ExitGameCue() {
    Open("您确定要退出游戏？", "退出", E_DialogType::TwoBntton, [this] { ExitGame(); });
}

void UI_CueDialog::ExitGame() { EngineHelper::ExitGame(); }

void UI_CueDialog::ExitCalback(const std::string& action, const std::string& msg, const std::string& data) {
    LogHelper::Log("退出时输出:" + action + " " + msg + " " + data);
    if (action == "0") ExitGame();
    if (action == "999") ExitGameCue();
}
