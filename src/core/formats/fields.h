#pragma once

#include "core/formats/json.h"
#include "core/ordered_map.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Puts a value into a variable of its type, or the other way round. Records are matched by the names of their FIELDS:
// unknown names are passed over, missing ones leave a field as it is. Null gives empty texts, lists, maps and records.
// Throws a DataError that names the field when a value is of another kind.
template<class T> void fromJson(const Json& from, T& to);
template<class T> Json toJson(const T& from);

template<class T> T fromJson(const Json& from) {
    T to{};
    fromJson(from, to);
    return to;
}

namespace json {

struct Field {
    std::string_view name;
    std::size_t offset;
    void (*read)(const Json& from, void* to);
    Json (*write)(const void* from);
};

// A field as FIELDS hands it over: its address, and what its type knows of JSON.
struct FieldValue {
    template<class T> FieldValue(const T& value)
        : address(&value)
        , read([](const Json& from, void* to) { fromJson(from, *static_cast<T*>(to)); })
        , write([](const void* from) { return toJson(*static_cast<const T*>(from)); }) {}

    const void* address;
    void (*read)(const Json& from, void* to);
    Json (*write)(const void* from);
};

std::vector<Field> listFields(const void* record, std::string_view names, std::initializer_list<FieldValue> values);
void readFields(const std::vector<Field>& fields, const Json& from, void* record);
Json writeFields(const std::vector<Field>& fields, const void* record);

bool readTruth(const Json& from);
std::int64_t readInteger(const Json& from, std::int64_t least, std::int64_t most);
double readFraction(const Json& from);
std::string readText(const Json& from);
std::int64_t readKey(std::string_view text, std::int64_t least, std::int64_t most);
const JsonList& readList(const Json& from);
const JsonObject& readObject(const Json& from);

// The numbers of JSON that a type has room for.
template<class T> constexpr std::int64_t least = std::numeric_limits<T>::min();
template<class T>
constexpr auto most = std::int64_t(std::min(std::uintmax_t(std::numeric_limits<T>::max()), std::uintmax_t(INT64_MAX)));

template<class Key> Key keyAs(std::string_view text) {
    if constexpr (std::is_same_v<Key, std::string>)
        return Key(text);
    else if constexpr (std::is_enum_v<Key>)
        return Key(keyAs<std::underlying_type_t<Key>>(text));
    else
        return Key(readKey(text, least<Key>, most<Key>));
}

template<class T> const std::vector<Field>& fieldsOf() {
    static const std::vector<Field> fields = T().fields();
    return fields;
}

template<class T> struct Parts; // what a container consists of
template<class T> struct Parts<std::vector<T>> { using Item = T; };
template<class K, class V> struct Parts<OrderedMap<K, V>> {
    using Key = K;
    using Value = V;
};
template<class T> struct Parts<std::optional<T>> {
    using Inner = T;
    static T& fill(std::optional<T>& empty) { return empty.emplace(); }
};
template<class T> struct Parts<std::shared_ptr<T>> {
    using Inner = T;
    static T& fill(std::shared_ptr<T>& empty) { return *(empty = std::make_shared<T>()); }
};

template<class T>
concept Record = requires(const T& record) {
    record.fields();
};
template<class T>
concept List = requires {
    typename Parts<T>::Item;
};
template<class T>
concept Map = requires {
    typename Parts<T>::Key;
};
template<class T>
concept Maybe = requires {
    typename Parts<T>::Inner;
};

} // namespace json

// The fields of a record under their names in JSON, in the order in which they are written. It is a template so
// that only a file that reads or writes the record compiles its JSON; a record inside a function can have none.
#define FIELDS(...)                                                                                                    \
    template<class Value = json::FieldValue> std::vector<json::Field> fields() const {                                 \
        return json::listFields(this, #__VA_ARGS__, std::initializer_list<Value>{__VA_ARGS__});                        \
    }

template<class T> void fromJson(const Json& from, T& to) {
    if constexpr (std::is_same_v<T, Json>) {
        to = from;
    } else if constexpr (std::is_same_v<T, bool>) {
        to = json::readTruth(from);
    } else if constexpr (std::is_enum_v<T>) {
        to = T(fromJson<std::underlying_type_t<T>>(from));
    } else if constexpr (std::is_integral_v<T>) {
        to = T(json::readInteger(from, json::least<T>, json::most<T>));
    } else if constexpr (std::is_floating_point_v<T>) {
        to = T(json::readFraction(from));
    } else if constexpr (std::is_same_v<T, std::string>) {
        to = json::readText(from);
    } else if constexpr (json::Record<T>) {
        json::readFields(json::fieldsOf<T>(), from, &to);
    } else if constexpr (json::List<T>) {
        to.clear();
        for (const Json& item : json::readList(from)) to.push_back(fromJson<typename json::Parts<T>::Item>(item));
    } else if constexpr (json::Map<T>) {
        using Key = typename json::Parts<T>::Key;
        to.clear();
        for (const auto& [name, item] : json::readObject(from)) fromJson(item, to[json::keyAs<Key>(name)]);
    } else {
        static_assert(json::Maybe<T>, "JSON knows nothing like this type");
        to = {};
        if (!from.isNull()) fromJson(from, json::Parts<T>::fill(to));
    }
}

template<class T> Json toJson(const T& from) {
    if constexpr (json::Record<T>) {
        return json::writeFields(json::fieldsOf<T>(), &from);
    } else if constexpr (json::List<T>) {
        JsonList list;
        list.reserve(from.size());
        for (const auto& item : from) list.push_back(toJson(item));
        return list;
    } else if constexpr (json::Map<T>) {
        JsonObject object;
        object.reserve(from.size());
        for (const auto& [key, item] : from) {
            if constexpr (std::is_convertible_v<decltype(key), std::string>)
                object.emplace_back(key, toJson(item));
            else
                object.emplace_back(std::to_string(std::int64_t(key)), toJson(item));
        }
        return object;
    } else if constexpr (json::Maybe<T>) {
        return from ? toJson(*from) : Json();
    } else {
        return Json(from);
    }
}
