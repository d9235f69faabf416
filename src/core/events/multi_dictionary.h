#pragma once

#include "core/events/linked_list.h"

#include <unordered_map>

namespace core {

// Several values under each key, in the order in which they came. All stand in one list, where the values of a key are
// followed by an empty node of its own. A key without values is absent.
template<class TKey, class TValue> class MultiDictionary {
public:
    using Range = LinkedListRange<TValue>;
    using Ranges = std::unordered_map<TKey, Range>;

    struct Enumerator : Ranges::const_iterator {
        explicit Enumerator(const Ranges* ranges) {
            if (!ranges) throw EventBusException("Dictionary is invalid.");
            Ranges::const_iterator::operator=(ranges->begin());
        }
    };

    int Count() const { return int(ranges.size()); } // of the keys
    typename Ranges::const_iterator begin() const { return Enumerator(&ranges); }
    typename Ranges::const_iterator end() const { return ranges.end(); }

    // The invalid range for a key that is absent.
    Range operator[](const TKey& key) const {
        const auto found = ranges.find(key);
        return found == ranges.end() ? Range() : found->second;
    }
    bool TryGetValue(const TKey& key, Range& range) const { return (range = (*this)[key]).IsValid(); }
    bool Contains(const TKey& key) const { return ranges.contains(key); }
    bool Contains(const TKey& key, const TValue& value) const { return (*this)[key].Contains(value); }

    void Add(const TKey& key, TValue value) {
        if (Range range; TryGetValue(key, range)) return void(list.AddBefore(range.Terminal(), std::move(value)));
        auto* first = list.AddLast(std::move(value));
        ranges[key] = Range(first, list.AddLast(TValue()));
    }

    // The first equal value of the key; false when there is none.
    bool Remove(const TKey& key, const TValue& value) {
        const Range range = (*this)[key];
        auto* node = range.Find(value);
        if (!node) return false;
        if (node == range.First()) {
            if (!range.After(node)) return RemoveAll(key);
            ranges[key] = Range(node->Next(), range.Terminal());
        }
        list.Remove(node);
        return true;
    }

    bool RemoveAll(const TKey& key) {
        const Range range = (*this)[key];
        if (!ranges.erase(key)) return false;
        for (auto* node = range.First(); node;) list.Remove(std::exchange(node, range.After(node)));
        list.Remove(range.Terminal());
        return true;
    }

    void Clear() {
        ranges.clear();
        list.Clear();
    }

private:
    PooledLinkedList<TValue> list;
    Ranges ranges;
};

}
