#include "account/panels/base_ui_form.h"

namespace {

// The user agreement and the privacy policy, which stand in their templates.
class DocumentPanel : public BaseUIForm {
    void Init() override {
        onTap("BackPanel/BackButton", [this] { GoBackParent(); });
    }
};

}

static const ClassName<DocumentPanel> agreement("AgreementPanel"), policy("PolicyPanel");
