#include "account/panels/base_ui_form.h"

namespace {

// Shows while the account server is asked, and keeps all taps.
class LoadingPanel : public BaseUIForm {
public:
    LoadingPanel() { curUIType = UIType::Loading; }
};
COMPONENT(LoadingPanel)

}
