#include "moment.h"

#include "core/dates.h"

#include <charconv>

namespace Tables {

// Takes a number off the front of the text.
static std::optional<std::int64_t> takeNumber(std::string_view& text) {
    std::int64_t number;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) return {};
    text.remove_prefix(std::size_t(end - text.data()));
    return number;
}

static bool take(std::string_view& text, std::string_view word) {
    if (!text.starts_with(word)) return false;
    text.remove_prefix(word.size());
    return true;
}

std::optional<std::int64_t> readMoment(std::string_view text, std::int64_t today) {
    if (!take(text, "today")) {
        const std::optional<std::int64_t> seconds = takeNumber(text);
        return text.empty() ? seconds : std::nullopt;
    }
    std::int64_t time = today;
    if (text.starts_with('+') || text.starts_with('-')) {
        take(text, "+");
        const std::optional<std::int64_t> days = takeNumber(text);
        if (!days) return {};
        time += *days * daySeconds;
    }
    if (take(text, " ")) {
        const std::optional<std::int64_t> hours = takeNumber(text);
        if (!hours || !take(text, ":") || text.size() != 2) return {};
        const std::optional<std::int64_t> minutes = takeNumber(text);
        if (!minutes || *hours < 0 || *hours > 23 || *minutes < 0 || *minutes > 59) return {};
        time += *hours * hourSeconds + *minutes * 60;
    }
    return text.empty() ? std::optional(time) : std::nullopt;
}

}
