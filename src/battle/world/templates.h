#pragma once

#include "config/enums.h"
#include "engine/world/entity.h"

class World;

// What copies are made of, by the names that the game gives them. assets/texts/battle_templates.txt tells what each one
// looks like and what it touches.
//
//     step.next.make(step.world.one<EffectConfigData>().PlayerRevive, Transform{place}, EffectDeletData{2});
//
// Each of these records stands in the world once, from the start; a template that the file leaves out is no entity.
#define TEMPLATES(Name, ...)                                                                                           \
    struct Name {                                                                                                      \
        Entity __VA_ARGS__;                                                                                            \
        static constexpr const char* names = #__VA_ARGS__;                                                             \
    }

TEMPLATES(PlayerConfigData, player0);
TEMPLATES(DroppedItemConfigData, Gold1Entity, Gold2Entity, Gold3Entity, ExpGem1Entity, ExpGem2Entity, ExpGem3Entity,
    ExpGem4Entity, TotalGemEntity, MagnetEntity, BombEntity, ChickenLegEntity, woodBoxEntity, GoldBoxEntity,
    SkillBoxEntity, EquipBoxPrefab, TuZhiEntity);
TEMPLATES(EffectConfigData, TongaYongEntity, QingZhuanBoomEntity, ZuanXinDingBoomEntity, ShenHuoZhaoBoomEntity,
    ShenHuoZhaoBoomLv6Entity, QingYunJianBoomEntity, BaoZhuBoomEntity, BaoZhuBoomLv6Entity, YanHuoZhuBoomEntity,
    YanHuoZhuBoomLv6Entity, FengHuoLunEntity, FuZiDieEntity, HuoJianQiangBoomEntity, ZhanLongJueBoomEntity,
    JinGuBangBoomEntity, JinGuBang99BoomEntity, ShanDianBoomEntity, ShanDianLV6BoomEntity, BingZhuiBoomEntity,
    XiGuaBoomEntity, ShuangDongXinXingBoomEntity, YaoHuYiHuoBoomEntity, MoZhangBoomEntity, XianTaoBoomEntity,
    DuYeBoomEntity, FoGuangJiangShiBoomEntity, MonsterXiaoShi, PlayerRevive, WarningCubeEntity, WarningSphereEntity,
    BossCreateWarningEntity, BossFaNu, BossZaDi, MonsterDie, chongwufuhuo, shibeiDelete);
TEMPLATES(BuffEffectConfigData, emptyEntity, frozenEntity, burningEntity, bleedingEntity, dongShangEntity, jianSuEntity,
    stunEntity, selfExplosionEntity, mabiEntity, huDunEntity, playerHuDunEntity);
TEMPLATES(BossFenceConfigData, bossFenceEntityV, bossFenceEntityH);
TEMPLATES(JiGuanConfigData, penhuoPrefab, jitanPrefab, jinkuangPrefab, bossPrefab);
struct MonsterDecorateData {
    Entity leiJia;
    static constexpr const char* names = "leiJia";

    Entity GetDecorateEntity(E_MonsterDisplayEffect) const { return leiJia; } // the only one there is
};
TEMPLATES(
    PetConfigData, Pet101, Pet102, Pet103, Pet201, Pet202, Pet203, Pet301, Pet302, Pet303, Pet1101, Pet2101, Pet3101);
TEMPLATES(PetSkillConfigData, QingYunJianEntity, TanSheLianHuaEntity, XuanFengEntity, BingCiEntity, HouJiaoEntity,
    HeiDongEntity, XianTaoEntity, DuYeEntity, LYCJEntity, PaoXiaoEntity, CXBYEntity, NQCJEntity, FoGuangJiangShiEntity);
TEMPLATES(SkillConfigData, QingYunJianEntity, QingYunJianEntity6, ZuanXinDingEntity, QingZhuanEntity, ShenHuoZhaoEntity,
    HongLianChanXinJianEntity, ShiJueShenHuoZhaoEntity, SiFangKongDongYinEntity, JinGuBangEntity, RuYiJinGuBangEntity,
    QianKunQuanEntity, QianKunQuanLV6Entity, BaoZhuEntity, BaoZhuLV6Entity, ZhanLongJueEntity, ZhanLongJueLV6Entity,
    YanHuoZhuEntity, YanHuoZhuLV6Entity, FengHuoLunEntity, FengHuoLunLV6Entity, ShanDianEntity, ShanDianLV6Entity,
    MoZhangEntity, MoZhangLV6Entity, HuoJianQiangEntity, HuoJianQiangLV6Entity, BingZhuiEntity, BingZhui2Entity,
    BingZhui3Entity, BingFengBaoEntity, XiGuaZhaDanEntity, XiGuaZhaDanSuperEntity, LiuShaManTianEntity,
    LiuShaManTianXiaoEntity, LiuShaManTianSuperEntity, LiuShaManTianSuper2Entity, ShanDianLianEntity,
    ShanDianLianEmitEntity, ShanDianLianHitEntity, ShanDianLianSuperEntity, ShanDianLianSuperEmitEntity,
    ShanDianLianSuperHitEntity, ShuangDongXinXingEntity, ShuangDongXinXing6Entity, YaoHuYiHuoEntity,
    YaoHuYiHuoLV6Entity, NewQingYunJianEntity, NewQingYunJianLV6Entity, FeiJianEntity, FeiJianSuperEntity,
    XinYueFeiWuEntity, XinYueFeiWuSuperEntity, XinYueFeiWuSonEntity, JinGuBang99Entity, ZhongJiFengBao,
    NewJinGuBangEntity, NewJinGuBang2Entity, NewJinGuBang3Entity, NewJinGuBang4Entity, NewJinGuBangSuperEntity);

// The templates of monsters and their bullets go by numbers; these tell that they are there.
struct MonsterConfigData {};
struct MonsterSkillConfigData {};

namespace GeneralHelper {
Entity GetEntityFormMonsterID(int monsterResID); // "monster_1101"; monster_1100 for an unknown one
Entity GetSkillEntity(int skillRes);             // "skill11001", a monster's bullet; skillEmpty for an unknown one
Entity GetPlayerEntity(int heroResID);           // "hero_2"; player0 for an unknown one
Entity GetOpponentEntity(int heroResID);         // "opponent_2"; opponent_1 for an unknown one
Entity GetPetEntity(int petID, const PetConfigData& config);
Entity GetEntityFormJiGuanID(int jiguanID, const JiGuanConfigData& config);
Entity GetBuffEffectEntity(E_BuffDisplayType displayType, const BuffEffectConfigData& config);
}

// Reads the file and puts the records above into the world. Missing names go into the log.
void createTemplates(World& world);
