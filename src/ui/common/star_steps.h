#pragma once

#include <map>
#include <string>

class Ui;
struct Ins_FaBao;

// Treasures and heroes grow by stars. Their windows tell it with the pieces StarRow and StarStep.

// Lights the first stars of a StarRow.
void SetStar(const Ui& panel, const std::string& row, int stars);

// A StarStep for each star of the list: what it brings stands in "Active" once it is reached, until then in "Pass".
void showStarSteps(const Ui& panel, const std::string& list, const std::map<int, std::string>& words, int star);

// All about a treasure, in the piece TreasureFacts.
void showTreasure(const Ui& panel, const Ins_FaBao& treasure);
