#pragma once

#include <cstdint>

// What an entity carries is a set of components, at most one of each type. Any plain struct is one, without being
// declared anywhere: it owns nothing and is copied byte by byte. An empty struct is a tag, a list is a Buffer.

class AnyBuffer {
public:
    unsigned size() const { return used; }
    bool empty() const { return used == 0; }
    void clear() { used = 0; }

protected:
    AnyBuffer() = default;
    AnyBuffer(const AnyBuffer&) = delete;
    AnyBuffer& operator=(const AnyBuffer&) = delete;
    ~AnyBuffer();
    void* room(unsigned elementSize);

    void* data = nullptr;
    unsigned used = 0, capacity = 0;
    friend class World;
};

// A list that belongs to an entity. It is always added empty; what it holds follows.
template<class T> class Buffer : public AnyBuffer {
    static_assert(__is_trivially_copyable(T), "a buffer holds plain values");

public:
    using Element = T;

    Buffer() = default;
    T* begin() { return static_cast<T*>(data); }
    T* end() { return begin() + used; }
    const T* begin() const { return static_cast<const T*>(data); }
    const T* end() const { return begin() + used; }
    T& operator[](unsigned i) { return begin()[i]; }
    const T& operator[](unsigned i) const { return begin()[i]; }
    void add(const T& value) {
        T copy = value;
        __builtin_memcpy(room(sizeof(T)), &copy, sizeof(T));
    }
};

struct ComponentType {
    unsigned size;
    unsigned elementSize; // of a buffer, else 0
    const char* signature;
    unsigned id = 0; // given by the first world that meets the type
};

template<class T> constexpr unsigned elementSizeOf() {
    if constexpr (__is_base_of(AnyBuffer, T))
        return sizeof(typename T::Element);
    else
        return 0;
}

template<class T> constexpr const char* signatureOf() { return __PRETTY_FUNCTION__; }

template<class T> inline constinit ComponentType componentType{sizeof(T), elementSizeOf<T>(), signatureOf<T>()};
template<class T> inline constexpr ComponentType& componentType<const T> = componentType<T>;

// The name of the type as the code has it, for messages.
struct TypeName {
    char text[64];
};
TypeName nameOf(const ComponentType& type);
