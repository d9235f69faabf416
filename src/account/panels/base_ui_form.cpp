/*
 * Gives the account panels their common behaviour: showing, going back, wiring taps, checking
 * fields and asking the account server. Panels form a chain through parent, which Display sets and
 * GoBackParent follows. Checks and refused requests write to one shared error line, where an empty
 * text clears the last message. Open requests are tracked in waits, which is emptied on hiding, so
 * late answers have no effect.
 */
#include "account/panels/base_ui_form.h"

#include "account/panels/form_manager.h"
#include "account/panels/panel_listeners.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"

static constexpr const char* notRepeated = "两次输入密码不一致";

void BaseUIForm::Display(BaseUIForm* _parent, const Data&) {
    // The object two levels up is switched on as well, since a panel under an inactive ancestor
    // would not appear.
    if (Object* layer = object().parent(); layer && layer->parent()) layer->parent()->setActive(true);
    parent = _parent;
    object().setActive(true);
}

void BaseUIForm::GoBackParent() {
    Hiding();
    if (parent) parent->ReDisplay();
}

bool BaseUIForm::OnEscape() {
    if (curUIType != UIType::Normal || !object().active()) return false;
    GoBackParent();
    return true;
}

void BaseUIForm::onTap(std::string_view path, std::function<void()> action) const {
    Object& target = find<Widget>(path).object();
    if (Graphic* graphic = target.get<Graphic>()) graphic->takesHits = true; // a text lets taps through otherwise
    ZizovEzavSDK::EventTriggerListener::Get(target).onClick = [action = std::move(action)](Object&) { action(); };
}

void BaseUIForm::leadTo(std::string_view button, const std::string& panel, std::function<Data()> data) {
    onTap(button, [this, panel, data = std::move(data)] {
        // The next panel gets this one as its parent, so going back there calls ReDisplay here.
        UIFormManager::GetInstance().ShowUIForm(panel, this, data ? data() : Data());
        Hiding();
    });
}

std::string BaseUIForm::valueOf(const Data& data, std::string_view key) {
    const auto found = data.find(key);
    return found == data.end() ? "" : found->second;
}

std::string BaseUIForm::typed(std::string_view field) const { return find<InputField>(field).text(); }

void BaseUIForm::showError(const std::string& error) const { text("BackPanel/ErrText", error); }

bool BaseUIForm::isRight(const std::string& error) const {
    showError(error);
    return error.empty();
}

bool BaseUIForm::isRepeated(std::string_view passWord, std::string_view again) const {
    return isRight(typed(again) == typed(passWord) ? "" : notRepeated);
}

void BaseUIForm::checkOnLeaving(std::string_view field, std::string (*check)(std::string_view)) {
    find<InputField>(field).ended = [this, check](const std::string& text) { showError(check(text)); };
}

void BaseUIForm::checkRepeated(std::string_view passWord, std::string_view again) {
    find<InputField>(again).ended = [this, &first = find<InputField>(passWord)](const std::string& text) {
        // Stays quiet while the first field is empty, as there is nothing to compare with yet. A
        // match does not clear an earlier message.
        if (!first.text().empty() && first.text() != text) showError(notRepeated);
    };
}

void BaseUIForm::ask(const std::string& cmd, JsonList paras, std::function<void(const Json&)> accepted) {
    waits.push_back(std::make_shared<Waiting>());
    // The handler holds only a weak pointer to its entry in waits, so clearing the list is enough
    // to cancel it.
    const auto hear = [this, wait = std::weak_ptr(waits.back()), accepted = std::move(accepted)](
                          const AccountReply& reply) {
        // After hiding, lock gives null, which matches no entry, so nothing is erased and the
        // answer is dropped. Otherwise the entry goes before accepted runs, which may itself hide
        // the panel.
        if (!std::erase(waits, wait.lock())) return; // it was hidden meanwhile
        if (reply.accepted) return accepted(reply.result);
        showError(reply.error);
    };
    UserManager::GetInstance().Request(cmd, std::move(paras), whileAlive(hear));
}
