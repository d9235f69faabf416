#include "account/panels/base_ui_form.h"
#include "account/user_manager.h"

namespace {

// Shows while the account server is asked, and keeps all taps.
class LoadingPanel : public BaseUIForm {
public:
    LoadingPanel() { curUIType = UIType::Loading; }

private:
    void frame() override {
        if (!Waiting::count) Hiding();
    }
};
COMPONENT(LoadingPanel)

}
