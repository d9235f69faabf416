// What several cells, rows or tables must agree on.

#include "game.h"

#include "config/rows/activities.h"
#include "config/rows/battle_items.h"
#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/rows/lotteries.h"
#include "config/rows/passes.h"
#include "config/rows/plots.h"
#include "config/rows/settings.h"
#include "config/rows/shops.h"
#include "config/rows/skills.h"
#include "config/rows/tasks.h"
#include "config/rows/treasure_hunts.h"
#include "config/rows/treasures.h"
#include "config/rows/unlocks.h"
#include "config/rows/waves.h"
#include "config/rows/world_boss.h"
#include "config/store.h"
#include "core/formats/data_error.h"
#include "core/texts/str_parser.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <utility>

namespace Tables {

static void fault(Faults& faults, const Spot& spot, const std::string& reason) {
    faults.add(spot, spot.cell().text, reason);
}

static void fault(Faults& faults, const Sheet& sheet, const std::string& reason) {
    faults.add(sheet.path, 1, 1, reason);
}

template<class RowType> static const Sheet& sheetOf(const Game& game) {
    return game.sheet(RowType::record().name.substr(3));
}

using StrParser::number;

// Nothing in the client reads these; a game does well without them.
static const std::set<std::string_view> unread = {"skills_fabao", "token_gift", "token_publicgift", "achieve_new",
    "activity", "item_2023_box", "clientVersionHistory", "pet_attr", "pet_compose", "pet_exploreoutput"};

static void checkPresence(const Game& game, Faults& faults) {
    for (const auto& [table, sheet] : game.sheets)
        if (sheet.rows.empty() && !unread.contains(table)) fault(faults, sheet, "the table is missing or has no rows");
}

// Rows that the game's code asks for by number.
static void checkFixedRows(const Game& game, Faults& faults) {
    static const struct {
        const char *table, *keys;
    } wanted[] = {{"item", "1 2 3 4 5 6 601 802 803 804"}, {"battleItem", "1 2 3 4 5 6 7 8 9 10 11 12 13"},
        {"battleBox", "101 102 103 301"}, {"skills", "8001001 8002001"}, {"waves", "1"}, {"service_schedule", "1"},
        {"shop_daily", "10001"}, {"shop_gold", "1 2 3"}, {"shop_monthcard", "1 2"}, {"shop", "8009 8010 8011"},
        {"equip_position", "1 2 3 4 5 6"}, {"equip_compose", "1 2 3 4 5 6 7 8 9 10 11 12 13 14 15"},
        {"gem_slotposition", "1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16"},
        {"fun_unlock", "1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26 27 28 29"},
        {"subfun_unlock", "1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20"}, {"guide", "1 2 3 4 5 6 7 8 9"},
        {"active_day7_accumulate", "2 4 6 8 10 20 30 40 50 60"}, {"activity_time", "27 28"},
        {"activity_flipCardLottery_lineIds", "0 1 2 3 4 5 6 7 8 9 10 11"}};
    for (const auto& [table, keys] : wanted) {
        std::istringstream stream(keys);
        for (std::string key; stream >> key;)
            if (!game.has(table, {}, key))
                fault(faults, game.sheet(table),
                    "the game asks for the row " + key + " by its number, and it is missing");
    }
}

// The levels of a table go up by one, from 1 at least to `last`.
template<class RowType> static void checkLevels(const Game& game, int RowType::*level, int last, Faults& faults) {
    int expected = 1;
    for (const auto& row : game.rows<RowType>())
        if (row.row.*level != expected++)
            return fault(faults, row.at("level"), "the level " + std::to_string(expected - 1) + " should stand here");
    if (expected <= last)
        fault(faults, sheetOf<RowType>(game),
            "the levels end at " + std::to_string(expected - 1) + ", the game needs them up to " +
                std::to_string(last));
}

static void checkSkills(const Game& game, Faults& faults) {
    std::set<std::pair<int, int>> stars;
    for (const auto& skill : game.rows<sm_skills>())
        if (!stars.emplace(skill->typeId, skill->starLv).second)
            fault(faults, skill.at("starLv"), "another skill of this family has the same star level");
    for (const auto& skill : game.rows<sm_skills>()) {
        if (skill->skillId / 1000 != skill->typeId)
            fault(faults, skill.at("skillId"),
                "must begin with the number of its family, " + std::to_string(skill->typeId));
        if (skill->supperLv != 99 && !stars.contains({skill->typeId, skill->supperLv}))
            fault(faults, skill.at("supperLv"), "this family has no such star level; 99 stands for none");
        if (skill->next && skill->next / 1000 != skill->typeId)
            fault(faults, skill.at("next"), "is a skill of another family");
    }
}

// What players read of an affix: its parameters must be the numbers that its action wants.
static void checkAffixes(const Game& game, Faults& faults) {
    for (const auto& affix : game.rows<sm_predicate>()) try {
            const std::string text = affix->GetPredicageDesc();
            if (const std::size_t letter = text.find_first_of("XYZ"); letter != std::string::npos)
                fault(faults, affix.at("desc"),
                    std::string("players would read the letter ") + text[letter] + ", as its number is 0");
        } catch (const DataError& error) {
            fault(faults, affix.at("actionParam1"), error.what());
        }
}

// The chances of a drop text, "id:chance,id:chance", and that the ids are rows of a table.
static void checkDrops(const Game& game, const Spot& spot, std::string_view text, const char* table, Faults& faults) {
    double sum = 0;
    for (const std::string_view drop : StrParser::Split(text, ',')) {
        const std::vector<std::string_view> parts = StrParser::Split(drop, ':');
        if (parts.size() < 2) return faults.add(spot, drop, "expected id:chance");
        if (table && !game.has(table, {}, parts[0]))
            faults.add(spot, parts[0], "the table " + std::string(table) + " has no row " + std::string(parts[0]));
        sum += number<double>(parts[1]);
    }
    if (sum > 100) faults.add(spot, text, "the chances add up to more than 100");
}

static void checkBoxes(const Game& game, Faults& faults) {
    for (const auto& box : game.rows<sm_battleBox>()) {
        const Spot spot = box.at("extends");
        const std::string& text = spot.cell().text;
        if (box->typeId == 101) checkDrops(game, spot, text, "battleItem", faults);
        if (box->typeId == 301) checkDrops(game, spot, text, "item", faults);
        if (box->typeId == 103) checkDrops(game, spot, text, nullptr, faults);
        if (box->typeId != 102) continue;
        const std::size_t bar = std::min(text.find('|'), text.size());
        checkDrops(game, spot, std::string_view(text).substr(0, bar), nullptr, faults);
        if (bar == text.size())
            fault(faults, spot, "expected two lists joined by \"|\": how many prizes, and which");
        else
            checkDrops(game, spot, std::string_view(text).substr(bar + 1), "battleItem", faults);
    }
}

// Whether the hero meets this monster in the wave, be it as its boss, in the crowd or by an event.
static bool comes(const sm_waves& wave, int monster) {
    if (monster && (monster == wave.bossId || monster == wave.bossId2)) return true;
    if ((',' + wave.monsterIds).find(',' + std::to_string(monster) + ':') != std::string::npos) return true;
    const std::vector<int> events = StrParser::Explode<int>(wave.events, ',');
    for (const sm_wave_event& event : GameConfigData::Ins().Wave_Event())
        if (std::ranges::count(events, event.eventId) &&
            std::ranges::count(StrParser::Explode<int>(event.monsterIds, ','), monster))
            return true;
    return false;
}

// A wave whose condition never comes true holds its stage up for ever.
static void checkEnd(const Written<sm_waves>& wave, Faults& faults) {
    const Spot spot = wave.at("condition");
    const std::string_view text = wave->condition, kind = text.substr(0, text.find(':'));
    if (text.empty() || kind == "None") return fault(faults, spot, "nothing ends this wave");
    if ((kind == "BossHpLittleThanX") != (wave->isBianshen == 1))
        fault(faults, spot, "a boss that changes its form (isBianshen 1) is held at BossHpLittleThanX, and no other");
    const bool isTimed = kind == "KillBossIdInTime"; // the time stands first
    if (kind != "KillMonsterId" && !isTimed) return;
    const std::vector<int> numbers = StrParser::Explode<int>(text.substr(std::min(text.size(), kind.size() + 1)), ',');
    const int monster = numbers.size() > std::size_t(isTimed) ? numbers[isTimed] : 0;
    if (!comes(wave.row, monster))
        fault(faults, spot, "the monster " + std::to_string(monster) + " does not come in this wave");
}

static void checkStages(const Game& game, Faults& faults) {
    const auto settings = game.rows<sm_globalsettings>();
    const std::size_t revivals = settings.empty() ? 0 : StrParser::Split(settings[0]->Relive_cost, ',').size();
    int before = 0;
    std::map<int, int> inChapter;
    for (const auto& gate : game.rows<sm_gate>()) {
        const char kind = gate.at("gateId").cell().text[0];
        if (kind == '1' && ++inChapter[gate->chapterId] > 10)
            fault(faults, gate.at("chapterId"), "a chapter's window shows ten stages; this one needs a new chapter");
        if (kind == '1' && gate->unlockGateId != std::exchange(before, gate->gateId))
            fault(faults, gate.at("unlockGateId"), "each stage of the story opens when the one before is passed");
        if (kind != '1' && kind != '7' && kind != '9')
            fault(faults, gate.at("gateId"), "must begin with its kind: 1 main line, 7 world boss, 9 tower");
        if (!game.has("waves", "gateId", gate.at("gateId").cell().text))
            fault(faults, gate.at("gateId"), "this stage has no waves");
        if (gate->reliveLimit > int(revivals))
            fault(faults, gate.at("reliveLimit"),
                "globalsettings.Relive_cost has prices for " + std::to_string(revivals) + " revivals only");
        if (gate->monsterHpRate <= 0 || gate->monsterAtkRate <= 0)
            fault(faults, gate.at("monsterHpRate"), "monsters without strength are none");
    }
    for (const auto& wave : game.rows<sm_waves>()) {
        double sum = 0;
        int coming = 0;
        for (const std::string_view share : StrParser::Split(wave->monsterIds, ',')) {
            const double percent = number<double>(share.substr(share.find(':') + 1));
            sum += percent;
            coming += int(float(percent) / 100 * float(wave->minnum));
        }
        if (sum != 100)
            fault(faults, wave.at("monsterIds"), "the shares add up to " + std::to_string(int(sum)) + ", not to 100");
        if (wave->minnum > wave->maxnum) fault(faults, wave.at("minnum"), "is above maxnum");
        checkEnd(wave, faults);
        // The wave would wait for the missing ones and never grow towards maxnum.
        if (sum == 100 && coming < wave->minnum)
            fault(
                faults, wave.at("minnum"), "only " + std::to_string(coming) + " come, as the shares do not divide it");
    }
    std::string scene, speaker;
    int line = 0;
    for (const auto& plot : game.rows<sm_plot>()) {
        const std::string here = std::to_string(plot->gateId) + "-" + std::to_string(plot->stage);
        line = here == scene ? line + 1 : 1;
        scene = here;
        if (plot->order != line)
            fault(faults, plot.at("order"),
                "the lines of a scene count from 1 without gaps; this is line " + std::to_string(line));
        const std::string before = std::exchange(speaker, plot->dialogue.substr(0, plot->dialogue.find(':')));
        if (plot->speakerRes.empty() && speaker != before)
            fault(faults, plot.at("speakerRes"), "the picture of the speaker before would stay; 0 shows none");
    }
}

static void checkEquipment(const Game& game, Faults& faults) {
    for (const auto& equip : game.rows<sm_equip>()) {
        if (equip->typeId % 100'000 != equip->qual * 1000 + equip->rarity)
            fault(faults, equip.at("typeId"), "must end in 0, the quality, 00 and the rarity");
        for (int quality = 1; quality <= 16; ++quality) {
            const std::string key =
                std::to_string(equip->rarity) + "-" + std::to_string(quality) + "-" + std::to_string(equip->position);
            for (const char* table : {"equip_levelup", "equip_power"})
                if (game.linesUnder(table, key).empty())
                    fault(faults, equip.at("typeId"), "the table " + std::string(table) + " has no row " + key);
        }
    }
    // A piece that falls back to the first quality of its tier gives material of that quality.
    for (const int quality : {4, 7, 11})
        for (int position = 1; position <= 6; ++position) {
            bool found = false;
            for (const auto& item : game.rows<sm_item>())
                found |= item->itemType == 901 && item->typeId % 10'000 == quality * 100 + position;
            if (!found)
                fault(faults, game.sheet("item"),
                    "no compose material of quality " + std::to_string(quality) + " for position " +
                        std::to_string(position));
        }
    for (const auto& treasure : game.rows<sm_fabao>())
        if (game.linesUnder("fabao", std::to_string(treasure->type) + "-6").empty())
            fault(faults, treasure.at("type"), "a treasure needs rows for the stars 1 to 6");
}

// Rows of a group whose column must grow from one to the next, as many as the window has places for.
template<class RowType, class Group> static void checkStrip(
    const Game& game, const char* column, Group group, std::map<int, std::size_t> places, Faults& faults) {
    std::map<int, std::pair<double, std::size_t>> seen;
    for (const auto& row : game.rows<RowType>()) {
        auto& [last, count] = seen[group(row.row)];
        const double value = number<double>(row.at(column).cell().text);
        if (count++ && value <= last) fault(faults, row.at(column), "must be more than in the row before");
        last = value;
    }
    for (const auto& [key, count] : places)
        if (seen[key].second != count)
            fault(faults, sheetOf<RowType>(game),
                "the window shows " + std::to_string(count) + " of these" +
                    (places.size() > 1 ? ", kind " + std::to_string(key) : "") + ", there are " +
                    std::to_string(seen[key].second));
}

// A stage named by a text or a number that stands for a stage only at times.
static void expectStage(const Game& game, const Spot& spot, Faults& faults) {
    const std::string_view stage = std::string_view(spot.cell().text).substr(0, spot.cell().text.find(','));
    if (!game.has("gate", {}, stage)) faults.add(spot, stage, "there is no stage " + std::string(stage));
}

static void checkStagesNamed(const Game& game, Faults& faults) {
    for (const auto& task : game.rows<sm_activeTask>())
        if (task->cmd == int(Counted::StagePassed)) expectStage(game, task.at("paras"), faults);
    for (const auto& tier : game.rows<sm_activity_battlepass>())
        if (tier->type == 11) expectStage(game, tier.at("typeId"), faults);
    const auto needsStage = [](int condition) { return condition == 1 || condition == 2 || condition == 5; };
    for (const auto& button : game.rows<sm_fun_unlock>()) {
        // The intro holds before any fight.
        if (needsStage(button->unlockType1) && button->unlockParas1 != std::to_string(introGate))
            expectStage(game, button.at("unlockParas1"), faults);
        if (needsStage(button->unlockType2)) expectStage(game, button.at("unlockParas2"), faults);
    }
}

// The story's tasks come one after the other, so none may wait for a lucky box: the pieces that one wants worn or
// composed are the prizes of those before it.
static void checkStoryTasks(const Game& game, Faults& faults) {
    constexpr int compose = int(Counted::Qualities), wear = int(Counted::PiecesWorn), equalPieces = 3;
    std::map<int, int> pieces;
    std::set<int> positions;
    for (const auto& task : game.rows<sm_activeTask>()) {
        if (task->type != int(Enum_ActiveType::MainTask)) continue;
        int sure = task->cmd == wear ? int(positions.size()) : 0;
        if (task->cmd == compose)
            for (const auto& [type, owned] : pieces) sure += owned / equalPieces;
        if ((task->cmd == compose || task->cmd == wear) && task->num > sure)
            fault(
                faults, task.at("num"), "waits for luck: the tasks before it give pieces for " + std::to_string(sure));
        for (const std::string_view prize : StrParser::Split(task->prizes, ';')) {
            const std::vector<int> stack = StrParser::Explode<int>(prize, ',');
            const sm_equip* piece = stack.size() == 2 ? GameConfigData::Ins().Equip().find(stack[0]) : nullptr;
            if (!piece) continue;
            pieces[piece->typeId] += stack[1];
            positions.insert(piece->position);
        }
    }
}

// Stages, tasks and events give a few tokens once; only the packs on sale come again. And the guide through the heroes
// leads to one whom every player must get.
static void checkHeroes(const Game& game, Faults& faults) {
    constexpr int guidedFriend = 2;
    const auto itemOf = [](std::string_view stack) { return stack.substr(0, stack.find(',')); };
    std::set<std::string_view> sold, given;
    for (const auto& pack : game.rows<sm_activity_promopackinfo>())
        for (const std::string_view stack : StrParser::Split(pack->reward, ';')) sold.insert(itemOf(stack));
    for (const auto& task : game.rows<sm_activeTask>())
        if (task->type == int(Enum_ActiveType::MainTask))
            for (const std::string_view stack : StrParser::Split(task->prizes, ';')) given.insert(itemOf(stack));
    for (const auto& hero : game.rows<sm_hero>()) {
        if (!hero->is_hide && !sold.contains(itemOf(hero->heroDebris_need)))
            fault(faults, hero.at("heroDebris_need"), "no pack on sale holds these tokens, so the hero can't rise");
        if (hero->typeID == guidedFriend && hero->starLv == 1 && !given.contains(std::to_string(hero->roleCard)))
            fault(faults, hero.at("roleCard"), "no task of the story gives this card, and a guide leads to its hero");
    }
}

// What costs more must not be cheaper, and what comes later not easier.
static void checkGrowth(const Game& game, Faults& faults) {
    const auto all = [](const auto&) { return 0; };
    checkStrip<sm_player_level>(game, "xp_need", all, {}, faults);
    checkStrip<sm_equip_levelup_material>(game, "needGold", all, {}, faults);
    const auto story = [](const sm_gate& gate) { return gate.gateType() == 1 ? 0 : gate.gateId; };
    checkStrip<sm_gate>(game, "gateNum", story, {}, faults);
    checkStrip<sm_gate>(game, "monsterHpRate", story, {}, faults);
}

static void checkEvents(const Game& game, Faults& faults) {
    const auto all = [](const auto&) { return 0; };
    checkStrip<sm_activepointreward>(
        game, "pointId", [](const auto& row) { return row.type; }, {{1, 8}, {2, 5}, {3, 5}}, faults);
    checkStrip<sm_activity_lotterynum_accumulate>(game, "id", all, {{0, 5}}, faults);
    checkStrip<sm_activity_flipcardlottery_accumulate>(game, "id", all, {}, faults);
    checkStrip<sm_worldboss_rankreward>(game, "rank_start", all, {}, faults);
    checkStrip<sm_worldboss_demagereward>(
        game, "demageValId", [](const auto& row) { return row.orderId; }, {}, faults);
    checkStrip<sm_activity_day7>(game, "day", all, {{0, 7}}, faults);
    checkStrip<sm_shop_gold>(game, "typeId", all, {{0, 3}}, faults);
    checkStrip<sm_shop_cash>(game, "typeId", all, {{0, 6}}, faults);
    checkStrip<sm_shop_supply>(game, "typeId", all, {{0, 2}}, faults);
    checkStrip<sm_shop_box>(
        game, "typeId", [](const auto& row) { return (row.type + 1) / 2; }, {{1, 2}, {2, 2}}, faults);
    checkStrip<sm_activity_lottery_tree>(
        game, "id", [](const auto& row) { return row.position; }, {{0, 12}}, faults);

    double chances = 0;
    for (const auto& prize : game.rows<sm_activity_lottery_tree>()) chances += prize->per;
    if (std::abs(chances - 1) > 1e-6)
        fault(faults, game.sheet("activity_lottery_tree"),
            "the chances add up to " + std::to_string(chances) + ", not to 1");
    for (const auto& window : game.rows<sm_activity_time>()) {
        const std::string order = std::to_string(window->orderId);
        if (window->type == 27 && game.linesUnder("limitedtime_treasurehunt", "27-" + order).empty())
            fault(faults, window.at("orderId"), "limitedtime_treasurehunt has no row 27-" + order);
        if (window->type == 28 && game.linesUnder("permanent_treasurehunt", order).empty())
            fault(faults, window.at("orderId"), "permanent_treasurehunt has no row " + order);
    }
}

// The client takes no gold from the answers that bring the turntable's boxes and the tickets of both lotteries, so it
// would show what never arrives. Experience and treasures may turn into gold.
static void checkGoldless(const Game& game, Faults& faults) {
    std::set<std::string> golden;
    for (const auto& item : game.rows<sm_item>()) {
        const auto kind = EnumItemType(item->itemType);
        if (kind != EnumItemType::Gold && kind != EnumItemType::Exp && kind != EnumItemType::FaBao) continue;
        golden.insert(std::to_string(item->typeId));
        if (item->typeId == 802) fault(faults, item.at("itemType"), "the ticket of the flip cards can't bring gold");
    }
    const auto refuseGold = [&](const Spot& spot) {
        for (const std::string_view stack : StrParser::Split(spot.cell().text, ';'))
            if (golden.contains(std::string(stack.substr(0, stack.find(',')))))
                faults.add(spot, stack, "no gold reaches the player this way");
    };
    for (const auto& box : game.rows<sm_activity_lotterynum_accumulate>()) refuseGold(box.at("reward"));
    for (const auto& settings : game.rows<sm_globalsettings>())
        for (const char* tickets : {"activity_lottery_tree_one_cost", "activity_lottery_tree_ten_cost"})
            refuseGold(settings.at(tickets));
}

static void checkCells(const Game& game, Faults& faults) {
    for (const auto& [table, sheet] : game.sheets)
        for (std::size_t column = 0; column < sheet.columns.size(); ++column)
            if (const Form* form = formOf(table, sheet.columns[column].text))
                for (const SheetRow& row : sheet.rows)
                    if (const Wrong wrong = form->check(row.cells[column].text, game))
                        faults.add({sheet, row, column}, wrong.part, wrong.reason);
}

void check(const Game& game, Faults& faults) {
    GameConfigData::InitMsgp(writeDocument(game.data));
    checkPresence(game, faults);
    checkCells(game, faults);
    checkFixedRows(game, faults);
    checkLevels(game, &sm_player_level::level, 60, faults);
    checkLevels(game, &sm_gate_levelexp::level, 99, faults);
    checkLevels(game, &sm_equip_levelup_material::level, 99, faults);
    checkSkills(game, faults);
    checkAffixes(game, faults);
    checkBoxes(game, faults);
    checkStages(game, faults);
    checkStagesNamed(game, faults);
    checkStoryTasks(game, faults);
    checkEquipment(game, faults);
    checkHeroes(game, faults);
    checkGrowth(game, faults);
    checkEvents(game, faults);
    checkGoldless(game, faults);
}

}
