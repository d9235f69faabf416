#pragma once

// Lists in an order by chance. The game has no use for it yet. Apart from core/collections.h, since the battle's
// generator bears the same name.

#include "core/collections.h"

inline namespace CollectionExtension {

// The items in a new order.
template<class List> auto Random(const List& items) {
    std::vector<typename List::value_type> shuffled(std::begin(items), std::end(items));
    for (std::size_t i = 1; i < shuffled.size(); ++i) std::swap(shuffled[i], shuffled[drawPlace(int(i) + 1)]);
    return shuffled;
}

// Some of the items, drawn one after the other.
template<class List> auto Random(const List& items, int count) {
    auto drawn = Random(items);
    drawn.resize(std::min(drawn.size(), std::size_t(std::max(count, 0))));
    return drawn;
}

}
