#include "core/formats/msgpack.h"

#include "core/formats/data_error.h"

#include <bit>
#include <limits>

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

// No document of ours is a tenth as deep.
static constexpr int deepestPacked = 100;

namespace {

// The library's names for what a document consists of, in ours.
struct Listener : msgpack::null_visitor {
    explicit Listener(MsgpackVisitor& visitor) : visitor(visitor) {}

    MsgpackVisitor& visitor;
    int depth = 0;

    bool tell(MsgpackValue value) {
        visitor.value(value);
        return true;
    }
    void deeper() {
        if (++depth > deepestPacked) throw DataError("the document is nested too deeply");
    }

    bool visit_nil() { return tell({}); }
    bool visit_boolean(bool value) { return tell({MsgpackValue::Bool, value, 0, {}}); }
    bool visit_positive_integer(std::uint64_t value) {
        const bool huge = value > std::uint64_t(std::numeric_limits<std::int64_t>::max());
        return tell({huge ? MsgpackValue::Huge : MsgpackValue::Int, std::int64_t(value), double(value), {}});
    }
    bool visit_negative_integer(std::int64_t value) { return tell({MsgpackValue::Int, value, double(value), {}}); }
    bool visit_float32(float value) { return tell({MsgpackValue::Float, 0, value, {}}); }
    bool visit_float64(double value) { return tell({MsgpackValue::Float, 0, value, {}}); }
    bool visit_str(const char* text, std::uint32_t size) { return tell({MsgpackValue::Text, 0, 0, {text, size}}); }
    bool visit_bin(const char* data, std::uint32_t size) { return tell({MsgpackValue::Binary, 0, 0, {data, size}}); }
    bool visit_ext(const char* data, std::uint32_t size) {
        return tell({MsgpackValue::Extension, std::int8_t(data[0]), 0, {data + 1, size - 1}});
    }
    bool start_map(std::uint32_t) { return deeper(), visitor.beginMap(), true; }
    bool end_map() { return --depth, visitor.endMap(), true; }
    bool start_array(std::uint32_t) { return deeper(), visitor.beginList(), true; }
    bool end_array() { return --depth, visitor.endList(), true; }
};

// Appends what the library packs.
struct PackedOutput {
    std::string& bytes;
    void write(const char* data, std::size_t size) { bytes.append(data, size); }
};

template<class Pack> void packInto(std::string& bytes, Pack pack) {
    PackedOutput output{bytes};
    msgpack::packer<PackedOutput> packer(output);
    pack(packer);
}

} // namespace

void readMsgpack(std::string_view bytes, MsgpackVisitor& visitor) {
    Listener listener(visitor);
    std::size_t read = 0;
    if (bytes.empty() || !msgpack::parse(bytes.data(), bytes.size(), read, listener))
        throw DataError("the document is damaged or cut off at byte " + std::to_string(read));
    if (read != bytes.size()) throw DataError("the document ends at byte " + std::to_string(read) + ", its data go on");
}

void MsgpackWriter::nil() {
    packInto(bytes, [](auto& to) { to.pack_nil(); });
}

void MsgpackWriter::boolean(bool value) {
    packInto(bytes, [&](auto& to) { value ? to.pack_true() : to.pack_false(); });
}

void MsgpackWriter::integer(std::int64_t value) {
    packInto(bytes, [&](auto& to) { to.pack_int64(value); });
}

// The library would turn 2.0 into the int 2.
template<class Bits> static void appendFraction(std::string& bytes, char mark, Bits bits) {
    bytes += mark;
    for (int shift = sizeof(Bits) * 8 - 8; shift >= 0; shift -= 8) bytes += char(bits >> shift);
}

void MsgpackWriter::number(float value) { appendFraction(bytes, '\xCA', std::bit_cast<std::uint32_t>(value)); }
void MsgpackWriter::number(double value) { appendFraction(bytes, '\xCB', std::bit_cast<std::uint64_t>(value)); }

void MsgpackWriter::text(std::string_view value) {
    packInto(bytes, [&](auto& to) {
        to.pack_str(std::uint32_t(value.size()));
        to.pack_str_body(value.data(), std::uint32_t(value.size()));
    });
}

void MsgpackWriter::extension(std::int8_t type, std::string_view value) {
    packInto(bytes, [&](auto& to) {
        to.pack_ext(value.size(), type);
        to.pack_ext_body(value.data(), std::uint32_t(value.size()));
    });
}

void MsgpackWriter::map(std::uint32_t pairs) {
    packInto(bytes, [&](auto& to) { to.pack_map(pairs); });
}

void MsgpackWriter::list(std::uint32_t values) {
    packInto(bytes, [&](auto& to) { to.pack_array(values); });
}
