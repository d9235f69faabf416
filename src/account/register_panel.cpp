#include "account/phone_form.h"

// Makes a new account. The login form comes back with it filled in.
class RegisterPanel : public PhoneForm {
public:
    RegisterPanel() : PhoneForm({"4001", "6004", "BackPanel/RegisterButton"}) {}

private:
    void Init() override {
        PhoneForm::Init();
        leadTo("BackPanel/AgreementText", "AgreementPanel");
    }
};
COMPONENT(RegisterPanel)
