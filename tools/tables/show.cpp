/*
 * Prints answers to lookups on standard output: the lines of a table as they were written, or a
 * stage or a skill put together from the loaded configuration. The stage view follows ids from the
 * gate to its waves, and from there to monsters, drops and items, showing names in place of ids
 * where it finds them. Each lookup returns false when nothing matched, having printed nothing, so
 * telling the user is left to the caller.
 */
#include "show.h"

#include "config/rows/battle_items.h"
#include "config/rows/gates.h"
#include "config/rows/items.h"
#include "config/rows/monsters.h"
#include "config/rows/skills.h"
#include "config/rows/waves.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "engine/split.h"

#include <algorithm>
#include <iostream>

namespace Tables {

using StrParser::number;

// Indexes the cells by the header's columns, so a row needs at least as many cells as the sheet
// has columns. Blank cells are left out.
static void printRow(const Sheet& sheet, const SheetRow& row) {
    std::cout << sheet.path << ':' << row.line << '\n';
    for (std::size_t column = 0; column < sheet.columns.size(); ++column)
        if (const std::string& text = row.cells[column].text; !text.empty())
            std::cout << "    " << sheet.columns[column].text << " = " << text << '\n';
}

bool showRow(const Game& game, std::string_view table, std::string_view key) {
    const Sheet& sheet = game.sheet(sourceOf(table));
    std::vector<const SheetRow*> hits = game.linesUnder(table, key);
    // A key of digits and minus signs is taken for an id and gets no search by substring, or 12
    // would also hit a cell with 3120. Other keys fall back to that search when no line is filed
    // under them.
    const bool isNumber = key.find_first_not_of("0123456789-") == std::string_view::npos;
    if (hits.empty() && !isNumber)
        for (const SheetRow& row : sheet.rows)
            if (std::any_of(row.cells.begin(), row.cells.end(),
                    [&](const Cell& cell) { return cell.text.find(key) != std::string::npos; }))
                hits.push_back(&row);
    static constexpr std::size_t enough = 5;
    // With 8 hits, five rows are printed and then "and 3 more".
    for (std::size_t hit = 0; hit < std::min(hits.size(), enough); ++hit) printRow(sheet, *hits[hit]);
    if (hits.size() > enough) std::cout << "and " << hits.size() - enough << " more\n";
    return !hits.empty();
}

// "1,500;2,20" as "500 金币, 20 元宝"
static std::string rewardText(std::string_view rewards) {
    std::string text;
    for (const std::string_view stack : splitWithoutEmpty(rewards, ";")) {
        const std::vector<std::string_view> parts = splitWithoutEmpty(stack, ",");
        const sm_item* item = GameConfigData::GetitemMo(number<int>(parts[0]));
        if (!text.empty()) text += ", ";
        // An id without an item is shown as it stands, so the amount is still readable.
        text.append(parts[1]).append(" ").append(item ? std::string_view(item->name) : parts[0]);
    }
    return text.empty() ? "-" : text;
}

// "7:100,13:5" as "100% 小灵珠, 5% 鸡腿"; of several joined by "_" one drops.
static std::string dropText(std::string_view drops) {
    const GameConfigData& game = GameConfigData::Ins();
    std::string text;
    for (const std::string_view drop : splitWithoutEmpty(drops, ",")) {
        const std::vector<std::string_view> parts = splitWithoutEmpty(drop, ":");
        if (!text.empty()) text += ", ";
        text.append(parts.back()).append("%");
        for (const std::string_view id : splitWithoutEmpty(parts[0], "_")) {
            // An id may belong to an item or to a box. The item's name is preferred, then the
            // box's, and the bare id is the last resort.
            const sm_battleItem* item = game.Battleitem().find(number<int>(id));
            const sm_battleBox* box = game.Battlebox().find(number<int>(id));
            text.append(" ").append(item ? std::string_view(item->name) : box ? std::string_view(box->name) : id);
        }
    }
    return text.empty() ? "-" : text;
}

// The rates are those of gate and wave multiplied together. The casts drop the fraction, so 15 hp
// at a rate of 1.5 shows as 22.
static void printMonster(const sm_monster& monster, const std::string& part, float hpRate, float attackRate) {
    std::cout << "        " << part << monster.name << " (" << monster.id << "): hp "
              << std::int64_t(monster.hp * hpRate) << ", attack " << std::int64_t(monster.attack * attackRate)
              << ", speed " << monster.speed << (monster.isVarHp ? ", hp times the hero's level" : "") << "; drops "
              << dropText(monster.droplist) << '\n';
}

bool showStage(std::string_view name) {
    const sm_gate* gate = nullptr;
    for (const sm_gate& row : GameConfigData::Ins().Gate())
        if (row.gateId == number<int>(name) || row.gateNum == number<int>(name) || row.gateName == name)
            if (!gate || row.gateId == number<int>(name)) gate = &row;
    if (!gate) return false;
    std::cout << gate->gateName << " (" << gate->gateId << "), stage " << gate->gateNum << " on " << gate->mapRes
              << "\n    stamina " << gate->cost_tili << ", won " << rewardText(gate->reward_win) << ", lost "
              << rewardText(gate->reward_fail) << '\n';
    for (const sm_waves& wave : GameConfigData::GetwavesMo(gate->gateId)) {
        // Gate and wave rates multiply: 2 and 1.5 make 3 for the bosses and the common monsters of
        // this wave alike.
        const float hpRate = gate->monsterHpRate * wave.monsterHpRate;
        const float attackRate = gate->monsterAtkRate * wave.monsterAtkRate;
        std::cout << "    wave " << wave.waveId << ": " << wave.minnum << " to " << wave.maxnum
                  << " monsters, one every " << wave.frequency << " ms; ends "
                  << (wave.condition.empty() ? "-" : wave.condition) << "; drops " << dropText(wave.droplist) << '\n';
        // A boss id that finds no monster is passed over, so a wave may list two, one or none.
        for (const int boss : {wave.bossId, wave.bossId2})
            if (const sm_monster* monster = GameConfigData::GetmonsterMo(boss))
                printMonster(*monster, "boss ", hpRate, attackRate);
        // Each pair is a monster's id and its share, so 7:30 puts "30% " before the name of
        // monster 7.
        for (const auto& [id, share] : StrParser::Parser(wave.monsterIds).ColonIntTuplesSeperatedWithComma())
            if (const sm_monster* monster = GameConfigData::GetmonsterMo(id))
                printMonster(*monster, std::to_string(share) + "% ", hpRate, attackRate);
    }
    return true;
}

// Goes through the whole table without stopping at the first match, since rows can share a typeId
// or a name; each matching row is printed with its own star level.
bool showSkill(std::string_view name) {
    bool found = false;
    for (const sm_skills& skill : GameConfigData::Ins().Skills()) {
        if (skill.typeId != number<int>(name) && skill.skillId != number<int>(name) && skill.name != name) continue;
        found = true;
        std::cout << skill.name << " (" << skill.skillId << ") star " << skill.starLv
                  << (skill.starLv == skill.supperLv ? ", super form" : "") << ": damage x" << skill.atkRate << ", "
                  << skill.bullet_num << " at once, every " << skill.coolTime << " s\n    " << skill.desc << '\n';
    }
    return found;
}

}
