#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Tables {

class Game;

// The first thing that is wrong in a cell: a piece of its text and the reason. No reason: all is well.
struct Wrong {
    std::string_view part;
    std::string reason;

    explicit operator bool() const { return !reason.empty(); }
};

// What may stand in a cell. Small forms make larger ones: many(';', parts(',', {item, count})) is a list of rewards.
class Form {
public:
    using Check = std::function<std::string(std::string_view part, const Game& game)>;

    // A value without separators. The check gives the reason why a text is none, or nothing.
    Form(std::string name, Check check);

    Wrong check(std::string_view text, const Game& game) const;
    // As a person reads it: "item,count;..."
    const std::string& name() const { return description; }

    friend Form parts(char separator, std::vector<Form> forms);
    friend Form many(char separator, Form form);
    friend Form maybe(Form form);

private:
    Form() = default;

    std::string description;
    Check single;
    std::vector<Form> pieces;
    char separator = 0;
    bool repeats = false, blank = false;
};

// One value of each form, joined by the separator.
Form parts(char separator, std::vector<Form> forms);
// Any number of values, but at least one.
Form many(char separator, Form form);
// The cell may be blank, and a number 0, which then stands for none.
Form maybe(Form form);

// Plain values.
extern const Form text, whole, fraction, count, percent, drawing, portrait, moment;
Form between(int least, int most);
Form oneOf(std::vector<std::string> names);
// A member of an enumeration, given as its declaration: "red, green, blue = 7".
Form memberOf(std::string_view members);
// The key of a row of another table, or what one of its columns holds.
Form rowOf(std::string table, std::string column = {});

}
