#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

class Json;
using JsonList = std::vector<Json>;
using JsonObject = std::vector<std::pair<std::string, Json>>; // in the order of the text

// A JSON value that has no type of its own here: a reply before anybody knows what it is, the arguments of a command.
// Records are read and written by their FIELDS (core/formats/fields.h).
class Json {
public:
    // None of these is inline: the variant would cost every file that knows a record half a second to compile.
    Json(); // null
    Json(std::nullptr_t) : Json() {}
    Json(bool truth);
    Json(std::int64_t number);
    template<class T>
    requires std::integral<T> || std::is_enum_v<T> Json(T number) : Json(std::int64_t(number)) {}
    Json(double number);
    Json(float number);
    Json(const char* text) : Json(std::string(text)) {}
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(std::string text);
    Json(JsonList list);
    Json(JsonObject object);
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();

    // Throws a DataError for anything that is not one whole JSON text.
    static Json parse(std::string_view text);
    // Without white space; only what must be escaped is.
    std::string text() const;

    bool isNull() const { return value.index() == 0; }
    const bool* truth() const { return std::get_if<bool>(&value); }
    const std::int64_t* integer() const { return std::get_if<std::int64_t>(&value); }
    const double* fraction() const { return std::get_if<double>(&value); }
    const std::string* string() const { return std::get_if<std::string>(&value); }
    const JsonList* list() const { return std::get_if<JsonList>(&value); }
    const JsonObject* object() const { return std::get_if<JsonObject>(&value); }
    JsonList* list() { return std::get_if<JsonList>(&value); }
    JsonObject* object() { return std::get_if<JsonObject>(&value); }

    // What stands under a name or at a place; null when there is nothing.
    const Json& operator[](std::string_view name) const;
    const Json& operator[](std::size_t index) const;
    std::size_t size() const;

    bool operator==(const Json& other) const;

private:
    friend struct JsonBuilder;
    std::variant<std::monostate, bool, std::int64_t, double, std::string, JsonList, JsonObject> value;
};
