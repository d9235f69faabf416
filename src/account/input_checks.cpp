/*
 * Checks what is typed into the account panels and gives the error text, or an empty one if the
 * input passes. The inspections share check, which handles empty input and leaves the rest to a
 * predicate. Names, passwords and codes are examined as UTF-16 units, so a character outside the
 * basic plane counts as two. Identity numbers go through length, digits, region and birth date,
 * and the longer form also through its check character.
 */
#include "account/input_checks.h"

#include "core/texts/utf16.h"

#include <algorithm>
#include <chrono>

static bool isDigit(char16_t c) { return c >= '0' && c <= '9'; }

static bool isBlank(char16_t c) {
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xa0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200a) ||
        c == 0x2028 || c == 0x2029 || c == 0x202f || c == 0x205f || c == 0x3000;
}

static bool isLatin(char16_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '.' || isBlank(c); }
static bool isChinese(char16_t c) { return c >= 0x4e00 && c <= 0x9fa5; }

// Six of a kind in a row, wherever they stand.
static bool hasSix(std::string_view text, bool (*isOne)(char16_t)) {
    int row = 0;
    // The count falls back to 0 at each character that does not fit: "12a345678" passes for digits
    // at the 8, the sixth after the a.
    return std::ranges::any_of(toUtf16(text), [&](char16_t c) { return (row = isOne(c) ? row + 1 : 0) == 6; });
}

static bool isPassword(std::string_view text) {
    return hasSix(text, [](char16_t c) { return !isBlank(c); });
}

static std::string check(
    std::string_view text, const char* empty, const char* wrong, bool (*isRight)(std::string_view)) {
    // The predicates never see an empty text. That matters for those built on all_of, which is
    // true for an empty range.
    if (text.empty()) return empty;
    return isRight(text) ? "" : wrong;
}

std::string RegexInspection::AccountInspection(std::string_view account) {
    return check(account, "手机号不能为空", "手机号错误，请输入正确手机号！", [](std::string_view text) {
        // Takes 11 digits, or 12 if the first is a 0.
        return std::ranges::all_of(text, isDigit) && (text.size() == 11 || (text.size() == 12 && text[0] == '0'));
    });
}

std::string RegexInspection::PassWordInspection(std::string_view passWord) {
    return check(passWord, "密码不能为空", "密码格式错误，请输入6～20位非空字符！", isPassword);
}

std::string RegexInspection::OldPassWordInspection(std::string_view passWord) {
    return check(passWord, "旧密码不能为空", "旧密码格式错误，请输入6～20位非空字符！", isPassword);
}

std::string RegexInspection::CodeInspection(std::string_view code) {
    return check(code, "验证码不能为空", "验证码错误！", [](std::string_view text) { return hasSix(text, isDigit); });
}

std::string RegexInspection::NameInspection(std::string_view realName) {
    return check(realName, "姓名不能为空", "姓名错误！", [](std::string_view text) {
        const std::u16string name = toUtf16(text);
        return name.size() <= 20 && (std::ranges::all_of(name, isChinese) || std::ranges::all_of(name, isLatin));
    });
}

std::string RegexInspection::IDCardInspection(std::string_view code) {
    return check(code, "身份证号不能为空", "身份证号错误！", IDCardValidation::CheckIDCard);
}

static constexpr int provinces[]{11, 12, 13, 14, 15, 21, 22, 23, 31, 32, 33, 34, 35, 36, 37, 41, 42, 43, 44, 45, 46, 50,
    51, 52, 53, 54, 61, 62, 63, 64, 65, 71, 81, 82, 91};

// Expects digits only and does not guard against overflow; the callers pass two or four of them.
static int number(std::string_view digits) {
    int value = 0;
    for (const char digit : digits) value = value * 10 + digit - '0';
    return value;
}

static bool isDate(int year, std::string_view monthAndDay) {
    using namespace std::chrono;
    // ok() knows the lengths of months and leap years: "0230" fails in any year, "0229" outside
    // leap years.
    return year > 0 &&
        year_month_day(std::chrono::year(year), month(unsigned(number(monthAndDay.substr(0, 2)))),
            day(unsigned(number(monthAndDay.substr(2)))))
            .ok();
}

// Each digit has a weight; the sum leaves a remainder that the last character must answer.
static char checkCharacter(std::string_view digits) {
    int sum = 0;
    // The weights are powers of two modulo 11: 7 for the first digit, then 9, 10, 5 and so on,
    // down to 2 for the last.
    for (std::size_t i = 0; i < 17; ++i) sum += (digits[i] - '0') * ((1 << (17 - i)) % 11);
    // The remainder is an index into this string: 0 asks for '1', 2 for 'x' and 10 for '2'.
    return "10x98765432"[sum % 11];
}

bool IDCardValidation::CheckIDCard(std::string_view idNumber) {
    const bool isNew = idNumber.size() == 18;
    if (!isNew && idNumber.size() != 15) return false;
    const std::string_view digits = idNumber.substr(0, isNew ? 17 : 15);
    // Must come before number and checkCharacter, which compute with the characters as digits.
    if (!std::ranges::all_of(digits, isDigit) || digits[0] == '0') return false;
    if (!std::ranges::count(provinces, number(digits.substr(0, 2)))) return false;
    // The older form leaves the century out: its holders were born before 2000.
    if (!isNew) return isDate(1900 + number(digits.substr(6, 2)), digits.substr(8, 4));
    // Either case of the x is accepted, as checkCharacter gives the small one.
    const char last = idNumber[17] == 'X' ? 'x' : idNumber[17];
    return isDate(number(digits.substr(6, 4)), digits.substr(10, 4)) && last == checkCharacter(digits);
}
