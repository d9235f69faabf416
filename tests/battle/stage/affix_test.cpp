/*
 * Checks what a treasure's affixes do by playing a short fight for each case. enterWith() starts a
 * fight with affix 1 on the worn treasure and lays a prepared state over the hero; the tests then
 * rebuild his values or fire events. changed() turns the result into text that names just the
 * values that differ from the plain ones, so a case fails when its affix does nothing and also
 * when it touches something else. Skill values are read from the shared skill table.
 */
#include "battle/skills/slots.h"
#include "battle/stage/stage_fixture.h"
#include "battle/world/battle_world.h"
#include "battle/world/hero/hero.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "engine/world/world.h"

#include <sstream>

// What the affixes of a treasure make of the hero's skills, of its own values, and of what befalls it.

namespace {

struct State {
    float hp = 1000;
    int times = 0; // that the affix has taken effect
    int level = 1;
    std::size_t passives = 0, superSkills = 0;
};

struct Value {
    const char* name;
    double now, plain;
};

// Only the values that are not the plain ones: "damage 150".
std::string changed(std::initializer_list<Value> values) {
    // The stream prints six significant digits, so a float such as 1.3f, about 1.29999995 as a
    // double, still reads 1.3. An empty stream stands at position 0, which keeps the comma away
    // from the first entry.
    std::ostringstream text;
    for (const auto& [name, now, plain] : values)
        if (now != plain) text << (text.tellp() ? ", " : "") << name << " " << now;
    return text.str();
}

class AffixTest : public StageTest {
protected:
    static constexpr int passiveId = 7001001, superId = 6009006, extraId = 6012101;

    // One row: an affix with its parameters, the state it meets, and the text that changed()
    // should give; an empty outcome means that nothing moved.
    struct Case {
        const char *action, *p1, *p2, *p3;
        State state;
        const char* outcome;
    };

    template<class... Rows> void enterWith(const sm_predicate& affix, const State& state, Rows... more) {
        sm_skills cone = skillRow(coneId, 1), extra = skillRow(extraId, 1), super = skillRow(superId, 1, 6);
        cone.buffEffectTabel = extra.buffEffectTabel = "1,2,3,4,5,6,7,8";
        cone.extraSkillId = std::to_string(extraId);
        extra.atkRate = 2;
        super.supperLv = 6;
        enter(affix, wornTreasure("1"), cone, extra, super, skillRow(passiveId, 2), more...);
        // Written after enter(), so that these values replace the ones the hero began the fight
        // with.
        fighter().hp = state.hp;
        fighter().CurrLevel = state.level;
        // One id repeated is enough, since the affixes that look at these lists count entries:
        // passives 3 gives three copies.
        fighter().skill_beidong.assign(state.passives, passiveId);
        fighter().skill_zhudong.assign(state.superSkills, superId);
        // Stands for earlier events: with times 9 an affix counts as having acted nine times,
        // without a single kill.
        for (PredicateIns& instance : fighter().PredicateInss) instance.effectedTimes = state.times;
    }
    // look runs while the fight is on, and leave() ends it before the next case begins. EXPECT_EQ
    // goes on after a mismatch, so leave() is reached then too.
    template<class Look> void check(std::initializer_list<Case> cases, Look look) {
        for (const Case& c : cases) {
            enterWith(predicateRow(1, c.action, c.p1, c.p2, c.p3), c.state);
            EXPECT_EQ(look(), c.outcome) << c.action << " " << c.p1 << " " << c.p2 << " " << c.p3;
            leave();
        }
    }
    // The skill has to be in the table already, because the result of find() is dereferenced as it
    // is.
    static const EcsSkillMo& pushed(int id = coneId) { return *SharedStaticTool::skillInfo.find(id); }
};

}

