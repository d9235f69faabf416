#pragma once

// The digest by which downloads are checked and requests are signed.

#include <span>
#include <string>
#include <string_view>

std::string hexDigits(std::span<const unsigned char> bytes); // small letters
std::string Md5(std::string_view data);                      // 32 digits

// It takes as long wherever two secrets differ.
bool isSameSecret(std::string_view one, std::string_view other);
