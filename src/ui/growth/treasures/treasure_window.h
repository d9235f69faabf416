#pragma once

#include "player/records/info_store.h"
#include "shell/windows/panel_helper.h"

// The page of the treasure tab: all magic treasures of a kind, and the six slots in which they are worn.
class UI_2026FabaoWindow : public Window {
public:
    // What can be done about the treasure whose details are shown, and what a choice among treasures is for.
    enum InfoMode { Look, Get, Change };
    enum ChoiceMode { Wear = 1, Replace };

    void Init();
    void Refresh(); // also after each change
    void OpenFabaoInfoPanel(const Ins_FaBao* treasure, InfoMode mode);
    void OpenEquipReplacePanel(int mode);
    // Lets the child of that name move in each entry of a list, or stand still. Nothing uses it yet.
    static void SetAllStrTranActiveAnimator(const Object& container, std::string_view child, bool isMoving);

protected:
    void created() override;
    void shown() override;

private:
    void choose(Enum_FaBaoCategory category);
    void GetFabaoList();
    void GetPosData();
    void SetFabaoPrefab(const Widget& card, const Ins_FaBao& treasure);
    void open(const Ins_FaBao& treasure);
    void fillChoice(const Widget& line, const Ins_FaBao& treasure, int mode);

    Enum_FaBaoCategory fabaoType = Enum_FaBaoCategory::zhudong;
    int SlotIndex = 0; // the slot that is to get a treasure
};
