#include "account/panels/phone_form.h"

namespace {

// A new password in place of one that was forgotten.
class GetPassPanel : public PhoneForm {
public:
    GetPassPanel() : PhoneForm({"getpass", "4002", "6007", "BackPanel/SubmitButton", "密码已修改！"}) {}
};
COMPONENT(GetPassPanel)

}
