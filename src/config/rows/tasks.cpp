/*
 * Gathers the boxes of one strip by scanning the keys of the whole table, and keeps table order.
 */
#include "config/rows/tasks.h"

#include "config/store.h"
#include "core/texts/str_parser.h"

// The key decides, not the row's own type.
std::vector<const sm_activepointreward*> sm_activepointreward::GetTypePointList(int type) {
    std::vector<const sm_activepointreward*> boxes;
    const auto view = GameConfigData::Ins().Activepointreward();
    // For type 2 a key such as 2-30 matches, by the part before its first dash.
    for (const config::Table::Entry& entry : view.entries())
        if (StrParser::TryParse<int>(StrParser::Split(entry.text, '-')[0]) == type)
            for (const sm_activepointreward& box : view.rows(entry)) boxes.push_back(&box);
    return boxes;
}
