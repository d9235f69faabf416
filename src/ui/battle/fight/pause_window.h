#pragma once

#include "shell/windows/panel_helper.h"

struct SkillItemVo;

// The fight waits: the player looks at its skills, goes on, or gives up.
class UI_BattlePauselWindow : public Window {
public:
    void Init();
    void CloseWindow();
    void ReturnToMain();

protected:
    void created() override;

private:
    void fillSlot(const std::string& slot, const char* ground, const SkillItemVo* skill) const;
    void showStars(const std::string& star, int lv, int maxlv) const;
};
