#pragma once

#include "player/records/info_active.h"
#include "player/records/info_gates.h"
#include "player/records/info_heros.h"
#include "player/records/info_private_state.h"
#include "player/records/info_store.h"
#include "player/records/info_task.h"
#include "player/records/info_user_base.h"

struct Battle_HeroBase;
struct ECSAttrBuffInfo;
struct EquipInfo_UI;
struct GateBoxVo;
struct MapChapterVo;
struct Vo_Equip_AttrAdd;
struct Vo_Equip_Compose;
struct Vo_Equip_DownGrading;
struct Vo_Equip_GemSet;
struct Vo_Equip_levelUpGrade;
struct Vo_Hero;
struct sGuidInfo;
struct sm_activity_time;
enum class E_DownGradingType;

// All that belongs to one player. The game server owns it: a login brings the whole, later replies bring new parts.
// What is computed here is computed anew each time, so it is never stale.
struct Player {
    std::string uid;
    int zoneid = 0;
    std::string TK; // goes with every command
    int ageRange = -1;
    Info_UserBase baseInfo;
    Info_PrivateState privateState;
    Info_Active active;
    Info_Store store;
    Info_Gates gates;
    Info_Heros heros;
    Info_Task task;

    FIELDS(uid, zoneid, TK, ageRange, baseInfo, privateState, active, store, gates, heros, task)

    // The hero that goes into battle, and what everything that is worn makes of it.
    std::optional<Vo_Hero> CurHero() const;
    int Atk() const;
    int Hp() const;
    ECSAttrBuffInfo BaseBuff() const; // without the treasures
    Battle_HeroBase BattleHero() const;
    int FightPower() const;

    // The limit is on what is regained since tili_ts, which comes on top of the stamina on record.
    int GetTili_RecoverrMax() const;
    int CurTili() const;
    int TiliAt(std::int64_t moment) const;

    // What gives lasting bonuses.
    std::vector<const sm_predicate*> EnvovleLeft() const;
    std::vector<const sm_predicate*> EnvovleRight() const;
    std::vector<const sm_predicate*> EquipedFabaoPredicates() const;
    std::vector<const sm_predicate*> EquipInlayPredicates(int equip_pos = 0) const; // 0: the gems of all positions
    int fabao_atk() const;
    int fabao_hp() const;

    // What the windows of equipment show (equip_views.h, gem_set.h). A view is good as long as the player.
    EquipInfo_UI equipInfo_UI() const;
    Vo_Equip_levelUpGrade Equip_levelUpGradeVo(const Ins_Equip& eq) const;
    Vo_Equip_Compose equip_compose() const;
    Vo_Equip_AttrAdd Equip_AttrAdd(const Ins_Equip& eq) const;
    Vo_Equip_GemSet equip_GemSet(int uid) const;
    std::string GetItem_Gem_PredicateDesc(std::string_view uid) const;
    bool isHadRedTip_equip(int equipUid) const;
    bool isHadRedTip_equip_all() const;
    std::vector<Vo_Equip_Suit> EquipMain_Suit_Info() const { return store.Equip_Suit_All(); }
    Vo_Equip_Suit Equip_Suit(const Ins_Equip& equip) const { return store.Equip_Suit(equip); }
    std::vector<Ins_Equip> GetEquip_ComposeMaterial(bool isDistribute) const {
        return store.GetEquip_ComposeMaterial_All(isDistribute);
    }

    // Levels and qualities of a piece can be given back for what they cost.
    std::vector<Vo_Equip_DownGrading> Equip_DownGrading(const Ins_Equip& eq) const;
    static Vo_Equip_DownGrading Equip_DownGrading_Vo(const Ins_Equip& eq, E_DownGradingType type);
    static std::pair<int, int> GetCostGold(const Ins_Equip& eq); // gold and blueprints
    static std::optional<ItemVo> ComposeMaterial_Fallback(const Ins_Equip& eq);
    static int Qual_Fallback(int curQual);

    void UpdateGuideTypeState(int guideType, int forceSave);
    static OrderedMap<int, std::vector<sGuidInfo>> GetGuides();
    int isTriggerGuide() const; // the guide that waits to run

    // The stage map.
    int GetPreviewGateIndex() const;
    std::vector<ItemVo> GetPreviewGateRewards() const;
    std::vector<MapChapterVo> GetMapChapterVos() const;
    std::vector<std::vector<GateBoxVo>> GetGateInfoVos() const; // the stages that have a box left

    // The flip card event.
    std::optional<ItemVo> GetReward(int id) const; // what a turned card has shown
    std::vector<Ins_TaskStep_Active> GetFlipCardTask() const;
    static int FlipCardTask_Sort(int state) {
        return state == int(Enum_TaskCardStateType::finish);
    } // higher goes first

    // When activities run. A row whose times are no numbers never holds.
    static const sm_activity_time* GetOrderMo(int type);
    static bool Active_IsHasEnd(int type) { return !GetOrderMo(type); }
    static std::vector<E_FunUnlockType> limitTs_active();
};

// Puts a part of a reply in place of the player's own. A reply without it leaves the old one.
template<class Part> void take(Part& own, const std::optional<Part>& sent) {
    if (sent) own = *sent;
}

// Gold and yuanbao, which most replies name as they are now.
template<class Ret> void takeMoney(Info_UserBase& own, const Ret& ret) {
    own.gold = ret.gold;
    own.cash = ret.cash;
}
