#pragma once

// Small helpers for lists.

#include "core/texts/text_form.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

inline namespace CollectionExtension {

// The texts of the items as one, with the glue between them.
template<class List> std::string Implode(const List& items, std::string_view glue) {
    std::string text;
    bool isFirst = true;
    for (const auto& item : items) {
        if (!std::exchange(isFirst, false)) text += glue;
        text += textForm(item);
    }
    return text;
}

// One of the places from 0 up to a count above 0, by chance.
int drawPlace(int count);

// The first items of a list, 0 for those that it lacks: auto [coolDown, size] = Deconstruct<2>(limits);
template<int count, class T> std::array<T, count> Deconstruct(const std::vector<T>& list) {
    std::array<T, count> items{};
    std::copy_n(list.begin(), std::min(list.size(), items.size()), items.begin());
    return items;
}

// One of the items. Throws when there are none.
template<class List> auto RandomItem(const List& items) {
    if (std::empty(items)) throw std::logic_error("nothing can be drawn from an empty list");
    return *std::next(std::begin(items), drawPlace(int(std::size(items))));
}

// Every item that equals the old one becomes the new one.
template<class List>
List& Replace(List& items, const typename List::value_type& oldItem, const typename List::value_type& newItem) {
    std::replace(std::begin(items), std::end(items), typename List::value_type(oldItem), newItem);
    return items;
}

// The same where equal is what the comparer answers 0 for.
template<class List, class Comparer> List& Replace(
    List& items, typename List::value_type oldItem, const typename List::value_type& newItem, Comparer comparer) {
    std::ranges::replace_if(
        items, [&](const auto& item) { return comparer(item, oldItem) == 0; }, newItem);
    return items;
}

template<class Collection, class List> void AddRange(Collection& collection, const List& items) {
    for (const auto& item : items) collection.insert(collection.end(), item);
}

// Lets a function change each item. It gets a copy, so it may add to the list meanwhile.
template<class T, class Change> std::vector<T>& ForEachRefRW(std::vector<T>& list, Change change) {
    for (std::size_t i = 0; i < list.size(); ++i) {
        T item = list[i];
        change(item);
        list.at(i) = std::move(item);
    }
    return list;
}

}
