#pragma once

#include "engine/world/component.h"

// Plain values that are found by a number and visited in the order in which they came.
template<class T> class IdMap {
public:
    struct Entry {
        int id;
        T value;
    };

    // None when there is no such id. What it points to moves when another id comes in.
    T* find(int id) {
        const unsigned at = placeOf(id);
        return at < places.size() && places[at].id == id ? &entries[places[at].entry].value : nullptr;
    }
    const T* find(int id) const { return const_cast<IdMap*>(this)->find(id); }

    // A new id begins with zeros.
    T& operator[](int id) {
        if (T* known = find(id)) return *known;
        const unsigned at = placeOf(id);
        places.add({});
        for (unsigned i = places.size() - 1; i > at; --i) places[i] = places[i - 1];
        places[at] = {id, entries.size()};
        entries.add({id, T{}});
        return entries[entries.size() - 1].value;
    }

    void clear() {
        entries.clear();
        places.clear();
    }
    unsigned size() const { return entries.size(); }
    Entry* begin() { return entries.begin(); }
    Entry* end() { return entries.end(); }
    const Entry* begin() const { return entries.begin(); }
    const Entry* end() const { return entries.end(); }

private:
    struct Place {
        int id;
        unsigned entry;
    };

    // Where the id stands, or would stand, among the sorted ones.
    unsigned placeOf(int id) const {
        unsigned first = 0, last = places.size();
        while (first < last) {
            const unsigned middle = (first + last) / 2;
            places[middle].id < id ? first = middle + 1 : last = middle;
        }
        return first;
    }

    Buffer<Entry> entries;
    Buffer<Place> places;
};
