#pragma once

#include "battle/stage/strength/skill_views.h"
#include "shell/windows/panel_helper.h"

#include <functional>

// The player picks one of the skills on offer. There is no other way out, unless nothing is on offer.
class UI_BattleSelectSkillWindow : public Window {
public:
    void Init(std::function<void()> picked);
    void SelectSkill(int id);
    void CloseWindow();

protected:
    void created() override;

private:
    void takeCard(std::size_t place);
    void showOwned() const;
    void showOffer();
    void showRefresh();
    void refresh();
    void fillCard(const std::string& card, const SkillItemVo& skill);
    void fillPartners(const std::string& card, const SkillItemVo& skill) const;
    void fillStars(const std::string& card, const SkillItemVo& skill) const;
    void ShanShuoImage(const std::string& image, bool flickers) const;

    std::function<void()> callback;
    FightSkillInfo FightSkillVo;
    double takenAt = 0; // when a card was last taken, in real time
};
