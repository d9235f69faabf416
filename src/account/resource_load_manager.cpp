/*
 * Makes objects from templates and reads texts and drawings for the account layer. LoadAsset makes
 * a new object at each call, while LoadResource can remember what it found by path. Failures are
 * logged and come back as null or empty.
 */
#include "account/resource_load_manager.h"

#include "core/log_helper.h"
#include "engine/files/files.h"
#include "engine/templates/template.h"
#include "engine/widgets/graphic.h"
#include "shell/resources/resource_helper.h"

ResourLoadMananger& ResourLoadMananger::GetInstance() {
    if (!instance) instance = Object::create("ResourLoadMananger")->add<ResourLoadMananger>();
    return *instance;
}

Object* ResourLoadMananger::LoadAsset(const std::string& path, bool) {
    // "ZizovEzavSDK/LoginPanel" becomes "LoginPanel". Without a slash rfind gives npos, which
    // wraps to 0 here, and the whole path is the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    const bool isThere = ResourceHelper::Instance().LoadResourceBundleSynchro(name, Bundle::suffix);
    if (isThere && Templates::exists(name)) return ResourceHelper::Instance().make(name, nullptr, false);
    LogHelper::LogError("ResourLoadMananger/LoadAsset()/克隆资源不成功，请检查。 path=" + path);
    return nullptr;
}

static void fetch(const std::string& path, std::optional<std::string>& text) { text = Files::readGame(path); }

static void fetch(const std::string& path, std::optional<const Sprite*>& drawing) {
    // A missing drawing leaves the optional empty instead of holding a null pointer, so
    // LoadResource sees the failure.
    if (const Sprite* sprite = Sprites::find(path)) drawing = sprite;
}

template<class T> std::optional<T> ResourLoadMananger::LoadResource(const std::string& path, bool isCatch) {
    std::optional<T> resource;
    if (const auto known = ht.find(path); known != ht.end()) {
        // A path remembered as another type gives an empty result, without a new fetch or a log
        // entry.
        if (const T* same = std::any_cast<T>(&known->second)) resource = *same;
        return resource;
    }
    fetch(path, resource);
    if (!resource)
        LogHelper::LogError("ResourLoadMananger/GetInstance()/TResource 提取的资源找不到，请检查。 path=" + path);
    // Failures are not remembered, so the next call tries again.
    if (resource && isCatch) ht[path] = *resource;
    return resource;
}

// The template's body is only in this file, so a further type needs a line here and its own fetch.
template std::optional<std::string> ResourLoadMananger::LoadResource(const std::string&, bool);
template std::optional<const Sprite*> ResourLoadMananger::LoadResource(const std::string&, bool);
