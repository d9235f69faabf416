/*
 * Gives the player tests a fixed clock, a fresh player with one hero, and short makers for config
 * rows and records. A test builds rows with the static helpers, passes them to load, and then puts
 * records into the player's store with own, ownGem and wear. The player is the one that the rules
 * themselves read, so changes to it take effect without being passed on. Lists come back as plain
 * ids or texts to make comparing easy.
 */
#pragma once

#include "config/loaded.h"
#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/rows/treasures.h"
#include "engine/clock.h"
#include "player/records/signed_in.h"
#include "player/rules/predicates.h"

// In seconds, as the records keep their times; the clock is driven in milliseconds.
inline constexpr std::int64_t now = 1'700'000'000;

// A player whose hero has 100 attack and 1000 hit points, and a small game around it.
class PlayerTest : public LoadedConfig {
protected:
    // A reference to the one signed-in player, which outlives a test. SetUp therefore empties it
    // before filling in the hero, or records would leak from one test into the next.
    Player& player = SignedIn::player;

    void SetUp() override {
        LoadedConfig::SetUp();
        Clock::drive(now * 1000);
        player = {};
        player.heros.CurrentHeroId = 101;
        player.heros.Dic[101] = {101, 1, 0};
    }

    static sm_hero hero(int id = 101, int star = 1) {
        sm_hero row;
        row.id = id;
        row.typeID = 1;
        row.starLv = star;
        row.attack = 100;
        row.hp = 1000;
        row.speed = 1;
        return row;
    }
    static sm_equip equip(int typeId, int position, int suit = 0, TextCell predicates = "") {
        sm_equip row;
        row.typeId = typeId;
        row.rarity = 1;
        // The same quality that own gives by default, so predicate lists written as "4,id" apply
        // to a piece made without further arguments.
        row.qual = 4;
        row.position = position;
        row.suitId = suit;
        row.qual_predicateId = predicates;
        return row;
    }
    static sm_predicate predicate(int id, TextCell action, TextCell p1, TextCell p2 = "", TextCell key = "") {
        sm_predicate row;
        row.id = id;
        row.actionType = action;
        row.actionParam1 = p1;
        row.actionParam2 = p2;
        row.uniqueKey = key;
        row.desc = "第" + std::to_string(id) + "条";
        return row;
    }
    static sm_gem gem(int typeId, int position, int qual, TextCell synthesis = "") {
        sm_gem row;
        row.typeId = typeId;
        row.position = position;
        row.qual = qual;
        row.synthesis = synthesis;
        return row;
    }
    static sm_item item(int typeId, EnumItemType type, int quality = 1) {
        sm_item row;
        row.typeId = typeId;
        row.itemType = int(type);
        row.quality = quality;
        row.name = "物品" + std::to_string(typeId);
        return row;
    }
    // The figures derive from the arguments so that tests can tell treasures apart: type 1 with
    // star 2 gets typeId 10701 and 14 attack. Star 2 has no description, which gives one star of a
    // treasure without a text.
    static sm_fabao treasure(int type, int star, int category, TextCell skills = "") {
        sm_fabao row;
        row.typeId = 10700 + type;
        row.type = type;
        row.star = star;
        row.category = category;
        row.attack = 7 * star;
        row.qual = type;
        row.skillIds = skills;
        row.skillDesc = star == 2 ? "" : "星" + std::to_string(star);
        return row;
    }
    static sm_equip_levelup values(int qual, int position, int attack, int hp) {
        // The last two values are a tenth of the first, in whole numbers: 50 attack gives 5.
        return {{}, 0, 1, qual, position, 20, attack, hp, attack / 10, hp / 10};
    }
    static sm_equip_compose rule(int qual, TextCell condition) { return {{}, qual, qual, condition}; }

    // An uid that is owned already is written over, not added again. The reference leads into the
    // store, so later changes through it reach the player.
    Ins_Equip& own(int uid, int typeId, int qual = 4, int level = 1) {
        Ins_Equip& piece = player.store.equip[uid];
        piece.uid = std::to_string(uid);
        piece.typeId = typeId;
        piece.qual = qual;
        piece.level = level;
        return piece;
    }
    // The piece must be owned first, because its record is looked up to learn the position.
    // Whatever was worn there is replaced but stays in the store.
    void wear(int uid) { player.store.equipLocation[E_EquipPositionNew(player.store.equip.find(uid)->posId())] = uid; }
    Ins_Gem& ownGem(int uid, int typeId, int predicateId) {
        Ins_Gem& gem = player.store.gemStore[uid];
        gem.uid = std::to_string(uid);
        gem.typeId = typeId;
        gem.predicateId = predicateId;
        return gem;
    }

    static std::vector<int> uids(const std::vector<Ins_Equip>& pieces) {
        std::vector<int> numbers;
        for (const Ins_Equip& piece : pieces) numbers.push_back(piece.uidNumber());
        return numbers;
    }
    static std::vector<int> ids(const Predicates& predicates) {
        std::vector<int> numbers;
        for (const sm_predicate* predicate : predicates) numbers.push_back(predicate->id);
        return numbers;
    }
};

// Joins with semicolons and keeps the order, as in "1,100;1,50"; an empty list gives an empty
// text.
inline std::string shown(const std::vector<ItemVo>& items) {
    std::string text;
    for (const ItemVo& item : items) text += (text.empty() ? "" : ";") + item.ToString();
    return text;
}
