#include "game.h"

#include "config/enums.h"
#include "core/texts/enum_names.h"
#include "core/texts/str_parser.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <sstream>

namespace Tables {

// What the cells of a table's columns hold. Columns that stand nowhere here take whatever their type takes.
struct Columns {
    const char *tables, *names;
    Form form;
};

static const std::vector<Columns>& columnForms() {
    static const Form item = rowOf("item"), predicate = rowOf("predicate"), buff = rowOf("buff"),
                      skill = rowOf("skills"), family = rowOf("skills", "typeId"), monster = rowOf("monster"),
                      gate = rowOf("gate"), heroType = rowOf("hero", "typeID"), treasure = rowOf("fabao", "typeId");
    static const Form flag = between(0, 1), position = between(1, 6), equipQuality = between(1, 16),
                      gemQuality = between(1, 7), rarity = between(1, 2);
    // No window sets or washes gems, and none leads to the pets.
    static const Form useful("item", [](std::string_view text, const Game& game) -> std::string {
        if (const Wrong wrong = item.check(text, game)) return wrong.reason;
        static const std::set<std::string> idle = {"6", "102", "104", "105", "201", "301"};
        const std::size_t kind = game.sheet("item").column("itemType");
        for (const SheetRow* line : game.linesUnder("item", text))
            if (idle.contains(line->cells[kind].text)) return "is no reward, as players can't use it";
        return "";
    });
    static const Form stack = parts(',', {item, count}), prize = parts(',', {useful, count}),
                      rewards = many(';', prize);
    static const Form predicates = many(',', predicate), numbers = many(',', whole);
    static const Form buffChances = many(',', parts(':', {buff, percent}));
    static const Form names = many(';', parts(':', {whole, text}));
    static const Form bulletHits = many(',', memberOf(membersOf(EF_BulletHitType())));
    // What lies on the field: a thing to pick up, a box, or a piece of equipment in its bag.
    static const Form find("find", [](std::string_view text, const Game& game) {
        for (const char* table : {"battleItem", "battleBox", "equip"})
            if (game.has(table, {}, text)) return "";
        return "is neither a battleItem, a battleBox nor a piece of equipment";
    });
    static const Form map("map", [](std::string_view text, const Game&) {
        return text.find('x') == std::string_view::npos ? "is no map; their names end in their size, as _200x200" : "";
    });
    static const Form background("background", [](std::string_view text, const Game& game) {
        const std::string file = "windows/" + std::string(text) + ".window";
        return std::filesystem::exists(game.assets + "/" + file) ? "" : "there is no background " + file;
    });
    static const Form speech("name:words", [](std::string_view text, const Game&) {
        return text.find(':') == std::string_view::npos ? "names no speaker; write name:words" : "";
    });
    static const Form counted("number", [](std::string_view text, const Game&) {
        const bool hasName = enumText(Counted(StrParser::number<int>(text))) != text;
        return hasName ? "" : "nothing counts this, so the task would never end";
    });
    static const Form giftCode("code", [](std::string_view text, const Game&) {
        const bool isSmall = std::ranges::any_of(text, [](unsigned char sign) { return std::islower(sign); });
        return isSmall ? "write it in capitals; players may type it as they like" : "";
    });
    static const Form attachedTo = oneOf({"hero", "monster", "skill", "equip", "gate", "gem"});

    static const std::vector<Columns> forms = {
        // Battle
        {"globalsettings", "equipQualUnlockSkillId", many(';', many(',', equipQuality))},
        {"globalsettings", "equipQualAdd", many(';', parts(',', {equipQuality, count}))},
        {"globalsettings", "ClosedMapSmallBoxFreq OpenMapSmallBoxFreq", parts(',', {count, count})},
        {"globalsettings", "GemQualName equipQualName", names},
        {"globalsettings", "XILianGemlNeedXILianStone", many(';', parts(':', {gemQuality, stack}))},
        {"globalsettings", "BuyTili_DailyMaxNum GuanggaoGetTili GuanggaoGetTili_DailyMaxNum", count},
        {"globalsettings", "BuyTiliCost", parts(',', {count, count})},
        {"globalsettings", "tower_refreshCost", parts(':', {between(1, 2), count})},
        {"globalsettings", "FirstGateId TowerGateId", gate},
        {"globalsettings", "Relive_cost Rename_Cost", numbers},
        {"globalsettings", "CreateUserGame_defaultHeroId", rowOf("hero")},
        {"globalsettings", "FirstMainTaskId", rowOf("activeTask")},
        {"globalsettings", "Skill_LockBtn_BuyCount_Cost", many(',', parts(':', {count, count}))},
        {"globalsettings", "activity_lottery_tree_one_cost activity_lottery_tree_ten_cost", stack},
        {"globalsettings", "equipQual_NotDownGrading", many(',', equipQuality)},
        {"glc2", "FlipCardLottery_CardRewards", rewards},
        {"glc2", "guide_skillids", many(',', skill)},
        {"glc2", "Pet_BreedLocationUnlockInfo", many(';', parts(',', {count, whole}))},
        {"skills", "next", maybe(skill)},
        {"skills", "icon", drawing},
        {"skills", "skillType", between(1, 3)},
        {"skills", "composeSkill", maybe(many(',', family))},
        {"skills", "bullet_hitType", maybe(bulletHits)},
        {"skills", "buffId", maybe(buffChances)},
        {"skills", "predicates", maybe(predicates)},
        {"skills", "buffEffectTabel", maybe(many(',', between(1, 8)))},
        {"skills", "buffEffectLimits", maybe(many(',', fraction))},
        {"skills", "extraSkillId", maybe(many(',', skill))},
        {"skills", "extraHeroId", maybe(heroType)},
        {"skills", "emit_number", maybe(numbers)},
        {"skills", "unlock_acc_id_new", maybe(parts(':', {between(0, 5), whole}))},
        {"buff", "attachTarget", many(',', memberOf(membersOf(E_BuffTagetType())))},
        {"buff", "actionType", memberOf(membersOf(E_BuffEffectType()))},
        {"buff", "displayType", memberOf(membersOf(E_BuffDisplayType()))},
        {"buff", "overlapType", memberOf(membersOf(E_BuffOverlapType()))},
        {"predicate", "attachTarget", many(',', attachedTo)},
        {"predicate", "actionType", memberOf(membersOf(E_PredicateActionType()))},
        {"predicate", "positions", maybe(many(',', position))},
        {"predicate", "icon", maybe(drawing)},
        {"battleItem battleBox", "icon", drawing},
        {"hero", "heroDebris_need", maybe(stack)},
        {"hero", "rarity", oneOf({"S", "A", "B", "C"})},
        {"hero", "skillId specific_skillId", maybe(skill)},
        {"hero", "img imgBig", drawing},
        {"hero", "headImg", portrait},
        {"hero", "special_predicate", maybe(predicates)},
        {"hero", "roleCard", maybe(item)},
        {"heroattr", "icon", maybe(drawing)},
        {"evolve", "predicateId", predicate},
        {"evolve", "specificPredicateId", maybe(predicate)},
        {"evolve", "specificEvolveCost", maybe(stack)},
        {"evolve", "icon specificIcon", maybe(drawing)},
        {"gate", "mapRes", map},
        {"gate", "mapDecorations", maybe(many(';', parts(',', {whole, whole})))},
        {"gate", "gateEvents", maybe(many('|', parts(':', {whole, many(',', fraction)})))},
        {"gate", "chapterId", maybe(rowOf("gate_chapter"))},
        {"gate", "challengeUnlockId unlockGateId", maybe(gate)},
        {"gate", "reward_win reward_fail first_reward1 first_reward2 first_reward3 tz_reward1 tz_reward2 tz_reward3",
            maybe(rewards)},
        {"gate", "first_ts1 first_ts2", maybe(whole)},
        {"gate", "tz_predicates1 tz_predicates2 tz_predicates3", maybe(predicates)},
        {"gate gate_chapter", "icon", drawing},
        {"gate_chapter", "unlockGateId", maybe(gate)},
        {"gate_sbox", "gateId", gate},
        {"gate_sbox", "sboxId", many(',', parts(':', {count, count}))},
        {"waves", "monsterIds", many(',', parts(':', {monster, percent}))},
        {"waves", "events", maybe(many(',', rowOf("wave_event")))},
        {"waves", "bossId bossId2", maybe(monster)},
        {"waves", "condition", maybe(parts(':', {memberOf(membersOf(E_WaveConditionType())), many(',', whole)}))},
        {"waves", "rewards", maybe(rewards)},
        {"waves", "plots", maybe(parts(',', {whole, whole, whole}))},
        {"waves", "droplist", maybe(many(',', parts(':', {find, percent})))},
        {"wave_event", "eventType", memberOf(membersOf(En_EventType()))},
        {"wave_event", "monsterIds", many(',', monster)},
        {"monster", "monsterType", between(1, 6)},
        {"monster", "displayEffect", maybe(memberOf(membersOf(E_MonsterDisplayEffect())))},
        {"monster", "droplist", maybe(many(',', parts(':', {many('_', find), percent})))},
        {"monster", "skill", maybe(many(',', rowOf("monster_Skill")))},
        {"monster", "imgBig", maybe(drawing)},
        {"monster_Skill", "skillType", oneOf({"1", "2", "3", "5", "6", "7", "8"})},
        {"monster_Skill", "bullet_hitType", maybe(bulletHits)},
        {"monster_Skill", "buffId", maybe(buff)},
        {"monster_Skill", "subSkill", maybe(rowOf("monster_Skill"))},
        {"plot plots", "gateId", gate},
        {"plot plots", "leftright", between(0, 8)},
        {"plot plots", "icon speakerRes", maybe(drawing)},
        {"plot plots", "dialogue", speech},
        {"plot", "backgroundRes", maybe(background)},

        // Treasures, equipment, gems and pets
        {"fabao", "typeId", item},
        {"fabao", "star", between(1, 6)},
        {"fabao", "skillIds", predicates},
        {"fabao", "upgrade_cost convert_golds", maybe(stack)},
        {"fabao", "category", between(0, 2)},
        {"fabao", "element", between(0, 6)},
        {"fabao", "icon image", drawing},
        {"pet_skills", "icon", drawing},
        {"pet_skills", "bullet_hitType", maybe(bulletHits)},
        {"pet_skills", "buffId", maybe(buffChances)},
        {"pet_skills", "emit_number", maybe(numbers)},
        {"equip", "typeId", item},
        {"equip", "qual", between(1, 4)},
        {"equip", "icon", drawing},
        {"equip", "qual_predicateId", maybe(many(';', parts(',', {equipQuality, predicate})))},
        {"equip", "suitId", maybe(rowOf("equip_suit"))},
        {"equip equip_levelup equip_power", "rarity", rarity},
        {"equip equip_power gem", "position", position},
        {"equip_levelup", "posId", position},
        {"equip_levelup equip_power equip_compose gem_slotposition", "qual", equipQuality},
        {"equip_compose", "compose_condition", parts(',', {between(1, 2), equipQuality, count})},
        {"equip_position", "costTuzhiId", item},
        {"equip_position equip_suit", "icon", drawing},
        {"equip_suit", "effect", predicate},
        {"gem", "typeId", item},
        {"gem", "qual", gemQuality},
        {"gem", "synthesis", maybe(parts('_', {position, gemQuality, count}))},
        {"gem", "predicateId", predicate},
        {"gem_slotposition", "cost", maybe(stack)},
        {"pet_egg", "typeId perItemId", item},
        {"pet_egg", "fastBreed_cost", count},
        {"pet_egg", "reward", many(';', stack)},
        {"pet_egg", "per", many(';', parts(',', {count, count, count, count}))},
        {"pet_area_level", "reward_fixed reward_extra", maybe(rewards)},
        {"pet_egg pet_area_level", "icon", drawing},

        // Items, levels and texts of the frame
        {"item", "itemType",
            oneOf({"1", "2", "3", "4", "5", "6", "100", "101", "102", "103", "104", "105", "107", "201", "301", "401",
                "501", "502", "601", "602", "701", "801", "802", "803", "804", "901", "902"})},
        {"item", "quality", between(1, 7)},
        {"item gold_exchange", "icon", drawing},
        {"player_level", "reward", maybe(rewards)},
        {"announcement shop_junbei activity_time worldboss_turnnum", "startTs endTs", moment},
        {"announcement", "image", maybe(drawing)},
        {"subfun_unlock", "startTs endTs", maybe(moment)},
        {"subfun_unlock", "ts", maybe(fraction)},
        {"service_schedule", "startts endts", moment},
        {"globalsettings", "updatingBeginTs updatingEndTs", maybe(moment)},

        // Shops
        {"shop_daily", "costType", between(1, 4)},
        {"shop_daily", "reward", prize},
        {"shop_box", "type", between(1, 4)},
        {"shop_box", "cost_one_yaoshi cost_ten_yaoshi", stack},
        {"shop_box", "bichu1", parts(',', {count, equipQuality})},
        {"shop_box", "bichu2", maybe(parts(',', {count, equipQuality}))},
        {"shop_box", "percent", many(';', parts(',', {equipQuality, percent}))},
        {"shop_junbei", "cost_item", stack},
        {"shop_supply", "cost", stack},
        {"shop_junbei shop_supply", "percent", many(';', parts(',', {equipQuality, rarity, percent}))},
        {"shop_gold shop_cash shop_gategift", "reward", rewards},
        {"shop_cash", "extra_reward", maybe(rewards)},
        {"shop_cash", "extra_desc", maybe(names)},
        {"shop_monthcard", "buy_reward daily_reward", rewards},
        {"shop_gategift", "typeId", gate},
        {"shop_box shop_gold shop_cash shop_junbei shop_supply shop_gategift", "icon", drawing},
        {"accumulaterecharge firstrecharge_reward", "reward", rewards},

        // Tasks, unlocks and the guide
        {"activeTask", "type", between(1, 5)},
        {"activeTask", "cmd", counted},
        {"activeTask", "gotoType", between(0, 11)},
        {"activeTask", "prizes activePoint", maybe(rewards)},
        {"activeTask", "next", maybe(rowOf("activeTask"))},
        {"activeTask", "icon", maybe(drawing)},
        {"activepointreward", "type", between(1, 3)},
        {"activepointreward", "reward", rewards},
        {"activepointreward", "reward_show", maybe(rewards)},
        {"fun_unlock", "iconName", maybe(drawing)},
        {"subfun_unlock", "icon", maybe(drawing)},
        {"subfun_unlock", "funTypeId", rowOf("fun_unlock")},
        {"guide", "type", between(0, 1)},
        {"guide", "arrOffsetPos tipsOffsetPos", maybe(parts(',', {fraction, fraction}))},
        {"guide", "forceSave notGoOn ignoreClickEvent", flag},
        {"guide", "guidParameter", maybe(rowOf("skills", "name"))},

        // Rankings and events
        {"rank_passgatereward", "passGateId", gate},
        {"rank_passgatereward rank_fightpowerreward", "reward", rewards},
        {"activity_time", "type", rowOf("fun_unlock")},
        {"activity_day7 activity_day7sign_newplayer active_day7_accumulate", "reward", rewards},
        {"activity_day7", "reward_high", maybe(rewards)},
        {"activity_lottery_tree", "position", flag},
        {"activity_lottery_tree", "reward", prize},
        {"activity_lotteryitem_exchange activity_flipcardlottery_exchange", "cost", stack},
        {"activity_lotterynum_accumulate activity_flipcardlottery_accumulate", "icon", drawing},
        {"activity_lotterynum_accumulate activity_lotteryitem_exchange activity_flipcardlottery_accumulate "
         "activity_flipcardlottery_exchange activity_flipcardlottery_grandreward",
            "reward", rewards},
        {"activity_flipCardLottery_lineIds", "cardIds", many(',', between(1, 25))},
        {"activity_battlepass", "type", between(9, 11)},
        {"activity_battlepass", "rewards_1 rewards_2", rewards},
        {"token_publicgift", "tokenCode", giftCode},
        {"activity_onlinegift", "rewardstr", rewards},
        {"activity_onlinegift", "icon", drawing},
        {"activity_cashmall activity_promopackinfo", "reward", rewards},
        {"activity_cashmall activity_promopackinfo", "cost", parts(',', {between(1, 2), whole})},
        {"limitedtime_treasurehunt permanent_treasurehunt", "up_fabao", maybe(many(',', treasure))},
        {"limitedtime_treasurehunt permanent_treasurehunt", "common_fabao", many(',', treasure)},
        {"limitedtime_treasurehunt permanent_treasurehunt", "bichu_1 bichu_2", parts(',', {count, count})},
        {"limitedtime_treasurehunt", "exchangeOne_cashNum exchangeTen_cashNum", stack},
        {"permanent_treasurehunt", "exchangeOne_goldNum exchangeTen_goldNum", stack},
        {"limitedtime_treasurehunt permanent_treasurehunt", "lotteryCost_one_item lotteryCost_ten_item", rewards},
        {"limitedtime_treasurehunt", "type", rowOf("fun_unlock")},
        {"worldboss_turnnum", "gateId", gate},
        {"worldboss_turnnum", "bossId", monster},
        {"worldboss_turnnum", "orderId", rowOf("worldboss_demagereward", "orderId")},
        {"worldboss_demagereward worldboss_rankreward", "reward", rewards},
    };
    return forms;
}

const Form* formOf(std::string_view table, std::string_view column) {
    static const auto byColumn = [] {
        std::map<std::pair<std::string, std::string>, const Form*, std::less<>> result;
        for (const Columns& columns : columnForms()) {
            std::istringstream tables(columns.tables);
            for (std::string table; tables >> table;) {
                std::istringstream names(columns.names);
                for (std::string name; names >> name;) result[{table, name}] = &columns.form;
            }
        }
        return result;
    }();
    const auto found = byColumn.find(std::pair(std::string(table), std::string(column)));
    return found == byColumn.end() ? nullptr : found->second;
}

}
