#pragma once

#include <string>
#include <string_view>

// What a build, or the machine it runs on, decides: servers, storage, keys. Lines "name = value" in assets/texts/
// settings.conf. Those of a "settings.conf" in the data folder go before them, those of the file that the start option
// "server_settings" names before these, and the start options themselves before all.
namespace Settings {

std::string get(std::string_view name); // empty when nobody sets it
void set(std::string_view name, std::string_view value);

// The setting "debug" shows the developers' buttons. It is off unless asked for.
bool debug();

}
