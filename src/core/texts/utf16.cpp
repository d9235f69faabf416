#include "core/texts/utf16.h"

#include "engine/utf8.h"

#include <cstdint>

void appendUnits(std::u16string& units, char32_t character) {
    if (character < 0x10000)
        units += char16_t(character);
    else
        units += {char16_t(0xd7c0 + (character >> 10)), char16_t(0xdc00 + (character & 0x3ff))};
}

std::u16string toUtf16(std::string_view text) {
    std::u16string result;
    for (std::size_t at = 0; at < text.size();) appendUnits(result, Utf8::take(text, at).value_or(Utf8::unknown));
    return result;
}

std::string toUtf8(const std::u16string& unitText) {
    std::string result;
    for (std::size_t i = 0; i < unitText.size(); ++i) {
        std::uint32_t code = unitText[i];
        const bool isPair = isHighSurrogate(code) && i + 1 < unitText.size();
        if (isPair) code = 0x10000 + ((code - 0xd800) << 10) + (unitText[++i] - 0xdc00u);
        if (code < 0x80) {
            result += char(code);
            continue;
        }
        const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        result += char((0xff00 >> (more + 1) & 0xff) | code >> 6 * more);
        for (int k = more; k-- > 0;) result += char(0x80 | (code >> 6 * k & 0x3f));
    }
    return result;
}

std::string firstUnits(const std::u16string& text, std::size_t number) {
    const bool cutsPair = number > 0 && number < text.size() && isHighSurrogate(text[number - 1]);
    return toUtf8(text.substr(0, cutsPair ? number - 1 : number));
}
