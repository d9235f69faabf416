#pragma once

#include "player/records/info_store.h"
#include "shell/windows/panel_helper.h"

// What a magic treasure is and what its stars bring.
class UI_2026FabaoInfoWindow : public Window {
public:
    static void Open(const Ins_FaBao& treasure);
    void Init(const Ins_FaBao& treasure) const;

protected:
    void created() override;
};
