#pragma once

#include "shell/windows/panel_helper.h"

struct Ins_TaskStep_Active;

// The present task of the main story: what is to be done, where, and what it brings.
class UI_TaskInfoWindow : public Window {
public:
    void Init(); // closes itself when the story has no task left
    static void CleanContent(Object& group) { group.destroyChildren(); }

protected:
    void created() override;
    void hidden() override;

private:
    void claim();
    void goTo();
};
