/*
 * Gives a reckoned skill to the battle world in the slot type that its family needs. attachSkill
 * looks the skill's typeId up in a table of families, and the function found there builds the
 * slot, fills in owner and skill and hands it to updateSkill. A new family needs an entry in the
 * table, or its skills get no slot.
 */
#include "battle/stage/skill_slots.h"

// The cooldown and count that a slot starts with belong to the family; they are not read from the
// skill's row.
template<class Slot, int coolDown = 0, int count = 0>
static void attach(const EcsSkillMo& skill, const GateBattlingInfo& fighter) {
    Slot slot;
    slot.playerId = fighter.PlayerId();
    slot.skillData = skill;
    slot.skillCD = coolDown;
    slot.skillCount = count;
    updateSkill(slot, fighter);
}

static constexpr struct {
    eSkillType type;
    void (*attach)(const EcsSkillMo&, const GateBattlingInfo&);
} families[] = {
    {eSkillType::JinGuBang, attach<SkillJGBMo, 1>},
    {eSkillType::QingYunJian, attach<SkillQingYunJianMo>},
    {eSkillType::QingZhuan, attach<SkillQingZhuanMo>},
    {eSkillType::ZuanXinDing, attach<SkillZuanXinDingMo>},
    {eSkillType::ShenHuoZhao, attach<SkillShenHuoZhaoMo>},
    {eSkillType::QianKunQuan, attach<SkillQianKunQuanMo>},
    {eSkillType::BaoZhu, attach<SkillBaoZhuMo>},
    {eSkillType::ZhanLongJue, attach<SkillZhanLongJueMo>},
    {eSkillType::YanHuoZhu, attach<SkillYanHuoZhuMo>},
    {eSkillType::FengHuoLun, attach<SkillFengHuoLunMo>},
    {eSkillType::ShanDian, attach<SkillShanDianMo>},
    {eSkillType::MoZhang, attach<SkillMoZhangMo>},
    {eSkillType::HuoJianQiang, attach<SkillHuoJianQiangMo>},
    {eSkillType::BingZhui, attach<SkillBingZhuiMo>},
    {eSkillType::XiGuaZhaDan, attach<SkillXiGuaZhaDanMo>},
    {eSkillType::LiuShaManTian, attach<SkillLiuShaManTianMo>},
    {eSkillType::ShanDianLian, attach<SkillShanDianLianMo>},
    {eSkillType::ShuangDongXinXing, attach<SkillShuangDongXinXingMo>},
    {eSkillType::YaoHuYiHuo, attach<SkillYaoHuYiHuoMo>},
    {eSkillType::NewQingYunJian, attach<SkillNewQingYunJianMo>},
    {eSkillType::Feijian, attach<SkillFeiJianMo>},
    {eSkillType::XinYueFeiWu, attach<SkillXinYueFeiWuMo>},
    {eSkillType::NewJinGuBang, attach<SkillNewJGBMo, 1>},
    {eSkillType::QiangLiChongjibo, attach<SkillZhongJiFengBaoCreate, 0, 1>},
};

void attachSkill(const EcsSkillMo& skill, const GateBattlingInfo& fighter) {
    // The first entry of a family wins, and a typeId without an entry is passed over silently.
    for (const auto& family : families)
        if (int(family.type) == skill.typeId) return family.attach(skill, fighter);
}