TEST_F(AffixTest, EachChangesItsValueOfASkillAndNoOther) {
    // Effects that grow with a count stop at a limit. mulDamageByLevel takes whole steps: level 5
    // in steps of 2 gives 2 times 0.1 and damage 120, while level 9 gives 0.4, held at 0.25. A
    // step of 0 changes nothing. Thresholds are strict: of 1000 hit points, 501 is more than half
    // and 499 less, but 500 is neither. addSkillEffect pairs names with values in order; unknown
    // names use up no value, so 0.5 reaches the fifth name, and a name left without a value is
    // passed over.
    const std::initializer_list<Case> cases = {
        {"mulDamage", "0.5", "", "", {}, "damage 150"},
        // These three count for the hero, and for the skill once more.
        {"mulCoolTime", "-0.2", "", "", {}, "cool-down 0.64"},
        {"mulBulletSpeed", "0.5", "", "", {}, "speed 2.25"},
        {"mulBullet_SustainTime", "1", "", "", {}, "life 4"},
        {"mulDamageByLevel", "2", "0.1", "0.25", {.level = 5}, "damage 120"},
        {"mulDamageByLevel", "2", "0.1", "0.25", {.level = 9}, "damage 125"},
        {"mulDamageByLevel", "0", "0.1", "0.25", {.level = 9}, ""},
        {"addDamageOnKillNumber", "10", "0.1", "0.3", {.times = 2}, "damage 120"},
        {"addDamageOnKillNumber", "10", "0.1", "0.3", {.times = 9}, "damage 130"},
        {"addSkillCooldownOnKillNumber", "10", "-0.1", "-0.3", {.times = 2}, "cool-down 0.8"},
        {"addSkillCooldownOnKillNumber", "10", "-0.1", "-0.3", {.times = 9}, "cool-down 0.7"},
        {"mulDamageOnKillBossOrSepcial", "0.2", "0.5", "", {.times = 2}, "damage 140"},
        {"mulDamageOnKillBossOrSepcial", "0.2", "0.5", "", {.times = 3}, "damage 150"},
        {"extraBulletNum", "6009,6012", "50", "1,3", {.times = 2}, "bullets 3"},
        {"extraBulletNum", "6009", "50", "1,3", {.times = 2}, ""},
        {"mulAtkWhenHpGreatThanX", "0.5", "0.3", "", {.hp = 501}, "damage 130"},
        {"mulAtkWhenHpGreatThanX", "0.5", "0.3", "", {.hp = 500}, ""},
        {"mulAtkWhenHpLittleThanX", "0.5", "0.3", "", {.hp = 499}, "damage 130"},
        {"mulAtkWhenHpLittleThanX", "0.5", "0.3", "", {.hp = 500}, ""},
        {"mulAtkRangeWhenHpLittleThanX", "0.5", "0.3", "", {.hp = 100}, "size 1.3"},
        {"mulCoolDownWhenHpLittleThanX", "0.5", "-0.3", "", {.hp = 100}, "cool-down 0.7"},
        {"mulBulletSustainWhenHpLittleThanX", "0.5", "0.3", "", {.hp = 100}, "life 1.3"},
        {"extraAtkByLvl", "0", "5", "4", {.level = 3}, "damage 110"},
        {"extraAtkByLvl", "0", "5", "4", {.level = 30}, "damage 120"},
        {"addSkillEffect", "6012", "Damage,DamageTimes,Repulse_Distance", "7,2,3", {}, "damage 107, hits 2, push 3"},
        {"addSkillEffect", "6012", "Nonsense,12,-1,200000000,Bullet_EjectInterval", "0.5", {}, "interval 0.5"},
        {"mulDamageOnKillBossOrSepcial", "many", "0.5", "", {.times = 3}, ""},
        {"addSkillEffect", "6012", "Damage,BulletSize", "7", {}, "damage 107"},
        {"mulSkillEffect", "0", "BulletSpeed,Bullet_num", "0.5,3", {}, "speed 1.5, bullets 3"},
        {"mulSkillEffect", "6009", "Damage", "0.5", {}, ""},
        {"mulCoolDownWhenPassiveSkillNumberOverX", "2", "-0.1", "", {.passives = 3}, "cool-down 0.9"},
        {"mulCoolDownWhenPassiveSkillNumberOverX", "2", "-0.1", "", {.passives = 2}, ""},
        {"addSkillBuff", "6012", "102:30", "", {}, "buff 102, its chance 30"},
        {"addSkillBuff", "6009", "102:30", "", {}, ""},
    };
    check(cases, [] {
        // The cone becomes the one entry of this list; the update then computes it with the affix
        // and writes it to the table that pushed() reads.
        fighter().skill_zhudong = {coneId};
        fighter().UpdateEcsPlayerSkills();
        const EcsSkillMo& skill = pushed();
        // The extra skill has atkRate 2 and follows the changed damage, not the plain 100: where
        // the cone reaches 107, it must reach 214.
        EXPECT_EQ(pushed(extraId).damage, 2 * skill.damage) << "its extra skill goes along";
        return changed({{"damage", double(skill.damage), 100}, {"cool-down", skill.coolTime, 1},
            {"speed", skill.bullet_speed, 1}, {"life", skill.bullet_sustainTime, 1}, {"size", skill.bullet_size, 1},
            {"bullets", double(skill.bullet_num), 1}, {"hits", double(skill.bullet_damageTimes), 0},
            {"push", skill.repulse_distance, 0}, {"interval", skill.bullet_ejectInterval, 0},
            {"buff", double(skill.buffId[0]), 0}, {"its chance", double(skill.buffPercent[0]), 0}});
    });
}

