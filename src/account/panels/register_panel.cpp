#include "account/panels/phone_form.h"
#include "shell/host/stat_helper.h"

namespace {

// Makes a new account. The login form comes back with it filled in.
class RegisterPanel : public PhoneForm {
public:
    RegisterPanel() : PhoneForm({"regis", "4001", "6004", "BackPanel/RegisterButton", "注册成功！"}) {}

private:
    void Init() override {
        PhoneForm::Init();
        leadTo("BackPanel/AgreementText", "AgreementPanel");
    }

    void passwordSet() override { StatHelper::AddEvent("e_k_2", "complete", "1"); }
};
COMPONENT(RegisterPanel)

}
