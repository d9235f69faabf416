#pragma once

#include "shell/windows/panel_helper.h"

#include <string>

struct GateInfoVo;
class Widget;

// The best time in a stage, in minutes and seconds.
std::string survivalTime(int seconds);

// The stages of a chapter, from where a fight is started.
class UI_GateListWindow : public Window {
public:
    static void Open(int chapterId);
    void ShowGate(int chapterId);

protected:
    void created() override;

private:
    void SetGateInfo(Widget& row, const GateInfoVo& gate) const;
};
