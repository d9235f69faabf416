#pragma once

#include "core/ordered_map.h"
#include "core/texts/str_parser.h"
#include "player/rules/predicates.h"

// An affix that answers to events, with its numbers at hand. A cell that is no number reads as 0.
struct Affix {
    const sm_predicate& row;
    PredicateIns& ins;
    E_PredicateActionType action;

    float f1() const { return StrParser::number<float>(row.actionParam1); }
    float f2() const { return StrParser::number<float>(row.actionParam2); }
    float f3() const { return StrParser::number<float>(row.actionParam3); }
    int i1() const { return StrParser::number<int>(row.actionParam1); }
    int i2() const { return StrParser::number<int>(row.actionParam2); }
    int i3() const { return StrParser::number<int>(row.actionParam3); }
    static const std::vector<int>& ids(const TextCell& cell) { return StrParser::Parser(cell).CommaInt(); }

    // A list of skill families, in which 0 stands for all.
    bool names(int skillType) const {
        for (const int type : ids(row.actionParam1))
            if (type == 0 || type == skillType) return true;
        return false;
    }
};

template<class Visit> void eachAffix(std::vector<PredicateIns>& instances, Visit&& visit) {
    for (PredicateIns& ins : instances)
        if (const sm_predicate* row = ins.Mo()) visit(Affix{*row, ins, row->PredicateActionType()});
}
template<class Visit> void eachAffix(OrderedMap<int, PredicateIns>& instances, Visit&& visit) {
    for (auto& [id, ins] : instances)
        if (const sm_predicate* row = ins.Mo()) visit(Affix{*row, ins, row->PredicateActionType()});
}
