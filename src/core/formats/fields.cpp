#include "core/formats/fields.h"

#include "core/formats/data_error.h"

#include <charconv>
#include <cmath>

namespace json {

std::vector<Field> listFields(const void* record, std::string_view names, std::initializer_list<FieldValue> values) {
    std::vector<Field> fields;
    for (const FieldValue& value : values) {
        const std::size_t end = std::min(names.find(','), names.size());
        const auto offset = static_cast<const char*>(value.address) - static_cast<const char*>(record);
        fields.push_back({names.substr(0, end), std::size_t(offset), value.read, value.write});
        names.remove_prefix(std::min(names.find_first_not_of(", ", end), names.size()));
    }
    return fields;
}

// Texts mostly hold their members in the order of the fields, so the search goes on where the last one ended.
void readFields(const std::vector<Field>& fields, const Json& from, void* record) {
    std::size_t next = 0;
    for (const auto& [name, value] : readObject(from)) {
        for (std::size_t tried = 0; tried < fields.size(); ++tried, ++next) {
            if (next == fields.size()) next = 0;
            if (fields[next].name != name) continue;
            try {
                fields[next].read(value, static_cast<char*>(record) + fields[next].offset);
            } catch (const DataError& error) {
                throw DataError(name + ": " + error.what());
            }
            ++next;
            break;
        }
    }
}

Json writeFields(const std::vector<Field>& fields, const void* record) {
    JsonObject object;
    object.reserve(fields.size());
    for (const Field& field : fields)
        object.emplace_back(field.name, field.write(static_cast<const char*>(record) + field.offset));
    return object;
}

bool readTruth(const Json& from) {
    if (const bool* truth = from.truth()) return *truth;
    if (const std::int64_t* number = from.integer()) return *number;
    throw DataError("is neither true nor false");
}

// A text that holds a number serves as one.
double readFraction(const Json& from) {
    if (const std::int64_t* number = from.integer()) return double(*number);
    if (const double* fraction = from.fraction()) return *fraction;
    if (const std::string* text = from.string()) {
        double number = 0;
        const char* end = text->data() + text->size();
        if (const auto read = std::from_chars(text->data(), end, number); read.ec == std::errc() && read.ptr == end)
            return number;
    }
    throw DataError("is no number");
}

std::int64_t readInteger(const Json& from, std::int64_t least, std::int64_t most) {
    std::int64_t number = 0;
    if (const std::int64_t* integer = from.integer()) {
        number = *integer;
    } else if (const bool* truth = from.truth()) {
        number = *truth;
    } else {
        const double fraction = std::nearbyint(readFraction(from));
        if (!(std::abs(fraction) < 0x1p63)) throw DataError("is too large a number");
        number = std::int64_t(fraction);
    }
    if (number < least || number > most) throw DataError("is too large a number");
    return number;
}

std::string readText(const Json& from) {
    if (const std::string* text = from.string()) return *text;
    if (from.isNull()) return {};
    if (from.list() || from.object()) throw DataError("is no text");
    return from.text();
}

std::int64_t readKey(std::string_view text, std::int64_t least, std::int64_t most) {
    std::int64_t key = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), key);
    if (read.ec != std::errc() || read.ptr != text.data() + text.size()) throw DataError("has a key that is no number");
    if (key < least || key > most) throw DataError("has a key that is too large a number");
    return key;
}

const JsonList& readList(const Json& from) {
    static const JsonList none;
    if (const JsonList* list = from.list()) return *list;
    if (from.isNull()) return none;
    throw DataError("is no list");
}

// Some servers write a map without entries as an empty list.
const JsonObject& readObject(const Json& from) {
    static const JsonObject none;
    if (const JsonObject* object = from.object()) return *object;
    if (from.isNull() || (from.list() && from.list()->empty())) return none;
    throw DataError("is no object");
}

} // namespace json
