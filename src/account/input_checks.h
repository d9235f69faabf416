#pragma once

#include "core/formats/digest.h"

#include <string>
#include <string_view>

// What a player types into the account panels. Each check gives the text for the error line, empty when all is well.
namespace RegexInspection {

std::string AccountInspection(std::string_view account); // a mobile number, with or without a 0 before it
std::string PassWordInspection(std::string_view passWord);
std::string OldPassWordInspection(std::string_view passWord);
std::string CodeInspection(std::string_view code);
std::string NameInspection(std::string_view realName); // Chinese or Latin, never mixed
std::string IDCardInspection(std::string_view code);

// The only form of a password that is sent or kept.
inline std::string GetMD5Hash(std::string_view editStr) { return Md5(editStr); }

}

// Identity numbers of the mainland: 18 characters with a check character, or 15 of the older form.
namespace IDCardValidation {

bool CheckIDCard(std::string_view idNumber);

}
