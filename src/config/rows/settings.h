/*
 * Keeps the game's tuning values in two wide rows, so that balance can change through data instead
 * of code. Both are plain data: they have no methods of their own, check no ranges and do not
 * compare related fields with each other. Whoever reads a value has to deal with a zero or an
 * empty cell. Numbers are ready to use as they stand, whereas text cells still need parsing by the
 * code that uses them.
 */
#pragma once

#include "config/record.h"

// Game-wide constants: stamina, sweeps, the tower, revivals, renaming, quality names, weights of the fight power.
struct sm_globalsettings : Row<sm_globalsettings> {
    // Each number starts at 0, and nothing here tells a field that was never filled from one that
    // was set to 0. A limit such as sweepMaxNum is therefore 0 in a fresh row, not unlimited.
    int Game_MaxPlayerLevel = 0, Item_Packet_MaxNum = 0, tili_RecoverrMax = 0, updatingBeginTs = 0, updatingEndTs = 0,
        tili_RecoverTS = 0, GetSuperSkillProbability = 0, sweepMaxNum = 0, sweep_cost_tili = 0,
        tower_daily_chanceNum = 0, tower_daily_refreshChanceNum = 0, FirstGateId = 0, Rank_MainGateIndex_ShowRank = 0,
        Rank_MainGateIndex_OnListRank = 0, Rank_FightPower_ShowRank = 0, Rank_FightPower_OnListRank = 0,
        Init_Player_gold = 0, Init_Player_cash = 0, tili_RecoverrMax_Add_HonourCard = 0,
        CreateUserGame_defaultHeroId = 0, skillRefreshNum_Limit = 0, skillRefreshNum_Limit_Guanggao = 0,
        FirstMainTaskId = 0, Skill_LockBtn_EnableCount = 0, Skill_LockBtn_InitCount = 0, Rename_Cooldown = 0,
        activity_lottery_oneCost_cash = 0, activity_lottery_allNum = 0, TowerGateId = 0,
        activity_limitTsBuy_giftTypeNum = 0, MailData_RemainSeconds = 0;
    // These start at 0, not at a neutral 1: in a fresh row, 500 times fightPower_MulHp is 0, not
    // 500.
    float fightPower_MulHp = 0, fightPower_MulAtk = 0;
    // A name does not reveal the type. BuyTili_DailyMaxNum is text although sweepMaxNum is an int,
    // and Rename_Cost is text although sweep_cost_tili is an int, so check the declaration before
    // calculating with a field.
    TextCell key, equipLeveUpTuzhi, equipQualUnlockSkillId, equipQualAdd, ClosedMapSmallBoxFreq, OpenMapSmallBoxFreq,
        EquipFallQualCommonItem, clientVer, EquipComposeCostGold, DailyShopRefreshCostGold, GemQualName,
        XILianGemlNeedXILianStone, BuyTili_DailyMaxNum, GuanggaoGetTili, GuanggaoGetTili_DailyMaxNum, BuyTiliCost,
        Init_Packet_Items, tower_refreshCost, Rank_MainGateIndex_Explain, Rank_FightPower_Explain, Relive_cost,
        Skill_LockBtn_BuyCount_Cost, FirstRechargeDesc, Rename_Cost, activity_lottery_tree_one_cost,
        activity_lottery_tree_ten_cost, equipQualName, equipQual_NotDownGrading;

