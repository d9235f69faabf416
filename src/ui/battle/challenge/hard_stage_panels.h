#pragma once

#include "engine/widgets/ui.h"

#include <vector>

struct GateInfoVo;
class Widget;

// A passed stage at one of its harder tiers: what makes it harder, what it brings, and the way into the fight.
class UI_ZhuXianStartPanel : public Ui {
public:
    void Show(const GateInfoVo& gate, int difficulty) const;

protected:
    void created() override;
};

// The passed stages with their three tiers. A tier that was won gives its reward once.
class UI_ZhuXianListPanel : public Ui {
public:
    void Init(const UI_ZhuXianStartPanel& panel) { startPanel = &panel; }
    void refresh();
    void RefreshData(int gateIndex);

protected:
    void shown() override { refresh(); }

private:
    void SetData(Widget& row, const GateInfoVo& gate, int gateIndex);
    void choose(const GateInfoVo& gate, int gateIndex, int tier);

    std::vector<Widget*> createGates;                 // a row for each stage of the story
    const UI_ZhuXianStartPanel* startPanel = nullptr; // below the same window
};
