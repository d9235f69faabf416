#pragma once

#include <cstddef>
#include <unordered_map>
#include <utility>
#include <vector>

// A map that keeps its entries in the order in which they came, as the game's lists of what a player owns need it.
template<class Key, class Value> class OrderedMap {
public:
    using Entry = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> from) {
        for (const Entry& entry : from) (*this)[entry.first] = entry.second;
    }

    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    bool contains(const Key& key) const { return places.contains(key); }

    // None when the key is absent. Additions and removals move values.
    Value* find(const Key& key) {
        const auto place = places.find(key);
        return place == places.end() ? nullptr : &entries[place->second].second;
    }
    const Value* find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    // A copy of the value, or `other` when the key is absent.
    Value get(const Key& key, Value other = {}) const {
        const Value* value = find(key);
        return value ? *value : other;
    }
    // Adds the key at the end when it is absent.
    Value& operator[](const Key& key) {
        const auto [place, added] = places.try_emplace(key, entries.size());
        if (added) entries.emplace_back(key, Value());
        return entries[place->second].second;
    }
    bool erase(const Key& key) {
        const auto found = places.find(key);
        if (found == places.end()) return false;
        const std::size_t place = found->second;
        places.erase(found);
        entries.erase(entries.begin() + std::ptrdiff_t(place));
        for (std::size_t i = place; i < entries.size(); ++i) places[entries[i].first] = i;
        return true;
    }
    void clear() {
        entries.clear();
        places.clear();
    }

    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

private:
    std::vector<Entry> entries;
    std::unordered_map<Key, std::size_t> places;
};
