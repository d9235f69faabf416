#include "battle/stage/strength/skill_slots.h"

#include "battle/mirror/slots.h"
#include "battle/world/monsters/monster.h"
#include "engine/world/transform.h"

#include <algorithm>

using Attach = void (*)(const EcsSkillMo&, const GateBattlingInfo&);

template<class Slot, int coolDown = 0, int count = 0>
static void attach(const EcsSkillMo& skill, const GateBattlingInfo& fighter) {
    Slot slot;
    slot.playerId = fighter.PlayerId();
    slot.skillData = skill;
    slot.skillCD = coolDown;
    slot.skillCount = count;
    updateSkill(slot, fighter);
}

// The opponent of a duel casts at the hero, and not every family can.
static constexpr struct {
    eSkillType type;
    Attach attach, attachMirror = nullptr;
} families[] = {
    {eSkillType::JinGuBang, attach<SkillJGBMo, 1>, attach<PvpSkillJGBMo, 1>},
    {eSkillType::QingYunJian, attach<SkillQingYunJianMo>},
    {eSkillType::QingZhuan, attach<SkillQingZhuanMo>, attach<PvpQingZhuanMo>},
    {eSkillType::ZuanXinDing, attach<SkillZuanXinDingMo>},
    {eSkillType::ShenHuoZhao, attach<SkillShenHuoZhaoMo>, attach<PvpSkillShenHuoZhaoMo>},
    {eSkillType::QianKunQuan, attach<SkillQianKunQuanMo>},
    {eSkillType::BaoZhu, attach<SkillBaoZhuMo>},
    {eSkillType::ZhanLongJue, attach<SkillZhanLongJueMo>, attach<PvpSkillZhanLongJueMo>},
    {eSkillType::YanHuoZhu, attach<SkillYanHuoZhuMo>, attach<PvpSkillYanHuoZhuMo>},
    {eSkillType::FengHuoLun, attach<SkillFengHuoLunMo>, attach<PvPSkillFHLMo>},
    {eSkillType::ShanDian, attach<SkillShanDianMo>, attach<PvpShanDianMo>},
    {eSkillType::MoZhang, attach<SkillMoZhangMo>, attach<PvPSkillMoZhangMo>},
    {eSkillType::HuoJianQiang, attach<SkillHuoJianQiangMo>, attach<PvpSkillHuoJianQiangMo>},
    {eSkillType::BingZhui, attach<SkillBingZhuiMo>, attach<PvpBingZhuiMo>},
    {eSkillType::XiGuaZhaDan, attach<SkillXiGuaZhaDanMo>},
    {eSkillType::LiuShaManTian, attach<SkillLiuShaManTianMo>, attach<PvpSkillLiuShaManTianMo>},
    {eSkillType::ShanDianLian, attach<SkillShanDianLianMo>},
    {eSkillType::ShuangDongXinXing, attach<SkillShuangDongXinXingMo>, attach<PvpSkillShuangDongXinXingMo>},
    {eSkillType::YaoHuYiHuo, attach<SkillYaoHuYiHuoMo>},
    {eSkillType::NewQingYunJian, attach<SkillNewQingYunJianMo>, attach<PvpNewQingYunJianMo>},
    {eSkillType::Feijian, attach<SkillFeiJianMo>, attach<PvpFeiJianMo>},
    {eSkillType::XinYueFeiWu, attach<SkillXinYueFeiWuMo>},
    {eSkillType::NewJinGuBang, attach<SkillNewJGBMo, 1>},
    {eSkillType::QiangLiChongjibo, attach<SkillZhongJiFengBaoCreate, 0, 1>},
};

bool opponentCanCast(int skillType) {
    return std::ranges::any_of(
        families, [&](const auto& family) { return int(family.type) == skillType && family.attachMirror; });
}

static void attachMirror(Attach attach, const EcsSkillMo& skill, const GateBattlingInfo& opponent) {
    const Entity carrier = opponent.skillEntities.get(opponent.PlayerId());
    if (!attach || !battleWorld().exists(carrier)) return;
    if (!battleWorld().has<MirrorTag>(carrier)) {
        battleWorld().add(carrier, MirrorTag{});
        battleWorld().add(carrier, Transform{});
    }
    attach(skill, opponent);
}

void attachSkill(const EcsSkillMo& skill, const GateBattlingInfo& fighter) {
    for (const auto& family : families) {
        if (int(family.type) != skill.typeId) continue;
        return fighter.PlayerId() ? attachMirror(family.attachMirror, skill, fighter) : family.attach(skill, fighter);
    }
}
