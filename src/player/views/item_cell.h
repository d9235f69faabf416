#pragma once

#include "player/records/info_store.h"

#include <functional>

class Object;
class Widget;

// Fills the shared piece ItemCell: picture, frame of its quality, number, and what a tap does. Children that a cell
// lacks are left out. An owned piece of equipment shows its own level and quality.
using CellAction = std::function<void(Widget& cell)>;
void SetItemData(Widget& cell, const ItemVo& item, CellAction callback = {});
void SetItemData(Widget& cell, const Ins_Equip& piece, CellAction callback = {});

// Shows the frame of a quality: one of the children of "Border" or "LevelBG".
void SetQuality(Object& frames, int quality);
// The frame of a piece of equipment. Several qualities share a colour.
int frameOf(int equipQuality);
