/*
 * Shows another player's hero, strength and equipment, with details of a piece when it is tapped.
 * Open passes on what the caller knows, and InitWindow draws that with an empty player, asks for
 * the rest and draws again with the answer. So Init runs twice and has to manage without a hero.
 */
#include "ui/growth/rankings/other_player_window.h"

#include "config/rows/heroes.h"
#include "player/rules/equip_views.h"
#include "player/rules/vo_hero.h"
#include "player/views/item_cell.h"
#include "services/fights/fight_proxy.h"
#include "shell/resources/icon_manager.h"
#include "ui/growth/equipment/equip_facts.h"

COMPONENT(UI_PlayerInfoWindow)

static constexpr int positions = 6;
static const std::string detail = "Panel/EquipInfoPanel";

void UI_PlayerInfoWindow::Open(const std::string& uid, const std::string& name, const std::string& headImg) {
    // Captures copies of the three strings, so the function does not depend on the caller's own.
    PanelHelper::Instance().ShowPanel("UI_PlayerInfoWindow",
        [=](Object& window) { window.get<UI_PlayerInfoWindow>()->InitWindow(uid, name, headImg); });
}

void UI_PlayerInfoWindow::created() {
    for (const char* way : {"Panel/CloseButton", "Panel/ClickImage"}) onClick(way, [this] { close(); });
    onClick(detail + "/ClickImage", [this] { hide(detail); });
}

// Until the answer is there, the window tells only what the ranking knew.
void UI_PlayerInfoWindow::InitWindow(const std::string& uid, const std::string& name, const std::string& headImg) {
    UID = uid;
    Name = name;
    HeadImg = headImg;
    // The window may have shown somebody else before, whose equipment would otherwise stand under
    // the new name until the answer comes.
    seen = {};
    hide(detail);
    Init();
    FightProxy::Instance().GetUidEquipInfo(uid, whileAlive([this, uid](const Player& player) {
        // If A and then B are asked for, UID is B when the answer about A arrives, and that answer
        // is dropped.
        if (UID != uid) return; // somebody else was asked for meanwhile
        seen = player;
        Init();
    }));
}

void UI_PlayerInfoWindow::Init() {
    const EquipInfo_UI equips = seen.equipInfo_UI();
    const auto hero = seen.CurHero();
    // Both tests are needed: there may be no hero, and a hero may lack the row from which the
    // picture is read. HP and attack then stay blank.
    const bool isKnown = hero && hero->Mo();
    text("Panel/RoleName/NameText", Name);
    text("Panel/RoleUID/UIDText", seen.baseInfo.shortId);
    text("Panel/HP/NumText", isKnown ? std::to_string(equips.Hp()) : "");
    text("Panel/Attack/NumText", isKnown ? std::to_string(equips.Atk()) : "");
    IconManager& icons = IconManager::Instance();
    icons.SetIcon(find<Image>("Panel/Mask/RoleIcon"), IconPrefixConst::RoleIcon, HeadImg);
    show("Panel/IconImage", isKnown);
    if (isKnown) icons.SetIcon(find<Image>("Panel/IconImage"), IconPrefixConst::RoleBody, hero->Mo()->imgBig);
    const auto worn = equips.equipedDic();
    // The numbers 1 to 6 are both the names of the cells and the values of E_EquipPositionNew, so
    // the two must stay in step.
    for (int pos = 1; pos <= positions; ++pos) {
        const std::string cell = "Panel/EquipmentPanel/EquipItem" + std::to_string(pos) + "/ItemPrefab";
        const Ins_Equip* equip = worn.find(E_EquipPositionNew(pos));
        show(cell, equip);
        // The piece is copied for the tap, because equip points into worn, which ends with this
        // method.
        if (equip)
            SetItemData(find<Widget>(cell), *equip, [this, piece = *equip](Widget&) { ShowEquipInfoPanel(piece); });
    }
}

void UI_PlayerInfoWindow::ShowEquipInfoPanel(const Ins_Equip& equip) const {
    const Widget& panel = find<Widget>(detail);
    show(detail);
    // The pieces are explained with the data of the player who wears them, so seen goes along to
    // each part.
    showEquip(panel, equip, seen);
    showEquipPowers(panel, equip, seen);
    showEquipSuit(panel, equip, seen);
}
