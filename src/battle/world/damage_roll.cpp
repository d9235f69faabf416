// The roll for a bullet's damage: an instant kill, a holy hit, a heavy hit, or a plain one.

#include "battle/world/helper.h"

// Skills that never roll: the nail and the divine fire.
static bool neverRolls(int typeId) {
    return typeId == int(eSkillType::ZuanXinDing) || typeId == int(eSkillType::ShenHuoZhao);
}

int GeneralHelper::cappedDamage(double damage) { return damage >= 2147483647 ? 2147483647 : truncated(damage); }

sEcsSkillDamageInfo GeneralHelper::GetDamageInfo(
    const EcsSkillMo& skill, const sPlayerAttribute& attributes, Random& random) {
    using enum eDamageType;
    const int d = skill.damage;
    if (neverRolls(skill.typeId)) return {Common, Common, d, d};
    // The instant kill spares bosses.
    if (attributes.instantKillMonsterRate > 0 && truncated(attributes.instantKillMonsterRate) > int(random.below(100)))
        return {Seckill, Common, 999999999, d};
    if (attributes.santHitRate > 0 && truncated(attributes.santHitRate * 100) > int(random.below(100))) {
        const int holy = cappedDamage(10.0 * d);
        return {HolyAttack, HolyAttack, holy, holy};
    }
    if (attributes.bigHitRate > 0 && truncated(attributes.bigHitRate * 100) >= int(random.below(101))) {
        const int heavy = cappedDamage(attributes.bigHitVal * float(d));
        return {Thump, Thump, heavy, heavy};
    }
    return {Common, Common, d, d};
}
