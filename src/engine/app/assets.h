#pragma once

#include <string>

// What the game shows is read from one folder, which the build makes.
namespace Assets {

// Opens its sprites and fonts, fit for the screen as it is now. None named: "assets" beside the program.
bool open(std::string folder = {});
const std::string& folder();

}
