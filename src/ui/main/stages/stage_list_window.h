#pragma once

#include "shell/windows/panel_helper.h"

#include <memory>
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
    void SetGateInfo(Widget& row, const GateInfoVo& gate);
    void startGate(int gateId);

    std::weak_ptr<void> start; // lives until a start is answered or refused, or the player declines to send it again
};
