#pragma once

#include "player/rules/equip_views.h"
#include "shell/windows/panel_helper.h"

#include <array>
#include <memory>

// Makes a better piece out of several. The first tap chooses the piece that rises, the next ones what it takes in;
// both are marked in the list, which then begins with what serves.
class UI_EquipmentComposeWindow : public Window {
public:
    void Init() const {}                             // it fills itself when it is shown
    static std::string GetEquipmePath(int position); // the name of a place on the body; nothing shows it yet

protected:
    void created() override;
    void shown() override { RefreshEquipmentInfo(); }

private:
    void RefreshEquipmentInfo(); // nothing is chosen any more
    void ResetComposeEquipInfo();
    Routine IECreate();
    Widget& cellAt(int index) const;
    void bindCell(int index, bool isSealed);
    void hideCellsFrom(int index) const;

    void ChooseItem(int index);
    void chooseTarget(const Ins_Equip& equip);
    void showChange(const Ins_Equip& equip, const Ins_Equip& composed) const;
    void chooseMaterial(int index);
    void dropMaterial(int index);
    void ComposeButtonGray(bool isGrey);

    void OnHechengClick();
    void AfterHecheng();
    void OnOneKeyHechengClick();
    void ShowGetReward(const std::vector<Ins_Equip>& pieces) const;
    void OnBackClick();

    std::vector<Ins_Equip> createItemDatas; // what the cells show
    std::optional<Ins_Equip> composeTarget; // in the first cell
    std::vector<int> composeMaterial;       // the chosen cells
    std::array<int, 2> materialSlots{};     // the cell that each place beside the target shows; 0: none
    int composeCostNum = 0;
    bool canCompose = false, canOnekeyCompose = false;
    std::weak_ptr<void> composeing; // lives through every retry, until the animation ends or the command is given up
};
