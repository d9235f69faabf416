#pragma once

#include "player/info_store.h"
#include "shell/panel_helper.h"

// The page of the treasure tab: all magic treasures of a kind, and the six slots in which they are worn.
class UI_2026FabaoWindow : public Window {
public:
    void Init() { Refresh(); }

protected:
    void created() override;
    void shown() override;

private:
    void choose(Enum_FaBaoCategory category);
    void Refresh(); // also after each change
    void GetFabaoList();
    void GetPosData();
    void SetFabaoPrefab(const Widget& card, const Ins_FaBao& treasure);
    void open(const Ins_FaBao& treasure);

    enum class Deed { None, Get, Change }; // what can be done about the treasure that is shown
    void OpenFabaoInfoPanel(const Ins_FaBao& treasure, int slot, Deed deed);
    void OpenEquipReplacePanel(int slot); // another one for what the slot holds

    Enum_FaBaoCategory fabaoType = Enum_FaBaoCategory::zhudong;
};
