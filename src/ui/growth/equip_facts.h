#pragma once

#include "player/info_store.h"

class Ui;
class Widget;

// What several windows tell about a piece of equipment. Their panels name the same things alike (EquipFacts,
// EquipPowers and EquipSuit in pieces.window).
void showEquip(const Ui& panel, const Ins_Equip& equip);       // its values in one look
void showEquipPowers(const Ui& panel, const Ins_Equip& equip); // what it can do from each quality on: "Quality"
void showEquipSuit(const Ui& panel, const Ins_Equip& equip);   // the suit it belongs to: "Suit"

// A visible copy of the model at the end of the list.
Widget& addCopy(const Ui& panel, const std::string& model, const std::string& list);
