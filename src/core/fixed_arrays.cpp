/*
 * Reads a configured list of ids and shares into the sixteen places of a `Fixed16Int2s`.
 */
#include "core/fixed_arrays.h"

#include "core/texts/str_parser.h"

static_assert(sizeof(Int6) == 24 && sizeof(Fixed16Int2s) == 128, "the battle's stored records hold these bytes");

// An empty entry counts as one, too: it has no id and the whole share.
template<> Fixed16Int2s Fixed16Int2s::Parse(std::string_view text) {
    Fixed16Int2s shares;
    const std::vector<std::string_view> entries = StrParser::Split(text, ',');
    int place = 0;
    for (const std::string_view entry : entries) {
        const std::vector<std::string_view> parts = StrParser::Split(entry, ':');
        const int id = StrParser::number<int>(parts[0]);
        // The divisor counts all entries: "1001,1002,1003" gives each id 100 / 3 = 33, and entries
        // behind the sixteenth lower the shares though `set` drops them.
        if (parts.size() > 1)
            shares.set(++place, {id, StrParser::number<int>(parts[1])});
        else
            shares.set(++place, {id, entry.empty() ? 100 : 100 / int(entries.size())});
    }
    return shares;
}
