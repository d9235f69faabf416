/*
 * Runs the two requests behind setting a password: one for a code, one that sends the new password
 * with that code. Display empties the form, and the waiting time for codes is left alone there, so
 * reopening the panel does not shorten it. Each request inspects its fields again, since leaving a
 * field only shows an error and stops nothing. Success saves the new pair and leads to the login
 * form.
 */
#include "account/panels/phone_form.h"

#include "account/input_checks.h"
#include "account/panels/form_manager.h"
#include "account/tarvo_game_sdk.h"
#include "account/user_manager.h"
#include "engine/clock.h"
#include "engine/widgets/controls.h"

static constexpr const char *phone = "BackPanel/PhoneInput", *code = "BackPanel/CodeInput",
                            *passWord = "BackPanel/PassInput", *passAgain = "BackPanel/PassAginInput",
                            *codeButton = "BackPanel/CodeButton";
static constexpr int reGetCodeTime = 120; // seconds

void PhoneForm::Init() {
    checkOnLeaving(phone, RegexInspection::AccountInspection);
    checkOnLeaving(code, RegexInspection::CodeInspection);
    checkOnLeaving(passWord, RegexInspection::PassWordInspection);
    checkRepeated(passWord, passAgain);
    onTap(codeButton, [this] { askForCode(); });
    onTap(kind.submitButton, [this] { submit(); });
    onTap("BackPanel/BackButton", [this] { GoBackParent(); });
}

void PhoneForm::Display(BaseUIForm* _parent, const Data& data) {
    for (const char* field : {code, passWord, passAgain}) find<InputField>(field).set("");
    // A number is taken over only if it was handed over for this kind of form; "regis" data leaves
    // a "getpass" form empty.
    find<InputField>(phone).set(valueOf(data, "action") == kind.action ? valueOf(data, "account") : "");
    showError("");
    BaseUIForm::Display(_parent, data);
}

void PhoneForm::IsGetCode(bool isSent) {
    isGetCode = isSent;
    find<Button>(codeButton).setInteractable(!isSent);
    if (!isSent) text(codeButton, "获取验证码");
}

// A clock that was set back frees the button too.
void PhoneForm::frame() {
    if (!isGetCode) return;
    // Whole seconds: 5500 ms after sending, 5 have passed and 115 are left. At 120 seconds 0 are
    // left and the button is freed. A clock set back by a full second gives 121, which frees it
    // too.
    const std::int64_t left = reGetCodeTime - (Clock::unixMillis() - getCodeTime) / 1000;
    if (left < 1 || left > reGetCodeTime) return IsGetCode(false);
    text(codeButton, "重新获取(" + std::to_string(left) + ")");
}

void PhoneForm::askForCode() {
    const std::string account = typed(phone);
    if (!isRight(RegexInspection::AccountInspection(account))) return;
    ask(kind.sendCode, {account, TarvoGameSDK::appid}, [this](const Json&) {
        UIFormManager::notice("验证码已发送！");
        // The wait starts with the answer, not with the tap, so a request that brings no code does
        // not lock the button here.
        getCodeTime = Clock::unixMillis();
        IsGetCode(true);
    });
}

void PhoneForm::submit() {
    const std::string account = typed(phone), secret = typed(passWord), digits = typed(code);
    if (!isRight(RegexInspection::AccountInspection(account))) return;
    if (!isRight(RegexInspection::PassWordInspection(secret))) return;
    if (!isRepeated(passWord, passAgain)) return;
    if (!isRight(RegexInspection::CodeInspection(digits))) return;
    const std::string digest = RegexInspection::GetMD5Hash(secret);
    // Captured by value: the locals are gone when the answer comes, and the fields may hold
    // something else by then.
    ask(kind.setPassword, {account, digest, digits}, [=, this](const Json&) {
        UIFormManager::notice(kind.notice);
        // Saved before the login form is shown, because "star" makes that form read the saved user
        // at once.
        UserManager::GetInstance().SetSaveUserData(account, digest, UserManager::localSeconds());
        Hiding();
        UIFormManager::GetInstance().ShowUIForm("LoginPanel", nullptr, {{"action", "star"}});
        passwordSet();
    });
}