// Speed starts at 1 and is multiplied, so a bonus of 0.2 reads 1.2; the other values start at 0
// and show the bonus itself. The affix that offers speed or heavy gives one of the two: speed
// below half the hit points, heavy from exactly 500 up.
TEST_F(AffixTest, EachChangesItsValueOfTheHeroAndNoOther) {
    const std::initializer_list<Case> cases = {
        {"extraInvincibleOnDeath", "3", "", "", {}, "last stand 3"},
        {"setPlayerSheildProtectTime", "1.5", "", "", {}, "shelter 1.5"},
        {"mulBighitValueOnKillNumber", "10", "0.1", "0.3", {.times = 2}, "heavy 0.2"},
        {"mulBighitValueOnKillNumber", "10", "0.1", "0.3", {.times = 9}, "heavy 0.3"},
        {"mulSpeedAfterEatMeat", "0.1", "0.3", "", {.times = 2}, "speed 1.2"},
        {"mulSpeedAfterEatMeat", "0.1", "0.3", "", {.times = 9}, "speed 1.3"},
        {"mulSpeedWhenHpGreatThanX", "0.5", "0.2", "", {.hp = 501}, "speed 1.2"},
        {"mulSpeedWhenHpGreatThanX", "0.5", "0.2", "", {.hp = 500}, ""},
        {"mulSpeedOrBigHitDependOnResidualHpPercentage", "0.5", "0.2", "0.4", {.hp = 499}, "speed 1.2"},
        {"mulSpeedOrBigHitDependOnResidualHpPercentage", "0.5", "0.2", "0.4", {.hp = 500}, "heavy 0.4"},
        // These two count among the hero's own values, and in the stage once more.
        {"mulSpecialAndBossDamage", "0.25", "", "", {}, "on bosses 0.5"},
        {"mulDamageOnMonster", "0.25", "", "", {}, "on monsters 0.5"},
        {"mulBigHitRateWhenSuperSkillNumberOverX", "1", "0.4", "", {.superSkills = 2}, "heavy 0.4"},
        {"mulBigHitRateWhenSuperSkillNumberOverX", "1", "0.4", "", {.superSkills = 1}, ""},
    };
    check(cases, [] {
        const EcsPlayerProps hero = fighter().EcsPlayer();
        return changed({{"speed", hero.speed, 1}, {"heavy", hero.bigHitVal, 0}, {"on bosses", hero.mulDamageOnBoss, 0},
            {"on monsters", hero.mulDamageOnMonster, 0}, {"last stand", double(hero.extraInvincibleOnDeath), 0},
            {"shelter", hero.sheildProtectTime, 0}});
    });
}

