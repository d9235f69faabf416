#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// Finds words of a list in texts that players type, also when signs stand between their characters.
//
// Places and lengths count UTF-16 units. The tables are built aside and then replace the old ones in one step, so any
// thread may build while others look.
namespace IllegalWordDetection {

void Init(const std::vector<std::string>& words); // adds to the words that are known
// Where words were found, and how long each is with the signs inside of it.
std::map<int, int> DetectIllegalWords(std::string_view text);
// Every character of a found word becomes the first character of `mask`.
std::string Filter(std::string_view text, std::string_view mask);

}
