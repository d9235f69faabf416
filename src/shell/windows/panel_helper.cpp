#include "shell/windows/panel_helper.h"

#include "engine/log.h"
#include "engine/templates/template.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/graphic.h"
#include "shell/resources/font_manager.h"
#include "shell/resources/game_cfg.h"
#include "shell/resources/resource_helper.h"

void PanelHelper::SetFont(Object& uiObj) { FontManager::SetFont(uiObj); }

void PanelHelper::SetLabelContentByLanaguage(Object& uiObj) {
    for (Text* text : uiObj.all<Text>()) {
        const std::string key = uiObj.name + "_" + text->object().name;
        if (GameCfg::CheckIsExistKey(key)) text->set(GameCfg::GetStr(key));
    }
}

void PanelHelper::SetSortingLayerOrder(Object& uiObj, int sortingLayerOrder) {
    Canvas* canvas = uiObj.get<Canvas>();
    if (!canvas) return logError("PanelHelper 设置摄像机，获取画布组件失败，中断");
    if (sortingLayerOrder > 0) canvas->order = sortingLayerOrder;
}

static void hand(Object& window, const std::any& param, const PanelHelper::Callback& callback) {
    if (GameBehavior* behavior = window.get<GameBehavior>()) {
        behavior->SetParameter(param);
        behavior->enterAc = callback;
    }
}

Object* PanelHelper::alive(const std::string& name) const {
    const auto found = WindowsObjDict.find(name);
    return found == WindowsObjDict.end() ? nullptr : found->second.get();
}

Object* PanelHelper::GetPanelByName(const std::string& panelName) const { return alive(panelName); }

bool PanelHelper::GetPanelShowState(const std::string& name) const {
    const Object* window = alive(name);
    return window && window->active();
}

Object* PanelHelper::build(const std::string& name, Object* parent) {
    if (!ResourceHelper::Instance().load(name)) {
        logError("loaderror:" + name);
        return nullptr;
    }
    Object* window = ResourceHelper::Instance().make(name, parent, false);
    if (!window) {
        logWarning("读取界面失败 " + name);
        return nullptr;
    }
    editions[name] = Templates::edition();
    SetFont(*window);
    SetLabelContentByLanaguage(*window);
    return window;
}

bool PanelHelper::ShowPanel(
    const std::string& name, Callback acCallBack, std::any param, int sortingLayerOrder, Object* tran) {
    nowPanelName = name;
    // Who writes a window sees what has changed when it is opened again.
    if (const Object* window = alive(name); window && !window->active() && editions[name] != Templates::edition())
        UnloadPanel(name);
    if (Object* window = alive(name)) {
        SetSortingLayerOrder(*window, sortingLayerOrder);
        hand(*window, param, acCallBack);
        if (window->active()) {
            if (Animator* animator = window->get<Animator>()) animator->play("open");
            if (GameBehavior* behavior = window->get<GameBehavior>()) behavior->BaseRefresh();
        } else {
            window->setActive(true);
        }
        if (acCallBack) acCallBack(*window);
        return true;
    }
    WindowsObjDict.erase(name);
    Object* window = build(name, tran);
    if (!window) return false;
    SetSortingLayerOrder(*window, sortingLayerOrder);
    hand(*window, param, acCallBack);
    const Handle<Object> made = window;
    window->setActive(true);
    if (made && acCallBack) acCallBack(*window);
    // Only now is it in the registry: while it is being made, nobody can close it.
    if (made) WindowsObjDict[name] = made;
    return true;
}

void PanelHelper::LoadPanel(const std::string& name, Object* tran) {
    if (Object* window = build(name, tran)) WindowsObjDict[name] = window;
}

void PanelHelper::ClosePanel(const std::string& name, bool unload, bool ani) {
    if (unload) return UnloadPanel(name);
    Object* window = alive(name);
    if (!window) return;
    if (!ani) return window->setActive(false);
    if (Animator* animator = window->get<Animator>()) animator->play("close");
}

void PanelHelper::UnloadPanel(const std::string& name) {
    ResourceHelper::Instance().UnloadResourceBundle(name);
    if (Object* window = alive(name)) window->destroy();
    WindowsObjDict.erase(name);
}

void PanelHelper::UnloadAllPanel() {
    const auto windows = WindowsObjDict;
    for (const auto& [name, window] : windows) UnloadPanel(name);
}

void PanelHelper::CloseAllPanel(const std::string& excludeName) {
    const auto windows = WindowsObjDict;
    for (const auto& [name, window] : windows)
        if (name != excludeName) ClosePanel(name);
}
