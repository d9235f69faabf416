/*
 * Shows and hides the account panels and moves between them. leadTo opens the next panel with this
 * one as its parent, and GoBackParent returns along that link.
 */
#include "account/base_ui_form.h"

#include "account/ui_form_manager.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/template.h"
#include "engine/widgets/widget.h"
#include "shell/click.h"

void BaseUIForm::Display(BaseUIForm* _parent, const Data&) {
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
    EventTriggerListenerDialog::Get(target).onClick = [action = std::move(action)](Object&) { action(); };
}

void BaseUIForm::leadTo(std::string_view button, const std::string& panel, std::function<Data()> data) {
    // The button is visible only if its panel has a template.
    show(button, Templates::exists(panel));
    onTap(button, [this, panel, data = std::move(data)] {
        // data runs at the tap, not at setup, so the next panel gets the values of that moment.
        UIFormManager::GetInstance().ShowUIForm(panel, this, data ? data() : Data());
        Hiding();
    });
}
