#pragma once

#include <string>
#include <string_view>

// What the game may ask of the system it runs on.
namespace Application {

const std::string& version(); // "1.2.3"
std::string_view platform();  // "Linux", "Android", "iOS"
bool isDevelopmentBuild();    // a desktop runs the developers' build; players have phones
bool isPhone();
void openPage(const std::string& url); // in the browser; http and https only
std::string clipboard();
void setClipboard(const std::string& text);
void keepAwake(bool awake);
void endComposing(); // an input method forgets what it has begun; a field that is edited then starts it again

}
