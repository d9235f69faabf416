/*
 * Grows the untyped memory behind each Buffer and cuts a type's name out of its signature.
 */
#include "engine/world/component.h"

#include <algorithm>
#include <cstdlib>
#include <new>
#include <string_view>

AnyBuffer::~AnyBuffer() { std::free(data); }

void* AnyBuffer::room(unsigned elementSize) {
    if (used == capacity) {
        // Goes 4, 8, 16. The elements may move, so pointers from begin() end here.
        capacity = capacity ? capacity * 2 : 4;
        data = std::realloc(data, std::size_t(capacity) * elementSize);
        if (!data) throw std::bad_alloc();
    }
    return static_cast<unsigned char*>(data) + std::size_t(used++) * elementSize;
}

// The compiler writes the type as "... [with T = Name]" or "... [T = Name]".
TypeName nameOf(const ComponentType& type) {
    std::string_view text = type.signature;
    if (const auto start = text.find("T = "); start != text.npos) text.remove_prefix(start + 4);
    if (const auto end = text.find_last_of(']'); end != text.npos) text = text.substr(0, end);
    TypeName name = {};
    // At most 63 characters; the zeroed array supplies the end mark that copy() does not write.
    text.copy(name.text, std::min(text.size(), sizeof(name.text) - 1));
    return name;
}