    // The list has its own order and mixes the types: fightPower_MulHp stands in the middle and
    // fightPower_MulAtk at the very end, though they are declared side by side. Each field above
    // is named here once, so keep both places in step, odd spellings such as tili_RecoverrMax
    // included.
    COLUMNS(key, equipLeveUpTuzhi, equipQualUnlockSkillId, equipQualAdd, ClosedMapSmallBoxFreq, Game_MaxPlayerLevel,
        OpenMapSmallBoxFreq, Item_Packet_MaxNum, tili_RecoverrMax, EquipFallQualCommonItem, clientVer, updatingBeginTs,
        updatingEndTs, tili_RecoverTS, GetSuperSkillProbability, EquipComposeCostGold, DailyShopRefreshCostGold,
        GemQualName, XILianGemlNeedXILianStone, BuyTili_DailyMaxNum, GuanggaoGetTili, GuanggaoGetTili_DailyMaxNum,
        BuyTiliCost, sweepMaxNum, sweep_cost_tili, Init_Packet_Items, tower_daily_chanceNum,
        tower_daily_refreshChanceNum, tower_refreshCost, fightPower_MulHp, FirstGateId, Rank_MainGateIndex_ShowRank,
        Rank_MainGateIndex_OnListRank, Rank_FightPower_ShowRank, Rank_FightPower_OnListRank, Rank_MainGateIndex_Explain,
        Rank_FightPower_Explain, Init_Player_gold, Init_Player_cash, Relive_cost, tili_RecoverrMax_Add_HonourCard,
        CreateUserGame_defaultHeroId, skillRefreshNum_Limit, skillRefreshNum_Limit_Guanggao, FirstMainTaskId,
        Skill_LockBtn_EnableCount, Skill_LockBtn_BuyCount_Cost, Skill_LockBtn_InitCount, FirstRechargeDesc, Rename_Cost,
        Rename_Cooldown, activity_lottery_tree_one_cost, activity_lottery_tree_ten_cost, activity_lottery_oneCost_cash,
        activity_lottery_allNum, TowerGateId, activity_limitTsBuy_giftTypeNum, MailData_RemainSeconds, equipQualName,
        equipQual_NotDownGrading, fightPower_MulAtk)
};

// More game-wide constants: lotteries, the newbie guide, the daily gold cap, monsters with variable hit points, pets.
struct sm_glc2 : Row<sm_glc2> {
    // gateVarHp_Max is declared before gateVarHp_Min, and nothing here ensures that the minimum is
    // the smaller one.
    int activity_lottery_FreeNum = 0, activity_lottery_GuanggaoNum = 0, activity_lottery_GuanggaoDownTs = 0,
        guide_equipLevel_triggerGateId = 0, guide_equipLevel_triggerGateBoxIndex = 0, HideGateId = 0,
        FlipCardLottery_ResetNum = 0, FlipCardLotteryNum_Daily = 0, FlipCardLottery_Yuanbao_BuyOneTickets = 0,
        FlipCardLottery_BuyTickets_MaxNumLimit = 0, WorldBoss_RankShow = 0, WorldBoss_RankStatistics = 0,
        WorldBoss_RankRewardStatistics = 0, Pet_MainShowPetList = 0, daily_gategold_limit = 0, gateVarHp_Max = 0,
        gateVarHp_Min = 0, mulDecDamage_maxlimit = 0, AvailableFaBaoSkillNum = 0;
    // As floats, the two HonourCard factors can hold a fraction such as 1.5. They too start at 0,
    // which would wipe out a product instead of leaving it unchanged.
    float fightPower_bitHitParas = 0, HonourCard_mulGoldGet = 0, HonourCard_mulDailyGoldLimit = 0;
    // The ratio at the end is text, unlike the factors above, and cannot be multiplied before it
    // is parsed.
    TextCell guide_skillids, FlipCardLottery_CardRewards, FlipCardLotteryTask, Pet_QualUnlockSkillId,
        Pet_BreedLocationUnlockInfo, Pet_ExploreArea_UnlockInfo, Pet_QualName, Permanent_Treasurehunt_CashBuyGoldRatio;

    // Unlike the row above, this one has no key column.
    COLUMNS(activity_lottery_FreeNum, fightPower_bitHitParas, activity_lottery_GuanggaoNum,
        activity_lottery_GuanggaoDownTs, guide_equipLevel_triggerGateId, guide_equipLevel_triggerGateBoxIndex,
        guide_skillids, HideGateId, FlipCardLottery_CardRewards, FlipCardLottery_ResetNum, FlipCardLotteryNum_Daily,
        FlipCardLottery_Yuanbao_BuyOneTickets, FlipCardLottery_BuyTickets_MaxNumLimit, FlipCardLotteryTask,
        WorldBoss_RankShow, WorldBoss_RankStatistics, WorldBoss_RankRewardStatistics, Pet_QualUnlockSkillId,
        Pet_MainShowPetList, Pet_BreedLocationUnlockInfo, Pet_ExploreArea_UnlockInfo, Pet_QualName,
        daily_gategold_limit, HonourCard_mulGoldGet, HonourCard_mulDailyGoldLimit, gateVarHp_Max, gateVarHp_Min,
        mulDecDamage_maxlimit, AvailableFaBaoSkillNum, Permanent_Treasurehunt_CashBuyGoldRatio)
};