TEST_F(AffixTest, EachAnswersToItsEvent) {
    constexpr int smallId = 1001, bossId = 2001;
    using Event = std::function<void()>;
    const auto hp = [](float change) -> Event { return [=] { manager().AddHp(change); }; };
    // A report carries a count, so 25 dead in one call are one event: addHeroBuffOnKillNumber with
    // a step of 10 adds one layer, attack 110, not two.
    const auto kill = [](int id, int count) -> Event {
        return [=] { manager().KillMonster(id, count, 6012, id == bossId); };
    };
    const Event eat = [] { manager().AddItem(int(eDroppedItemType::ChickenLeg), 1); };
    const Event learn = [] { manager().SelectOneSkill(passiveId); };
    // Ten points match the level rows below, 10 and 20, so one call lifts the hero by exactly one
    // level.
    const Event rise = [] {
        manager().AddExp(10);
        pass(0.35); // until the heal arrives
    };
    // A leg heals a fifth of 1000, so 400 becomes 600, or 620 with mulEatFood.
    // mulRecoverHpAfterEatMeat helps the heals that follow: the first leg gives 600, the second
    // 220 more, and the heal of 100, its bonus held at 0.15, ends at 935. Near death, a loss of
    // 450 leaves -50, half of 1000 lifts that to 450, and the next 300 leave 150, as the rescue
    // comes once.
    const struct {
        const char *action, *p1, *p2;
        std::vector<Event> events;
        const char* outcome; // of a hero with 400 of 1000 hit points
    } cases[] = {
        {"none", "", "", {eat}, "hp 600"},
        {"mulEatFood", "0.1", "", {eat}, "hp 620"},
        {"mulRecoverHpAfterEatMeat", "0.1", "0.15", {eat, hp(100)}, "hp 710"},
        {"mulRecoverHpAfterEatMeat", "0.1", "0.15", {eat, eat, hp(100)}, "hp 935"},
        {"releaseSkillAfterEatMeat", "6012001", "", {eat}, "hp 600, cones 1"},
        {"extraRecoverHpOnNearDeath", "0.3", "0.5", {hp(-100)}, "hp 300"},
        {"extraRecoverHpOnNearDeath", "0.3", "0.5", {hp(-450), hp(-300)}, "hp 150"},
        {"releaseSkillAfterHurt", "6012001", "", {hp(10)}, "hp 410"},
        {"releaseSkillAfterHurt", "6012001", "", {hp(-10)}, "hp 390, cones 1"},
        {"releaseSkillAfterRecoverHP", "6012001", "", {hp(-10)}, "hp 390"},
        {"releaseSkillAfterRecoverHP", "6012001", "", {hp(10)}, "hp 410, cones 1"},
        {"addBuffAfterHurt", "5", "", {hp(-10), hp(10), hp(-10)}, "hp 390, attack 120"},
        {"addSheildOnKillNumber", "10", "2", {kill(smallId, 9)}, ""},
        {"addSheildOnKillNumber", "10", "2", {kill(smallId, 9), kill(smallId, 1)}, "shields 2"},
        {"addSheildOnKillNumber", "0", "2", {kill(smallId, 9)}, ""},
        {"addHeroBuffOnKillNumber", "10", "5", {kill(smallId, 25)}, "attack 110"},
        {"addHeroBuffOnKillBossOrSpecial", "5", "", {kill(smallId, 3)}, ""},
        {"addHeroBuffOnKillBossOrSpecial", "5", "", {kill(bossId, 3)}, "attack 110"},
        {"recoverHpOnPassiveSkillUp", "0.05", "", {learn}, "hp 450"},
        {"recoverHPOnLevelUP", "0.05", "", {rise}, "hp 450"},
        {"recoverHPOnLevelUP", "0.05", "", {rise, rise}, "hp 500"},
        {"addBuffAfterHurt", "6", "", {hp(-10)}, "hp 390, safe 1"},
    };
    sm_battleItem leg;
    leg.typeId = int(eDroppedItemType::ChickenLeg);
    leg.extends = 20;
    sm_monster small = bossRow(smallId, 1);
    small.monsterType = MonsterKind::Normal;
    sm_buff safety = buffRow(6, "addTime", 9);
    safety.actionType = "invincible";
    for (const auto& c : cases) {
        enterWith(predicateRow(1, c.action, c.p1, c.p2), {.hp = 400}, leg, small, bossRow(bossId, 1),
            predicateRow(2, "mulAtk", "0.1"), buffRow(5, "addtive_Max0", 9, 2), safety, levelRow(1, 10),
            levelRow(2, 20), levelRow(3, 99));
        for (const Event& event : c.events) event();
        pass(0.1);
        EXPECT_EQ(
            changed({{"hp", fighter().hp, 400}, {"cones", double(battleWorld().count<SkillBingZhuiMo>()), 0},
                {"attack", double(playerAttribute.damage), 100}, {"shields", double(playerAttribute.shieldLayers), 0},
                {"safe", double(playerAttribute.isInvincible), 0}}),
            c.outcome)
            << c.action;
        leave();
    }
}

// The threshold is 0.4 of 1000. Falling to 500 doesn't cross it, falling to 100 does and gives
// 125, and healing to 1000 crosses it back to 100.
TEST_F(AffixTest, OneThatWaitsForWoundsActsWhileTheyLast) {
    enterWith(predicateRow(1, "mulAtkWhenHpLittleThanX", "0.4", "0.25"), {});
    manager().SelectOneSkill(coneId);
    // A mark that the calculation would not give: while it stands, the skill has not been pushed
    // again.
    SharedStaticTool::skillInfo[coneId].damage = 1;
    manager().AddHp(-500);
    EXPECT_EQ(pushed().damage, 1) << "no skill begins anew for a blow that changes nothing";
    manager().AddHp(-400);
    EXPECT_EQ(pushed().damage, 125);
    manager().AddHp(900);
    EXPECT_EQ(pushed().damage, 100);
}
