#pragma once

#include "player/equip_views.h"
#include "shell/panel_helper.h"

// The page of the equipment tab: what the hero wears and what it makes of him, and below it everything that is owned.
//
// Two panels work on one piece: one wears it and raises its level (equip_panels.cpp), the other gives back what went
// into it.
class UI_EquipmentNewWindow : public Window {
public:
    static inline Handle<UI_EquipmentNewWindow> Instance;

    void Init(); // everything anew, from the player's data
    void ShowEquipInfoPanel(const Ins_Equip& equip);

protected:
    void created() override;
    void shown() override { Init(); }
    void hidden() override;

private:
    void SetEquipItemData(int pos);
    void StartScrollView();
    void SetEquipObjData(const Ins_Equip& equip, Widget& cell);
    void showSuits() const;
    void showHero() const;

    void bindPanels();
    void UpgradePanel(const Ins_Equip& equip);
    void showCosts(const Vo_Equip_levelUpGrade& grade) const;
    void OpenUpgradeEffect() const;
    void refreshAll();
    void refreshPiece(int uid);
    void ShowHuishouPanel(const Ins_Equip& equip);
    void showDownGrading(const Vo_Equip_DownGrading& option, const Ins_Equip& equip);

    E_EquipSelecType ShaixuanType = E_EquipSelecType::Qual;
    std::vector<Ins_Equip> lstEquip;
};
