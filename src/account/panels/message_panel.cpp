#include "account/panels/base_ui_form.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"

namespace {

// A notice for two seconds. The panels ask for their notices, but the manager keeps them silent: nothing shows this
// yet.
class MessagePanel : public BaseUIForm {
public:
    MessagePanel() { curUIType = UIType::Loading; }

private:
    static constexpr int showTime = 2;

    void Display(BaseUIForm* _parent, const Data& data) override {
        text("BackPanel/Text", valueOf(data, "message"));
        isEnd = false;
        disTime = Clock::unixMillis();
        BaseUIForm::Display(_parent, data);
        find<Animator>("BackPanel").play("MsgOAnimation");
    }

    void frame() override {
        Animator& animator = find<Animator>("BackPanel");
        if (isEnd && animator.progress() >= 1) return Hiding();
        if (isEnd || Clock::unixMillis() - disTime < showTime * 1000) return;
        animator.play("MsgCAnimation");
        isEnd = true;
    }

    std::int64_t disTime = 0;
    bool isEnd = false;
};
COMPONENT(MessagePanel)

}
