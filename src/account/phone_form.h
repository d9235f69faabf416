#pragma once

#include "account/base_ui_form.h"

// Sets the password of a mobile number that a code proves to be the player's own: for a new account, or for one whose
// password was forgotten.
//
// Codes are sent two minutes apart at most. The wait goes on while the panel is closed.
class PhoneForm : public BaseUIForm {
protected:
    struct Kind {
        const char *sendCode, *setPassword; // commands of the account server
        const char* submitButton;
    };
    explicit PhoneForm(const Kind& kind) : kind(kind) {}

    void Init() override;
    void Display(BaseUIForm* _parent, const Data& data) override;
    void frame() override;

private:
    std::string typed(const char* field) const;
    void checkOnLeaving(const char* field, std::string (*check)(std::string_view));
    bool isRight(const std::string& error) const; // an error stands on the panel from then on
    void IsGetCode(bool isSent);
    void askForCode();
    void submit();

    Kind kind;
    bool isGetCode = false;
    std::int64_t getCodeTime = 0;
};
