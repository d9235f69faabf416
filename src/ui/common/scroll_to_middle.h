#pragma once

class Object;
class ScrollView;

// Scrolls until the item stands in the middle of the view, or as near to it as the list can go.
void Nevigate(ScrollView& list, const Object& item, float seconds = 0);
