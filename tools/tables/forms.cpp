#include "forms.h"

#include "game.h"
#include "moment.h"
#include "sheet.h"

#include "core/texts/str_parser.h"

#include <charconv>

namespace Tables {

template<class Number> static bool reads(std::string_view text, Number& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

Form::Form(std::string name, Check check) : description(std::move(name)), single(std::move(check)) {}

Wrong Form::check(std::string_view text, const Game& game) const {
    if (text.empty() || text == "0")
        if (blank) return {};
    if (text.empty()) return {text, "nothing stands here; expected " + description};
    if (single) return {text, single(text, game)};
    std::size_t index = 0;
    for (std::size_t start = 0;; ++index) {
        const std::size_t end = std::min(text.find(separator, start), text.size());
        if (!repeats && index == pieces.size()) return {text.substr(start), "too much; expected " + description};
        if (const Wrong wrong = pieces[repeats ? 0 : index].check(text.substr(start, end - start), game)) return wrong;
        if (end == text.size()) break;
        start = end + 1;
    }
    if (!repeats && index + 1 < pieces.size()) return {text, "too little; expected " + description};
    return {};
}

Form parts(char separator, std::vector<Form> forms) {
    Form form;
    for (const Form& piece : forms) {
        if (!form.description.empty()) form.description += separator;
        form.description += piece.description;
    }
    form.pieces = std::move(forms);
    form.separator = separator;
    return form;
}

Form many(char separator, Form piece) {
    Form form;
    form.description = piece.description + separator + "...";
    form.pieces = {std::move(piece)};
    form.separator = separator;
    form.repeats = true;
    return form;
}

Form maybe(Form form) {
    form.blank = true;
    return form;
}

template<class Number> static Form number(const char* name, Number least, Number most, std::string reason) {
    return {name, [=](std::string_view text, const Game&) {
                Number value;
                return reads(text, value) && value >= least && value <= most ? "" : reason;
            }};
}

const Form text = maybe({"text", [](std::string_view, const Game&) { return ""; }});
const Form whole = number("number", INT_MIN, INT_MAX, "is no whole number");
const Form fraction = number("number", -1e30, 1e30, "is no number");
const Form count = number("count", 1, INT_MAX, "is no count of 1 or more");
const Form percent = number("percent", 0.0, 100.0, "is no percentage from 0 to 100");

Form between(int least, int most) {
    const std::string range = std::to_string(least) + " to " + std::to_string(most);
    return {range, [=](std::string_view text, const Game&) {
                int value;
                return reads(text, value) && value >= least && value <= most ? "" : "is no number from " + range;
            }};
}

Form oneOf(std::vector<std::string> names) {
    return {"name", [names = std::move(names)](std::string_view text, const Game&) {
                for (const std::string& name : names)
                    if (name == text) return std::string();
                return "\"" + std::string(text) + "\" is no word of the game here" + didYouMean(text, names);
            }};
}

Form memberOf(std::string_view members) {
    std::vector<std::string> names;
    for (std::string_view member : StrParser::Split(members, ','))
        names.emplace_back(StrParser::Trim(member.substr(0, member.find('='))));
    return oneOf(std::move(names));
}

const Form drawing("drawing", [](std::string_view text, const Game& game) {
    if (game.drawings.contains(text)) return std::string();
    return "there is no drawing \"" + std::string(text) + "\"" + didYouMean(text, game.drawings);
});

// Under any other name, the list of portraits would not know it for the one in use.
const Form portrait("portrait", [](std::string_view text, const Game& game) {
    if (game.portraits.contains(text)) return std::string();
    return "players can choose no portrait \"" + std::string(text) + "\"" + didYouMean(text, game.portraits);
});

const Form moment("moment", [](std::string_view text, const Game&) {
    return readMoment(text, 0) ? "" : "is no time; write today, today+7 or today+7 20:00";
});

Form rowOf(std::string table, std::string column) {
    const std::string name = table;
    return {name, [table = std::move(table), column = std::move(column)](std::string_view text, const Game& game) {
                return game.has(table, column, text)
                    ? std::string()
                    : "the table " + table + " has no " + (column.empty() ? "row" : column) + " " + std::string(text);
            }};
}

}
