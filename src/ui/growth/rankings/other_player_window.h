#pragma once

#include "player/records/player.h"
#include "shell/windows/panel_helper.h"

// Another player's hero, and what it wears.
class UI_PlayerInfoWindow : public Window {
public:
    static void Open(const std::string& uid, const std::string& name, const std::string& headImg);
    void InitWindow(const std::string& uid, const std::string& name, const std::string& headImg);

protected:
    void created() override;

private:
    void Init();
    void ShowEquipInfoPanel(const Ins_Equip& equip) const;

    std::string UID, Name, HeadImg;
    Player seen; // only what others may know
};
