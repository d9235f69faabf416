/*
 * Derives a player's fighting figures from the current hero. Buffs from several sources are added
 * into one ECSAttrBuffInfo, which the hero's formulas then take. BattleHero fills a record with
 * the separate figures, while FightPower boils them down to one rounded number. Both begin with
 * CurHero, and without a current hero they give a default record or 0.
 */
#include "player/records/battle_hero_base.h"
#include "player/records/player.h"
#include "player/rules/vo_hero.h"

#include "config/rows/heroes.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "core/numbers.h"
#include "core/texts/text_form.h"

using PredicateAndBuffExtensions::Buffs;

const sm_hero* Battle_HeroBase::Mo() const { return GameConfigData::GetheroMo(HeroId); }

std::optional<Vo_Hero> Player::CurHero() const {
    const Ins_Hero* hero = heros.CurHero();
    // The view is built anew at each call and is given this player's address, so it must not
    // outlive the player.
    return hero ? std::optional(Vo_Hero(*hero, this)) : std::nullopt;
}

int Player::Atk() const {
    const auto hero = CurHero();
    return hero ? hero->atk() : 0;
}

int Player::Hp() const {
    const auto hero = CurHero();
    return hero ? hero->hp() : 0;
}

ECSAttrBuffInfo Player::BaseBuff() const {
    const auto hero = CurHero();
    // Without a hero only the first part is empty; the other three sources are still added.
    return (hero ? hero->SelfBuff() : ECSAttrBuffInfo()) + Buffs(EnvovleLeft()) + Buffs(EnvovleRight()) +
        Buffs(EquipInlayPredicates());
}

Battle_HeroBase Player::BattleHero() const {
    Battle_HeroBase base;
    const auto hero = CurHero();
    if (!hero) return base;
    // The sum is made once and handed to the formulas that take buffs, so those figures agree with
    // the BaseBuff stored beside them.
    const ECSAttrBuffInfo b = hero->BaseBuff();
    base.HeroId = hero->Id;
    base.hp = hero->hp(b);
    base.atk = hero->atk(b);
    base.speed = hero->speed(b);
    base.collectRadius = hero->collectRadius(b);
    base.dec_damage = hero->dec_damage(b);
    base.hevHit_multy = hero->hevHit_multy(b);
    base.hevHit_rate = hero->hevHit_rate(b);
    base.sentHit_rate = hero->sentHit_rate(b);
    base.instantKillMonsterRate = hero->instantKillMonsterRate();
    base.BaseBuff = b;
    base.PredicateInss_Equip = PredicateAndBuffExtensions::Inss(EquipInlayPredicates());
    base.PredicateInss_EnvovleR = PredicateAndBuffExtensions::Inss(EnvovleRight());
    return base;
}

// The one number that tells how strong a player is. Treasures count for the hero's own strength, but not for the two
// terms of healing and protection.
int Player::FightPower() const {
    const auto hero = CurHero();
    const sm_hero* row = hero ? hero->Mo() : nullptr;
    if (!row) return 0;
    const float mulAtk = GameConfigData::Ins().globalsettings().fightPower_MulAtk;
    const float mulHp = GameConfigData::Ins().globalsettings().fightPower_MulHp;
    const float hitWeight = GameConfigData::Ins().glc2().fightPower_bitHitParas;

    // Kept apart because both totals below need it: one with treasures, one without.
    const ECSAttrBuffInfo evolved = hero->SelfBuff() + Buffs(EnvovleLeft()) + Buffs(EnvovleRight());
    const ECSAttrBuffInfo worn = Buffs(EquipInlayPredicates());
    const ECSAttrBuffInfo all = evolved + Buffs(EquipedFabaoPredicates()) + worn;
    const ECSAttrBuffInfo base = evolved + worn;

    const int atk = hero->atk(all), hp = hero->hp(all);
    // The added 1 keeps the product from vanishing when one bonus is 0: a rate of 0.2 and a value
    // of 0.5 give 1.2 * 1.5 = 1.8.
    const float hitRate = hero->hevHit_rate(all) + 1, hitValue = hero->hevHit_multy(all) + 1;
    const float hit = mulAtk * (hitRate * hitValue);
    const float food = mulHp * (base.addEatFood * (base.mulEatFood + 1));
    const float protection = mulHp * (base.addDecDamage * (base.mulDecDamage + 1));
    // With attack 100 at weight 2, health 500 at weight 0.5, a hit product of 1.8 and a hitWeight
    // of 10, the first three terms are 200, 250 and 36. Without healing or protection the sum is
    // 486.
    const float sum = mulAtk * float(atk) + mulHp * float(hp) + hitWeight * hit + food + protection;

    double pieces = 0;
    for (const Ins_Equip* piece : store.worn()) pieces += piece->mulFightPower();
    // The shares are added, not multiplied: pieces worth 0.3 in all and a hero worth 0.2 give 1.5,
    // which turns a sum of 486 into 729.
    const float factor = float(pieces) + 1 + row->mulFightPower;

    using LogHelper::Log;
    Log("基础攻击力:" + std::to_string(atk) + " * 攻击力系数: " + textForm(mulAtk) + " ");
    Log("基础生命值:" + std::to_string(hp) + " *  生命值系数: " + textForm(mulHp) + " ");
    Log("(1+暴击率): " + textForm(hitRate) + " * (1+暴击伤害): " + textForm(hitValue) + " *攻击力系数 " +
        textForm(mulAtk));
    Log("肉食恢复加成:" + textForm(base.addEatFood) + " * (1+肉食恢复效果): " + textForm(base.mulEatFood + 1) +
        " * 生命值系数" + textForm(mulHp));
    Log("伤害减免值:" + textForm(base.addDecDamage) + " * (1+伤害减免效果)" + textForm(base.mulDecDamage + 1) +
        " * 生命值系数" + textForm(mulHp));
    Log("1+装备系数" + textForm(float(pieces)) + " +角色系数 " + textForm(row->mulFightPower));
    // Rounded only once, at the end, so the terms lose no fractions on the way.
    return MathHelper::Round_i4(sum * factor);
}
