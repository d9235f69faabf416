/*
 * Loads the account panels by name, places them on one canvas that outlives the scenes, and shows,
 * hides or offers them the back key. `InitCanvas` must have succeeded first, otherwise no panel
 * can be made. A panel is loaded at its first request and then found again in `allUIFromDic`.
 */
#include "account/ui_form_manager.h"

#include "core/log_helper.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/pointer.h"
#include "engine/widgets/template.h"
#include "shell/font_manager.h"

#include <array>

bool UIFormManager::InitCanvas() {
    if (canvas) return true;
    // When the template is missing `canvas` stays empty, so a later call tries again.
    canvas = Templates::make("SoftCanvas");
    if (canvas) canvas->keep();
    return bool(canvas);
}

BaseUIForm* UIFormManager::formOf(const std::string& uiname) {
    for (const auto& [name, form] : allUIFromDic)
        if (name == uiname) return form.get();
    return LoadUIForm(uiname);
}

BaseUIForm* UIFormManager::LoadUIForm(const std::string& uiname) {
    Object* made = canvas ? Templates::make(uiname, canvas.get(), false) : nullptr;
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
    // Indexed by `curUIType`, so the order here must match the enum: value 1 goes to FloatLayer.
    static constexpr std::array layers{"ActionLayer", "FloatLayer", "LoadingLayer"};
    made->setParent(canvas->find(layers[std::size_t(form->curUIType)]));
    if (form->curUIType == UIType::Normal) made->add<BackKey>()->pressed = [this] { OnEscape(); };
    runInRealTime(*made); // the account does not wait for a paused fight
    form->Init();
    // A template refused above is not listed, so the next request tries to load it again.
    allUIFromDic.emplace_back(uiname, form);
    FontManager::SetFont(*made);
    return form;
}

void UIFormManager::ShowUIForm(const std::string& uiname, BaseUIForm* _parent, const BaseUIForm::Data& data) {
    if (BaseUIForm* form = formOf(uiname)) form->Display(_parent, data);
}

void UIFormManager::CloseUIForm(const std::string& uiname) {
    if (BaseUIForm* form = formOf(uiname)) form->Hiding();
}

bool UIFormManager::OnEscapeTest() {
    bool isTaken = false;
    // A copy, because a form's `OnEscape` may load another panel and so change the list during the
    // loop.
    const auto forms = allUIFromDic;
    // Each form is asked, even after one has taken the escape.
    for (const auto& [name, form] : forms) isTaken |= form && form->OnEscape();
    return isTaken;
}

void UIFormManager::OnEscape() {
    if (!OnEscapeTest()) ShowUIForm("ExitGamePanel");
}
