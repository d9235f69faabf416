#pragma once

#include "player/records/item_vo.h"

class Object;
class Ui;
class Widget;

// An item's cell that tells about the item when it is tapped.
void showItem(Widget& cell, const ItemVo& item);
// A copy of the model at the end of the list. The cell is the model itself, or its child "ItemPrefab".
Widget& addItem(Object& model, Object& list, const ItemVo& item);
// The same for all, in place of what the list held.
void showItems(Object& model, Object& list, const std::vector<ItemVo>& items);
// The same in a scroll view, where "Viewport/ItemPrefab" is the model. These cells take no taps.
void showPrizes(const Ui& window, const std::string& scrollView, const std::vector<ItemVo>& items);
