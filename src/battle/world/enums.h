#pragma once

#include "config/enums.h"

// What the values mean that the battle passes around.

enum class eRoleState { Idle, Move, Attack, BeAttack, Dead };

// How a hit was rolled: Thump is a heavy hit, Seckill an instant kill.
enum class eDamageType { Common, AddHP, Thump, HolyAttack, Seckill };

// What flashes up where a skill has hit.
enum class eEffectType {
    Common,
    QingZhuan,
    ZuanXinDing,
    ShenHuoZhao,
    ShenHuoZhao6,
    QingYunJian,
    BaoZhu,
    YanHuoZhu,
    FengHuoLun,
    QingZhuanPoSui,
    HuoJianQiang,
    ZhanLongJue,
    JinGuBang,
    ShanDian,
    BingZhui,
    BOSSCreate = 100,
    shibeiDelete,
};

// Skill families: the typeId of the skills table.
enum class eSkillType {
    None,
    JinGuBang = 5001,
    QingYunJian,
    QingZhuan = 6001,
    ZuanXinDing,
    ShenHuoZhao,
    QianKunQuan,
    BaoZhu,
    ZhanLongJue,
    YanHuoZhu,
    FengHuoLun,
    ShanDian,
    MoZhang,
    HuoJianQiang,
    BingZhui,
    BingFengBao,
    XiGuaZhaDan,
    LiuShaManTian,
    ShanDianLian,
    ShuangDongXinXing,
    YaoHuYiHuo,
    NewQingYunJian,
    NewQingYunJian2,
    Feijian,
    XinYueFeiWu,
    NewJinGuBang = 6024,
    JinBi = 8001,
    JiTui,
    ZhaDan,
    QiangLiChongjibo = 10001,
    BingZhui2 = 60121,
};

// The values of monsterType. Only the first three count towards the limits of a wave.
struct MonsterKind {
    enum : int {
        Normal = 1,
        Big,
        Boss,
        Runner,    // keeps its way until its time is up
        Caster,    // casts once, then vanishes without drops
        Exploding, // blows itself up beside the hero
        WoodBox = 101,
    };
};

// What lies on the field.
ENUM(eDroppedItemType, int, None, Gold1, Gold2, Gold3, SupplyGold1, SupplyGold2, SupplyGold3, ExpGem1, ExpGem2, ExpGem3,
    ExpGem4, Magnet, Bomb, ChickenLeg, woodBox = 101, GoldBox, SkillBox, WeaponBag = 201, ArmorBag, NecklaceBag,
    BeltBag, GloveBag, BootsBag, BlueprintBag = 301, TotalGem = 999);

// What the stage hears of the battle.
enum class eBattleEventType {
    None,
    Exp,
    Gold,
    Item,
    Hp,
    BossHp,
    GetItem,
    KillMonster,
    LoadBattleFinish,
    ToEndWave,
};

// Traps: a flame trap, an altar, a gold mine, and the portal to the last wave.
enum class eJiGuanType { None, PenHuo, JiTan, JinKuang, ToEndWave };
