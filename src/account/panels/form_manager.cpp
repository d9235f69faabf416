/*
 * Builds the account panels on first request and keeps them for later ones, each hung in a layer
 * of a single canvas. ShowUIForm and CloseUIForm both look a form up by name and load it when it
 * is not listed yet. InitCanvas has to succeed first: without a canvas a load ends in a logged
 * error and the request does nothing. The back key goes through the list of forms before the exit
 * question is considered.
 */
#include "account/panels/form_manager.h"

#include "account/resource_load_manager.h"
#include "core/log_helper.h"
#include "engine/app/screen.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/pointer.h"
#include "shell/resources/font_manager.h"

#include <array>

static Object* load(const std::string& name) {
    return ResourLoadMananger::GetInstance().LoadAsset("ZizovEzavSDK/" + name);
}

// The shape is chosen when the canvas is made: 1920 by 1080 takes the landscape one, a square
// screen the portrait one.
bool UIFormManager::InitCanvas() {
    if (canvas) return true;
    const Vec2 screen = Screen::size();
    canvas = load(screen.y < screen.x ? "Canvas_landscape" : "Canvas_portrait");
    if (!canvas) return false;
    canvas->name = canvas->tag; // the paths to the panels are the same on all screens
    canvas->keep();
    canvas->setActive(true);
    return true;
}

BaseUIForm* UIFormManager::formOf(const std::string& uiname) {
    for (const auto& [name, form] : allUIFromDic)
        if (name == uiname) return form.get();
    return LoadUIForm(uiname);
}

BaseUIForm* UIFormManager::LoadUIForm(const std::string& uiname) {
    Object* made = canvas ? load(uiname) : nullptr;
    if (!made) {
        LogHelper::LogError("there is no account panel " + uiname);
        return nullptr;
    }
    auto* form = made->get<BaseUIForm>();
    if (!form) {
        LogHelper::LogError(
            "baseUiForm==null! ,请先确认窗体预设对象上是否加载了baseUIForm的子类脚本！ 参数 uiFormName=" + uiname);
        made->destroy();
        return nullptr;
    }
    // Indexed by curUIType, so the order here has to match that of UIType.
    static constexpr std::array layers{"ActionLayer", "FloatLayer", "LoadingLayer"};
    made->setParent(canvas->find(layers[std::size_t(form->curUIType)]));
    if (form->curUIType == UIType::Normal) made->add<BackKey>()->pressed = [this] { OnEscape(); };
    runInRealTime(*made); // the account does not wait for a paused fight
    // Runs once for a form. Whatever must be fresh at each showing belongs in Display.
    form->Init();
    allUIFromDic.emplace_back(uiname, form);
    FontManager::SetFont(*made);
    return form;
}

void UIFormManager::ShowUIForm(const std::string& uiname, BaseUIForm* _parent, const BaseUIForm::Data& data) {
    if (uiname == "MessagePanel") return;
    if (BaseUIForm* form = formOf(uiname)) form->Display(_parent, data);
}

void UIFormManager::notice(const std::string& message) {
    GetInstance().ShowUIForm("MessagePanel", nullptr, {{"message", message}});
}

void UIFormManager::CloseUIForm(const std::string& uiname) {
    if (BaseUIForm* form = formOf(uiname)) form->Hiding();
}

bool UIFormManager::OnEscapeTest() {
    bool isTaken = false;
    // A copy, since a form that goes back may load another panel, and growing the list would break
    // the loop.
    const auto forms = allUIFromDic;
    for (const auto& [name, form] : forms) isTaken |= form && form->OnEscape();
    return isTaken;
}

void UIFormManager::OnEscape() {
    if (!OnEscapeTest()) ShowUIForm("ExitGamePanel");
}
