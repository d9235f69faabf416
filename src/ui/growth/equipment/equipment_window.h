#pragma once

#include "player/rules/equip_views.h"
#include "shell/windows/panel_helper.h"

// The page of the equipment tab: what the hero wears and what it makes of him, and below it everything that is owned.
//
// Two panels work on one piece: one wears it and raises its level (equip_panels.cpp), the other gives back what went
// into it.
class UI_EquipmentNewWindow : public Window {
public:
    static inline Handle<UI_EquipmentNewWindow> Instance;

    void Init(); // everything anew, from the player's data
    void ShowEquipInfoPanel(const Ins_Equip& equip);

    // Gems in a piece (equip_gem_panels.cpp). No control leads to them yet.
    void SetEquipObjDataold(const Ins_Equip& equip, Widget& cell); // a cell with the marks of its slots
    void ShowShuxingtongjiPanel(const Ins_Equip& equip);           // what its gems give
    void ShowGetReward(const std::vector<Ins_Gem>& gems);
    Routine StarXilian(Ins_Gem gem); // attributes whirl past until washing has brought one
    bool overXilian = false;         // the server has answered,
    std::string XilianStr;           // with this

protected:
    void created() override;
    void shown() override { Init(); }
    void hidden() override;

private:
    void SetEquipItemData(int pos);
    void StartScrollView();
    void NormalCallBack(Widget& cell, int index) { SetEquipObjData(lstEquip[std::size_t(index)], cell); }
    void SetEquipObjData(const Ins_Equip& equip, Widget& cell);
    void fillCell(const Ins_Equip& equip, Widget& cell);
    void showSuits() const;
    void showHero() const;

    void bindPanels();
    void UpgradePanel(const Ins_Equip& equip);
    void showCosts(const Vo_Equip_levelUpGrade& grade) const;
    void OpenUpgradeEffect() const;
    void CloseUpgradeEffect() const;
    void closeDetail() const;
    void refreshAll();
    void refreshPiece(int uid);
    void ShowHuishouPanel(const Ins_Equip& equip);
    void SetPanelNoneData(const std::string& page, const Ins_Equip& equip) const;
    void showDownGrading(const Vo_Equip_DownGrading& option, const Ins_Equip& equip);

    E_EquipSelecType ShaixuanType = E_EquipSelecType::Qual;
    std::vector<Ins_Equip> lstEquip;
};
