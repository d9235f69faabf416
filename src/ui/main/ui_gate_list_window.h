#pragma once

#include "shell/panel_helper.h"

struct GateInfoVo;
class Widget;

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
