#include "core/formats/json.h"

#include "core/formats/data_error.h"
#include "core/texts/utf16.h"

#include <charconv>
#include <cmath>

#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>
#include <rapidjson/writer.h>

// No text of ours is a tenth as deep.
static constexpr std::size_t deepest = 200;
// A whole player has some thousand values. Compressed, a small answer can hold millions, which would fill a phone's
// memory.
static constexpr std::size_t mostValues = 1'000'000;

static const Json null;

Json::Json() = default;
Json::Json(bool truth) : value(truth) {}
Json::Json(std::int64_t number) : value(number) {}
Json::Json(double number) : value(number) {}
Json::Json(std::string text) : value(std::move(text)) {}
Json::Json(JsonList list) : value(std::move(list)) {}
Json::Json(JsonObject object) : value(std::move(object)) {}
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;

bool Json::operator==(const Json& other) const { return value == other.value; }

// Hears a text in its order and builds the value.
struct JsonBuilder {
    Json result;
    std::vector<Json*> open; // the lists and objects around the place where the next value goes
    std::string name;
    std::size_t values = 0;

    Json* put(Json value) {
        if (++values > mostValues) return nullptr;
        if (open.empty()) return &(result = std::move(value));
        if (JsonList* list = open.back()->list()) return &list->emplace_back(std::move(value));
        return &open.back()->object()->emplace_back(std::move(name), std::move(value)).second;
    }
    bool begin(Json container) {
        Json* place = open.size() == deepest ? nullptr : put(std::move(container));
        if (place) open.push_back(place);
        return place;
    }

    bool Null() { return put({}); }
    bool Bool(bool truth) { return put(truth); }
    bool Int(int number) { return put(number); }
    bool Uint(unsigned number) { return put(number); }
    bool Int64(std::int64_t number) { return put(number); }
    bool Uint64(std::uint64_t number) { return number <= INT64_MAX ? put(std::int64_t(number)) : put(double(number)); }
    bool Double(double number) { return put(number); }
    bool RawNumber(const char*, unsigned, bool) { return false; }
    bool String(const char* text, unsigned size, bool) { return put(std::string_view(text, size)); }
    bool Key(const char* text, unsigned size, bool) { return name.assign(text, size), true; }
    bool StartObject() { return begin(JsonObject()); }
    bool EndObject(unsigned) { return open.pop_back(), true; }
    bool StartArray() { return begin(JsonList()); }
    bool EndArray(unsigned) { return open.pop_back(), true; }
};

static constexpr std::size_t escapeSize = 6; // \u and four digits

// The unit that is written as an escape at a place; 0 when something else stands there.
static char32_t escapeAt(std::string_view text, std::size_t at) {
    if (at + escapeSize > text.size() || !text.substr(at).starts_with("\\u")) return 0;
    unsigned unit = 0;
    const char* end = text.data() + at + escapeSize;
    return std::from_chars(text.data() + at + 2, end, unit, 16).ptr == end ? unit : 0;
}

// A name that was cut inside an emoji ends in half a pair of units, for which the library would refuse the whole text.
static std::string withoutHalfPairs(std::string_view json) {
    std::string text(json);
    for (std::size_t at = 0; (at = text.find('\\', at)) != text.npos; at += 2) {
        const char32_t unit = escapeAt(text, at);
        if (isHighSurrogate(unit) && isLowSurrogate(escapeAt(text, at + escapeSize)))
            at += escapeSize;
        else if (isHighSurrogate(unit) || isLowSurrogate(unit))
            text.replace(at, escapeSize, "\\uFFFD");
    }
    return text;
}

Json Json::parse(std::string_view json) {
    const std::string text = withoutHalfPairs(json);
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    JsonBuilder builder;
    const auto parsed = reader.Parse<rapidjson::kParseIterativeFlag>(stream, builder);
    if (parsed.IsError())
        throw DataError(std::string(rapidjson::GetParseError_En(parsed.Code())) + " (in a JSON text, at byte " +
            std::to_string(parsed.Offset()) + ")");
    return std::move(builder.result);
}

namespace {

struct Output {
    using Ch = char;
    std::string& text;
    void Put(char byte) { text += byte; }
    void Flush() {}
};

using Writer = rapidjson::Writer<Output>;

void write(const Json& json, Writer& to) {
    if (const bool* truth = json.truth()) {
        to.Bool(*truth);
    } else if (const std::int64_t* number = json.integer()) {
        to.Int64(*number);
    } else if (const double* fraction = json.fraction()) {
        if (!to.Double(*fraction)) to.Null(); // JSON knows no infinity
    } else if (const std::string* string = json.string()) {
        to.String(string->data(), unsigned(string->size()));
    } else if (const JsonList* list = json.list()) {
        to.StartArray();
        for (const Json& item : *list) write(item, to);
        to.EndArray();
    } else if (const JsonObject* object = json.object()) {
        to.StartObject();
        for (const auto& [name, item] : *object) {
            to.Key(name.data(), unsigned(name.size()));
            write(item, to);
        }
        to.EndObject();
    } else {
        to.Null();
    }
}

} // namespace

std::string Json::text() const {
    std::string text;
    Output output{text};
    Writer writer(output);
    write(*this, writer);
    return text;
}

// 0.1f is written as 0.1, not as the double that is nearest to it.
Json::Json(float number) : value(double(number)) {
    char text[32];
    const char* end = std::to_chars(text, text + sizeof text, number).ptr;
    if (std::isfinite(number)) std::from_chars(text, end, std::get<double>(value));
}

// Of a name that comes twice, the later value holds.
const Json& Json::operator[](std::string_view name) const {
    if (const JsonObject* members = object())
        for (auto member = members->rbegin(); member != members->rend(); ++member)
            if (member->first == name) return member->second;
    return null;
}

const Json& Json::operator[](std::size_t index) const {
    const JsonList* items = list();
    return items && index < items->size() ? (*items)[index] : null;
}

std::size_t Json::size() const { return list() ? list()->size() : object() ? object()->size() : 0; }
