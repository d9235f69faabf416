#pragma once

#include "account/panels/base_ui_form.h"
#include "core/singleton.h"

#include <utility>
#include <vector>

// Shows the account layer's panels by name, over everything else and in every scene.
class UIFormManager : public SingletonComponent<UIFormManager> {
public:
    static UIFormManager& GetInstance() { return Instance(); }

    bool InitCanvas(); // a later call keeps the canvas and its panels
    void ShowUIForm(const std::string& uiname, BaseUIForm* _parent = nullptr, const BaseUIForm::Data& data = {});
    static void notice(const std::string& message); // asks for "MessagePanel", which is never shown
    void CloseUIForm(const std::string& uiname);
    // The back key: every panel that is shown goes back. When there is none, the player is asked whether to leave.
    void OnEscape();
    bool OnEscapeTest(); // the same without the question; false: there was none

private:
    BaseUIForm* formOf(const std::string& uiname);
    BaseUIForm* LoadUIForm(const std::string& uiname);

    Handle<Object> canvas;
    std::vector<std::pair<std::string, Handle<BaseUIForm>>> allUIFromDic; // in the order in which they were made
};
