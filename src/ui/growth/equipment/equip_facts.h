#pragma once

#include "player/records/signed_in.h"

class Ui;
class Widget;

// What several windows tell about a piece of equipment. Their panels name the same things alike (EquipFacts,
// EquipPowers and EquipSuit in pieces.window). It may belong to another player.
// Its values in one look.
void showEquip(const Ui& panel, const Ins_Equip& equip, const Player& owner = SignedIn::player);
// What it can do from each quality on: "Quality".
void showEquipPowers(const Ui& panel, const Ins_Equip& equip, const Player& owner = SignedIn::player);
// The suit it belongs to: "Suit".
void showEquipSuit(const Ui& panel, const Ins_Equip& equip, const Player& owner = SignedIn::player);

// Of a set of frames, only that of the quality. Equipment has more qualities than frames, gems have one each.
void SetEquipQuality(const Widget& frames, int quality);
void SetGemQuality(const Widget& frames, int quality);

// A visible copy of the model at the end of the list.
Widget& addCopy(const Ui& panel, const std::string& model, const std::string& list);
void CleanContent(const Widget& group); // destroys its children
