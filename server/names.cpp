#include "server/names.h"

#include "core/texts/str_parser.h"
#include "server/command.h"
#include "server/rivals.h"

#include <algorithm>

namespace StandIn {

static std::vector<std::string> forbidden;

void setForbiddenWords(const std::string& commaList) {
    forbidden.clear();
    for (const std::string_view word : StrParser::Split(commaList, ','))
        if (!word.empty()) forbidden.emplace_back(word);
}

constexpr std::size_t longest = 36; // bytes: twelve Chinese characters

// By a player, or by a rival who stands in the rankings beside them.
static bool isTaken(const std::string& name) {
    const auto isRival = [&](const Rival& rival) { return rival.record.player.baseInfo.name == name; };
    return Players::isNameTaken(name) || std::ranges::any_of(rivals(), isRival);
}

void checkName(const std::string& name) {
    require(!StrParser::Trim(name).empty() && name.size() <= longest, ErrCode::paras_err);
    for (const std::string& word : forbidden) require(name.find(word) == name.npos, ErrCode::sensword_msg);
    require(!isTaken(name), ErrCode::user_nicknameexist);
}

std::string freeName(std::string wish) {
    if (wish.empty() || wish.size() > longest) wish = "无名侠客";
    std::string name = wish;
    for (int number = 2; isTaken(name); ++number) name = wish + std::to_string(number);
    return name;
}

}
