#pragma once

#include "account/panels/base_ui_form.h"

// Sets the password of a mobile number that a code proves to be the player's own: for a new account, or for one whose
// password was forgotten.
//
// Codes are sent two minutes apart at most. The wait goes on while the panel is closed.
class PhoneForm : public BaseUIForm {
protected:
    struct Kind {
        const char* action;                 // with which the login form hands over its number
        const char *sendCode, *setPassword; // commands of the account server
        const char *submitButton, *notice;
    };
    explicit PhoneForm(const Kind& kind) : kind(kind) {}

    void Init() override;
    void Display(BaseUIForm* _parent, const Data& data) override;
    void frame() override;
    virtual void passwordSet() {}

private:
    void IsGetCode(bool isSent);
    void askForCode();
    void submit();

    Kind kind;
    bool isGetCode = false;
    std::int64_t getCodeTime = 0;
};
