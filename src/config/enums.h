#pragma once

#include "core/enums.h"

// What the columns of the game's tables mean by their names and numbers. Light enough for the battle to include.

// What a bullet does when it hits.
FLAGS(EF_BulletHitType, unsigned char, None = 0, Dispear = 1, BlowUp = 2, PassThrough = 4, Repulse = 8,
    ReboundOnEdge = 16, ReboundOnEdgeOrMonster = 32, AutoLockTarget = 64);

// How many copies of a buff one target can have. addTime lengthens the first one instead; _Max0 sets no limit.
ENUM(E_BuffOverlapType, int, addtive_Max0, addtive_Max1, addtive_Max2, addtive_Max3, addtive_Max4, addtive_Max5,
    addtive_Max6, addtive_Max7, addTime = 100);
ENUM(E_BuffEffectType, int, none, invincible, bleed, moderate, fixation, attract, regainHP, variable);
ENUM(E_BuffDisplayType, int, none, frozen, burning, bleeding, attract, frostbittenBleeding, slowness, stun, mabi, pofa,
    jiansu);
FLAGS(E_BuffTagetType, int, none = 0, hero = 1, smallMonster = 2, bigMonster = 4, boss = 8, gate = 16, monster = 14);

FLAGS(EF_PredicateAttachedTarget, unsigned char, none = 0, hero = 1, monster = 2, skill = 4, equip = 8, gate = 16);
ENUM(E_SkillEffectType, int, None, BulletSpeed, Bullet_num, BulletSize, Bullet_SustainTime, CoolTime, Damage,
    Bullet_EjectInterval, DamageTimes, Repulse_Distance);
// What a predicate does.
ENUM(E_PredicateActionType, int, none, addHp, andHp, mulHp, addEatFood, mulEatFood, addHpRecover, mulHpRecover,
    addMoveSpeed, mulMoveSpeed, addHeroCollectRadius, mulHeroCollectRadius, addModerate, mulModerate, addAtk, mulAtk,
    addDamage, mulDamage, addDecDamage, mulDecDamage, addAtkRange, mulAtkRange, mulBulletSize, mulCoolTime,
    addBulletSpeed, mulBulletSpeed, addBulletEjectInterval, mulBulletEjectInterval, addBullet_SustainTime,
    mulBullet_SustainTime, addBullet_num, mulExpGain, mulGoldGain, addBigHitRate, addBigHitVal, addSantHitRate,
    addBigHitRateAndVal, addInstantKillMonsterRate, mulEquipBasicProps, mulExpGainByLevel = 100, mulDamageByLevel,
    mulAtkRangeByLevel, mulCoolTimeByLevel, mulBulletSpeedByLevel, recoverHpPerSecs = 200, recoverHPOnLevelUP,
    recoverHpOnKillNumber, addSheildOnKillNumber, mulBighitValueOnKillNumber, addDamageOnKillNumber,
    addDecDamageOnKillNumber, addSkillCooldownOnKillNumber, addHeroBuffOnKillNumber, mulDamageOnKillBossOrSepcial,
    addHeroBuffOnKillBossOrSpecial, releaseSkillOnKillNumber, releaseSkillAfterHurt, releaseSkillAfterRecoverHP,
    releaseSkillAfterEatMeat, mulRecoverHpAfterEatMeat, mulSpeedAfterEatMeat, addBuffAfterHurt, extraReliveTime,
    extraRecoverHpOnNearDeath, extraBulletNum, mulExpOnPickupMeatOrBoomb, recoverHpOnPassiveSkillUp, extraPrimeSkill,
    superskillNoneedCompose, extraPrimeSkillLevel, priorityOnSkillSelect, extraSkillSelect, extraSkillRefresh,
    extraInvincibleOnDeath, setPlayerSheildProtectTime, mulBoxRefreshTS, addBoxRefreshNum, addBoxRefreshItems,
    mulAtkWhenHpGreatThanX = 300, mulAtkWhenHpLittleThanX, mulSpeedWhenHpGreatThanX, mulDecDamageWhenHpLittleThanX,
    mulAtkRangeWhenHpLittleThanX, mulCoolDownWhenHpLittleThanX, mulBulletSustainWhenHpLittleThanX,
    mulSpeedOrBigHitDependOnResidualHpPercentage, extraAtkByLvl, addSkillEffect, mulSkillEffect, addSkillBuff,
    mulSpecialAndBossDamage, mulDamageOnMonster, mulDecDamageWhenNoBoss, mulCoolDownWhenPassiveSkillNumberOverX,
    mulBigHitRateWhenSuperSkillNumberOverX, gateBuff_MulMonsterSpeed = 400, gateBuff_MulMonsterHpAtk,
    gateBuff_MulPlayerGainExpGold, gateBuff_MonsterNoRepulse, gateBuff_addMonsterShields, gateBuff_DoubleBoss,
    gateBuff_Darkness, gateBuff_MulMonsterSize, gateBuff_MulMonsterNum);

// Kinds of bonus that may change a skill.
FLAGS(EF_BuffEffectType, unsigned char, None = 0, Atk = 1, CoolDown = 2, AtkRange_or_BulletSize = 4, BulletSpeed = 8,
    BulletSubstanTime = 16, BulletNumber = 32, DamageTimes = 64, Repulse_Distance = 128);

