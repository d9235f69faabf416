#include "server/names.h"

#include "core/texts/str_parser.h"
#include "server/command.h"

namespace StandIn {

static std::vector<std::string> forbidden;

void setForbiddenWords(const std::string& commaList) {
    forbidden.clear();
    for (const std::string_view word : StrParser::Split(commaList, ','))
        if (!word.empty()) forbidden.emplace_back(word);
}

constexpr std::size_t longest = 36; // bytes: twelve Chinese characters

void checkName(const std::string& name) {
    require(!StrParser::Trim(name).empty() && name.size() <= longest, ErrCode::paras_err);
    for (const std::string& word : forbidden) require(name.find(word) == name.npos, ErrCode::sensword_msg);
    require(!Players::isNameTaken(name), ErrCode::user_nicknameexist);
}

std::string freeName(std::string wish) {
    if (wish.empty() || wish.size() > longest) wish = "无名侠客";
    std::string name = wish;
    for (int number = 2; Players::isNameTaken(name); ++number) name = wish + std::to_string(number);
    return name;
}

}
