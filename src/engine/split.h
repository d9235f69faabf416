/*
 * Cuts a text at a separator into views that point into it, so the pieces are good only as long as
 * the text.
 */
#pragma once

#include <string_view>
#include <vector>

// Every piece between the separators, empty ones too.
inline std::vector<std::string_view> split(std::string_view text, std::string_view separator) {
    if (separator.empty()) return {text};
    std::vector<std::string_view> pieces;
    for (std::size_t begin = 0;;) {
        const std::size_t end = text.find(separator, begin);
        // For the last piece `end` is npos, and `substr` cuts the huge length at the text's end.
        // "a,,b" gives "a", "" and "b".
        pieces.push_back(text.substr(begin, end - begin));
        if (end == text.npos) return pieces;
        begin = end + separator.size();
    }
}

inline std::vector<std::string_view> splitWithoutEmpty(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> pieces = split(text, separator);
    std::erase(pieces, std::string_view());
    return pieces;
}
