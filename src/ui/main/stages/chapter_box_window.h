#pragma once

#include "player/rules/stage_map.h"
#include "shell/windows/panel_helper.h"

// One of the stages' boxes between its neighbours. Nothing opens it yet.
class UI_ChapterBoxlWindow : public Window {
public:
    std::vector<GateBoxVo> gateboxvolst; // who opens the window fills it, marks one box, and refreshes
    void Refresh() { Init(); }
    static void CleanContent(Object& group) { group.destroyChildren(); }

protected:
    void created() override;
    void shown() override { Init(); }

private:
    void Init();
    void SetAllBox(std::size_t index);
    void SetRewardData(const std::vector<ItemVo>& items) const;
    void SetOneBox(const std::string& path, std::size_t index) const;
};
