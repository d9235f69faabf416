#pragma once

#include "battle/stage/strength/skill_views.h"
#include "shell/windows/panel_helper.h"

#include <vector>

// What a box has brought: one card a prize flies from where it was won into its place. A tap then goes back to the
// fight. It gives nothing: that was done when the box opened.
class UI_BattleGetRewardWindow : public Window {
public:
    void Init(const std::vector<SkillItemVo>& skills, const std::vector<Vec2>& places);
    void Init(const std::vector<GoldBujiVo>& goods, const std::vector<Vec2>& places);
    void CloseSkillWindow() { closeWith("UI_2026JinnangWindow"); }
    void CloseGoodWindow() { closeWith("UI_BattleGoodsBoxWindow"); }

protected:
    void created() override;

private:
    struct Card {
        std::string icon, name, desc;
        int stars = 0;
        bool isSuper = false;
    };
    void begin(std::vector<Card> cards, std::vector<Vec2> places, std::function<void()> tapped);
    Routine fly(std::vector<Card> cards, std::vector<Vec2> places);
    void send(const Card& card, int number, Vec2 from) const;
    void closeWith(const char* box);
};