// When a wave ends.
ENUM(E_WaveConditionType, int, None, KillMonsterNumber, CountSeconds, KillMonsterId, KillBossIdInTime,
    BossHpLittleThanX);
ENUM(En_EventType, int, WaveComing, FlowerWall);
ENUM(E_MonsterDisplayEffect, int, none, LeiJia);

// What is fought; the first digit of a gate's id.
enum class E_FightModel { MainPlot = 1, MainChallenge = 2, WorldBoss = 7, PvP = 8, Tower = 9 };

// Where the speaker of a story line stands.
enum class ETaskDialogPosType { Center, Left, Right, OnlyLeft, OnlyRight, Narrator, Player, GradualLeft, GradualRight };

// The slots in which a magic treasure can be worn.
enum class Enum_FaBaoCategory { None, zhudong, beidong };

enum class EnumItemType {
    Gold = 1,
    Cash = 2,
    Tili = 3,
    Exp = 4,
    ActivePoint = 5,
    LingZhi = 6,
    Tuzhi = 100,
    Equip = 101,
    Pet = 102,
    YaoShi = 103,
    BreedCard = 104,
    PetEgg = 105,
    FaBao = 107,
    Gem = 201,
    XiLianStone = 301,
    QiLingStone = 401,
    HeroDebri = 501,
    RoleCard = 502,
    RenShenGuo = 601,
    LingSheGuo = 602,
    BoxItem = 701,
    LotteryItem = 801,
    LotteryItem_FlipCard = 802,
    PermanentLotteryTicket = 803,
    LimitLotteryTicket = 804,
    ComposeMaterial_Equip = 901,
    ComposeMaterial_Pet = 902,
};

enum class EnumShopCost { Free = 1, Gold = 2, Cash = 3, item = 4 };

// Kinds of tasks, and of the strips of activity points.
enum class Enum_ActiveType { happy_Day7 = 1, DailyTask = 2, WeekTask = 3, MainTask = 4, FlipCardLotteryTask = 5 };

// What a task counts: its column cmd.
ENUM(Counted, int, StagePassed = 201, StoryFights, TowerFights, Monsters, Bosses, Sweeps, Levels = 301, Qualities,
    PiecesWorn, GemsSet = 305, StaminaSpent = 403, StaminaBought, DailyOffers = 501, Boxes, EvolveSteps = 601,
    DaysSignedIn = 701, DailyTasksClaimed, TreasureHunts = 801, CardsFlipped = 803, FightPower = 903);

// Where the button of a task leads.
enum class Enum_GotoType {
    Unknown,
    MainGate_Fight,
    Equip,
    Shop,
    ChallengeGate_Fight,
    BuyTiliUI,
    QiLing,
    Rank,
    FengYin,
    DailyTask,
    WeekTask,
    TreasureHunt,
};

enum class Enum_RewardReceiveType { NotCompleted = 1, Finish = 2, Draw = 3 };
enum class Enum_TaskCardStateType { ing = 2, finish = 3, drawed = 4 };

// The functions of the main screen.
ENUM(E_FunUnlockType, int, None, SheZhi, Announcement, Mail, Rank, ActiveTask, Happy_7Day, GateBox, SweepBotton,
    FightBotton, Gold_Buy, Cash_Buy, Tili_Buy, Shop, Equip, Challange, Qiling, FirstRecharge, YaoWuChongXian,
    Experience, Lottery, Day7_Sign_NewPlayer, OnlineInfos, YuanBaoBuyItemInfos, FlipCardLottery, WorldBoss, Pet,
    LimitTime_TreasureHunt, Permanent_TreasureHunt, FaBao);

// The tabs of activities and events.
enum class E_SubFunUnlockType {
    None,
    AccumulateRecharge,
    Day7_Sign,
    Day7_Happy,
    DailyTask,
    WeekTask,
    FirstRecharge,
    Lottory,
    LimitTsSale,
    ActivePoint_BattlePass,
    Tili_BattleBass,
    Gate_BattleBass,
    Day7_Sign_NewPlayer,
    Lottory_Accumulate,
    Lottory_Exchange,
    OnlineInfos,
    YuanBaoBuyItemInfos,
    FlipCardLottery,
    FlipCardLottery_task,
    FlipCardLottery_exchange,
    WorldBoss,
};

ENUM(E_GuideTypeState, int, None, Skill_Guide, Qingling_Guide, Shop_Guide, EquipWear_Guide, GateFight_Guide,
    MainTaskRewardReceived_Guide, EquipLvUp_Guide, GateBoxReceived_Guide, HeroChange_Guide, PetEgg_Guide, Pet_Guide);

enum class E_AttrType { None, Level_MaxLimit, Hp, Attck };
// Slots have an older and a newer numbering; pieces of equipment follow the newer one.
enum class E_EquipPosition { None, Hat, Robe, Boots, Weapon, Ring, Necklace };
enum class E_EquipPositionNew { None, Weapon, Helmet, Glove, Breastplate, Necklace, Shoes };

// What the player reads; "未知" for anything else.
inline namespace E_AttrTypeName {
const char* GetName(E_AttrType type);
}
inline namespace EEquipPositionExtension {
const char* GetName(E_EquipPosition position);
}
inline namespace EEquipPositionExtension_New {
const char* GetName(E_EquipPositionNew position);
}
