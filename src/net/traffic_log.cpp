#include "net/traffic_log.h"

#include "core/log_helper.h"
#include "engine/utf8.h"
#include "shell/settings/const.h"

#include <string_view>

// Stars in place of all but the first characters of every text that stands under this name.
static void cover(std::string& json, std::string_view name, std::size_t shown) {
    const std::string member = "\"" + std::string(name) + "\"";
    for (std::size_t at = json.find(member); at != json.npos; at = json.find(member, at)) {
        at = json.find_first_not_of(" \t\r\n:", at + member.size());
        if (at == json.npos || json[at] != '"') continue;
        for (std::size_t i = 0; ++at < json.size() && json[at] != '"'; ++i) {
            const bool escaped = json[at] == '\\' && at + 1 < json.size();
            if (i >= shown) json[at] = '*';
            if (escaped) json[++at] = '*';
        }
    }
}

static std::string covered(std::string json) {
    cover(json, "TK", 0);
    cover(json, "uid", 8);
    return json;
}

static std::string shortened(const std::string& text) {
    const std::size_t characters = Utf8::count(text);
    if (characters <= 1024) return text;
    return text.substr(0, Utf8::placeOf(text, 150)) + "..." + text.substr(Utf8::placeOf(text, characters - 30));
}

void logCommand(const std::string& json) {
    if (Config_Debug::ShowNetWorkMsg) LogHelper::Log("[SEND:]" + shortened(covered(json)));
}

void logAnswer(const std::string& json, double seconds) {
    if (!Config_Debug::ShowNetWorkMsg) return;
    LogHelper::Log("[RECV:](" + std::to_string(int(seconds * 1000)) + "ms " + covered(json));
}
