#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A value of a MessagePack document that is neither list nor map.
struct MsgpackValue {
    // A Huge number is one above the largest 64-bit int; it has a fraction only.
    enum Kind { Nil, Bool, Int, Huge, Float, Text, Binary, Extension };

    Kind kind = Nil;
    std::int64_t number = 0; // also the truth of a Bool and the type of an Extension
    double fraction = 0;     // of every kind of number
    std::string_view bytes;  // of Text, Binary and Extension, good while the document is
};

// Hears a document in its order; keys and values of a map come in turn. It throws a DataError to end the reading.
class MsgpackVisitor {
public:
    virtual void value(const MsgpackValue& value) = 0;
    virtual void beginMap() = 0;
    virtual void endMap() = 0;
    virtual void beginList() = 0;
    virtual void endList() = 0;

protected:
    ~MsgpackVisitor() = default;
};

// Reads bytes that must be one whole document. Nothing is reserved for what they only announce.
void readMsgpack(std::string_view bytes, MsgpackVisitor& visitor);

// Writes the shortest form of everything.
class MsgpackWriter {
public:
    std::string bytes;

    void nil();
    void boolean(bool value);
    void integer(std::int64_t value);
    void number(float value);
    void number(double value);
    void text(std::string_view value);
    void extension(std::int8_t type, std::string_view value);
    // Followed by so many pairs of key and value, or values.
    void map(std::uint32_t pairs);
    void list(std::uint32_t values);
};
