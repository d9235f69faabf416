#pragma once

#include <string>
#include <string_view>

// The markup with which windows colour and size parts of their texts.
namespace WindowsTextColorConst {

inline constexpr std::string_view ColorEnd = "</color>", SizeEnd = "</size>", mColorRed = "<color=#ff0000>",
                                  mColorGa = "<color=#563e2a>", mColorWhite = "<color=#FFFFFF>",
                                  mColorBlack = "<color=#000000>", mColorLightBlue = "<color=#4294C6FF>",
                                  mQuality_purple = "<color=#da32e8>", mQuality_Blue = "<color=#02dcff>",
                                  mQuality_Green = "<color=#17fd65>", mQuality_White = "<color=#ffffff>",
                                  mColor_gray = "<color=#ababab>", mQuality_yellow = "<color=#ecb443>",
                                  mQuality_red = "<color=#d95e51>", mQuality_Orange = "<color=#e68a5a>",
                                  mFontSize24 = "<size=24>", mFontSize36 = "<size=36>";

// A text from outside, such as a player's name, amid markup: a character that nobody sees keeps each "<" from opening a
// tag.
inline std::string Plain(std::string_view text) {
    std::string safe;
    for (const char c : text) safe.append(c == '<' ? "<\1" : std::string(1, c));
    return safe;
}

inline std::string GetColorText(std::string_view colorText, std::string_view text) {
    return std::string(colorText).append(text).append(ColorEnd);
}
inline std::string GetSizeText(std::string_view sizeText, std::string_view text) {
    return std::string(sizeText).append(text).append(SizeEnd);
}
inline std::string GetSizeColorText(std::string_view colorText, std::string_view sizeText, std::string_view text) {
    return std::string(colorText).append(sizeText).append(text).append(SizeEnd).append(ColorEnd);
}

}
