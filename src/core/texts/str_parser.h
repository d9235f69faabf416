#pragma once

#include "core/texts/enum_names.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Texts that stand for numbers and lists, as the cells of the game's data hold them.
//
// White space around a number and a sign are allowed; everything else must belong to it: "12.0" is no int. The decimal
// mark is "." everywhere. Numbers are ints of 8 to 64 bits, float, double, bool ("true", "False") and text itself;
// also a DateTime and the types of core/texts/exact_values.h can be read.
namespace StrParser {

// What stands between pieces: one character or several.
struct Separator {
    Separator(char sign) : text(1, sign) {}
    Separator(const char* text) : text(text) {}
    Separator(std::string_view text) : text(text) {}

    std::string text;
};

std::string_view Trim(std::string_view text);
// Every piece between the separators, empty ones too.
std::vector<std::string_view> Split(std::string_view text, const Separator& separator);

template<class T> std::optional<T> TryParse(std::string_view text);
// Throws a DataError when the text is no T.
template<class T> T Parse(std::string_view text);
// The same for numbers, and 0 when the text is none.
template<class T> T number(std::string_view text) { return TryParse<T>(text).value_or(T()); }
// The pieces that are a T; there are none in an empty text, or without a separator.
template<class T> std::vector<T> Explode(std::string_view text, const Separator& separator);

template<class T> using Pairs = std::vector<std::pair<T, T>>;
using IntPairs = Pairs<int>;
// Pairs of values; pieces that are not exactly two of them are passed over.
template<class T>
Pairs<T> TuplesX(std::string_view text, const Separator& outerSeperator, const Separator& innerSeperator);

// A cell that has been read before. Its lists are made once and stay as long as the thread that read them.
class ParseableString {
public:
    explicit ParseableString(std::string_view text) : str(text) {}

    const std::vector<int>& CommaInt();            // 12,15
    const std::vector<float>& CommaFloat();        // 0.5,2
    const std::vector<int>& UnderScore_int();      // 1_2_3
    const std::vector<std::string>& CommaString(); // a,,b: every piece, empty ones too
    const std::vector<std::string>& UnderScore_str();
    const std::vector<float>& UnderScore_float();
    const IntPairs& CommaSemicolon_IntTuples(); // 2,100;1,5000
    const Pairs<std::string>& CommaSemicolon_StringTuples();
    const IntPairs& ColonIntTuplesSeperatedWithComma(); // 3:50,7:20

    double Double() const { return Parse<double>(str); }
    float Float() const { return Parse<float>(str); }

    // These are read anew each time.
    template<class T> Pairs<T> TuplesX(const Separator& outerSeperator, const Separator& innerSeperator) const {
        return StrParser::TuplesX<T>(str, outerSeperator, innerSeperator);
    }
    template<class Enum> Enum AsEnum(Enum other) const { return parseEnum(str, other); }
    template<class Enum> std::vector<Enum> CommaEnum() const {
        std::vector<Enum> values;
        for (const std::string_view piece : Split(str, ','))
            if (const std::optional<Enum> value = parseEnum<Enum>(piece)) values.push_back(*value);
        return values;
    }

    const std::string str;

private:
    std::unique_ptr<const std::vector<int>> commaInts, underscoreInts;
    std::unique_ptr<const std::vector<float>> commaFloats, underscoreFloats;
    std::unique_ptr<const std::vector<std::string>> commaTexts, underscoreTexts;
    std::unique_ptr<const IntPairs> commaPairs, colonPairs;
    std::unique_ptr<const Pairs<std::string>> textPairs;
};

// Cells are few and read often, so each text is kept with what was read from it. Threads share nothing here.
ParseableString& Parser(std::string_view text);

} // namespace StrParser
