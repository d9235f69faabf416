#pragma once

#include "game.h"

namespace Tables {

// Answers to a person's questions. False when there is nothing of this name.

// A row by its key, or all rows that hold the text in some cell.
bool showRow(const Game& game, std::string_view table, std::string_view key);
// A stage by its id, number or name, with its waves, their monsters and drops. Reads the loaded store.
bool showStage(std::string_view name);
// All stars of a skill, by its family, id or name. Reads the loaded store.
bool showSkill(std::string_view name);

}
