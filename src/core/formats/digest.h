#pragma once

// The digest by which downloads are checked and requests are signed.

#include <string>
#include <string_view>

std::string Md5(std::string_view data); // 32 digits, small letters
