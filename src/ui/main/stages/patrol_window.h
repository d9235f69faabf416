#pragma once

#include "services/fights/gate_views.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/panel_helper.h"

// The patrol: how long it has lasted and what it has gathered. From ten minutes on, that can be taken. Nothing opens it
// yet.
class UI_SaoDangWindow : public Window {
public:
    void Init();
    void OpenQuickPanel(const XunLuoDataUI::xunluoQuick& offer);
    static void CleanContent(Object& group) { group.destroyChildren(); }

protected:
    void created() override;
    void shown() override { Init(); }
    void frame() override;

private:
    void showGathered() const;
    void RefreshSlotTime(std::int64_t timets);
    void RefreshButtonTime(std::int64_t span) const;
    void collect(int type, const std::vector<ItemVo>& items);

    XunLuoDataUI uivo;
    bool firstFill = false; // the gathered things can be taken, and the player sees it
    FrameCounter clock;
};
