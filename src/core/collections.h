#pragma once

#include "engine/chance.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

// Whole numbers or texts as one text, with the glue between them.
template<class List> std::string Implode(const List& items, std::string_view glue) {
    std::string text;
    bool isFirst = true;
    for (const auto& item : items) {
        if (!std::exchange(isFirst, false)) text += glue;
        if constexpr (std::is_integral_v<std::remove_cvref_t<decltype(item)>>)
            text += std::to_string(item);
        else
            text += item;
    }
    return text;
}

// The items in a new order.
template<class List> auto Random(const List& items) {
    std::vector<typename List::value_type> shuffled(std::begin(items), std::end(items));
    for (std::size_t i = 1; i < shuffled.size(); ++i) std::swap(shuffled[i], shuffled[Chance::range(0, int(i) + 1)]);
    return shuffled;
}

// Some of the items, drawn one after the other.
template<class List> auto Random(const List& items, int count) {
    auto drawn = Random(items);
    drawn.resize(std::min(drawn.size(), std::size_t(std::max(count, 0))));
    return drawn;
}

// The first items of a list, 0 for those that it lacks: auto [coolDown, size] = Deconstruct<2>(limits);
template<int count, class T> std::array<T, count> Deconstruct(const std::vector<T>& list) {
    std::array<T, count> items{};
    std::copy_n(list.begin(), std::min(list.size(), items.size()), items.begin());
    return items;
}

// One of the items, which must not be none.
template<class List> auto RandomItem(const List& items) {
    return *std::next(std::begin(items), Chance::range(0, int(std::size(items))));
}

// Every item that equals the old one becomes the new one.
template<class List>
List& Replace(List& items, const typename List::value_type& oldItem, const typename List::value_type& newItem) {
    std::replace(std::begin(items), std::end(items), typename List::value_type(oldItem), newItem);
    return items;
}
