#pragma once

#include "services/activities/sign_in.h"
#include "shell/windows/panel_helper.h"

// The days of the sign-in with their rewards. A tap on a day takes them; the game server says when it is too early.
class SignInDays : public Window {
protected:
    void showDays(bool tellsOfItems);

private:
    void SetDay(const Day7_SignUI::Day7& day, bool tellsOfItems);
};
