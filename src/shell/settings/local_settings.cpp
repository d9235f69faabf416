#include "shell/settings/local_settings.h"

#include "core/formats/data_error.h"
#include "core/log_helper.h"
#include "engine/files/files.h"
#include "shell/settings/const.h"

#include <optional>

static std::optional<Json> known;

static Json readFile() {
    const auto text = Files::read(Const::LocalConfigFileName);
    try {
        if (text)
            if (Json read = Json::parse(*text); read.object()) return read;
    } catch (const DataError& error) {
        LogHelper::LogError(std::string("Local.conf: ") + error.what());
    }
    return JsonObject{};
}

Json& GameCfg::LocalSettings() {
    if (known) return *known;
    known = readFile();
    if (!Files::exists(Const::LocalConfigFileName)) SaveLocalSettings();
    return *known;
}

void GameCfg::SaveLocalSettings() {
    std::string text = "{";
    for (const auto& [key, value] : *LocalSettings().object())
        text += (text.size() > 1 ? ",\n  " : "\n  ") + Json(key).text() + ": " + value.text();
    Files::write(Const::LocalConfigFileName, text + (text.size() > 1 ? "\n}" : "}"));
}
void GameCfg::OnReload() { known.reset(); }

namespace LocalSettings {

static void set(std::string_view name, Json value) {
    JsonObject& settings = *GameCfg::LocalSettings().object();
    for (auto& [key, present] : settings)
        if (key == name) return void(present = std::move(value));
    settings.emplace_back(name, std::move(value));
}

static std::string text(std::string_view name) {
    const std::string* value = GameCfg::LocalSettings()[name].string();
    return value ? *value : "";
}

template<> Key<bool>::operator bool() const {
    const bool* value = GameCfg::LocalSettings()[name].truth();
    return value ? *value : standard;
}

template<> Key<int>::operator int() const {
    const std::int64_t* value = GameCfg::LocalSettings()[name].integer();
    return value ? int(*value) : standard;
}

template<class T> const Key<T>& Key<T>::operator=(const T& value) const {
    set(name, value);
    if (saves) GameCfg::SaveLocalSettings();
    return *this;
}

template class Key<bool>;
template class Key<int>;

std::string DefaultUserName() { return text("DefaultUserName"); }
void setDefaultUserName(std::string_view account) { set("DefaultUserName", account); }
std::string DisplayHeroUID() { return text("DisplayHeroUID"); }
void setDisplayHeroUID(std::string_view uid) { set("DisplayHeroUID", uid); }

}
