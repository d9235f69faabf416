#pragma once

#include "account/user_manager.h"
#include "engine/widgets/ui.h"

#include <map>
#include <string>

enum class UIType { Normal, Float, Loading };

// A panel of the account layer. It is made once and then only hidden, so it keeps what was typed into it.
class BaseUIForm : public Ui {
public:
    using Data = std::map<std::string, std::string, std::less<>>;

    Handle<BaseUIForm> parent; // the panel that is shown again when this one goes back
    UIType curUIType = UIType::Normal;

    virtual void Init() {} // once, before it is first shown
    virtual void Display(BaseUIForm* _parent, const Data& data);
    virtual void ReDisplay() { object().setActive(true); }
    virtual void Hiding() { object().setActive(false); }
    virtual void GoBackParent();
    virtual bool OnEscape(); // the back key; false: it is not for this panel

protected:
    // Panels count every tap, and none sounds.
    void onTap(std::string_view path, std::function<void()> action) const;
    // To a panel that comes back here.
    void leadTo(std::string_view button, const std::string& panel, std::function<Data()> data = {});
    static std::string valueOf(const Data& data, std::string_view key); // empty when it is not there

    std::string typed(std::string_view field) const;
    void showError(const std::string& error) const; // on the error line; an empty one clears it
    bool isRight(const std::string& error) const;   // shows it; true when there is none
    bool isRepeated(std::string_view passWord, std::string_view again) const; // likewise

    // What is wrong with a field shows as soon as the player leaves it.
    void checkOnLeaving(std::string_view field, std::string (*check)(std::string_view));
    void checkRepeated(std::string_view passWord, std::string_view again);

    // A command to the account server. A refusal stands on the error line, and only an acceptance calls back. A panel
    // that was hidden meanwhile hears neither.
    void ask(const std::string& cmd, JsonList paras, std::function<void(const Json& result)> accepted);

    void hidden() override { waits.clear(); }

private:
    std::vector<std::shared_ptr<Waiting>> waits; // one for each answer that it still wants
};
