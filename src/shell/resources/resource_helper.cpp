#include "shell/resources/resource_helper.h"

#include "core/log_helper.h"
#include "engine/app/application.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/http/http.h"
#include "engine/templates/template.h"
#include "shell/dialogs/loading_window.h"
#include "shell/dialogs/message_box.h"
#include "shell/resources/bundle_download.h"
#include "shell/settings/const.h"

#include <utility>

static std::string fileOf(const std::string& name) { return "Res/" + name + std::string(Bundle::suffix); }

static std::optional<Bundle> unpack(const std::string& name, const std::optional<std::string>& bytes) {
    return bytes ? Bundle::unpack(name, *bytes) : std::nullopt;
}

// The game's own copy: packed, or the plain file it would be packed from.
static std::optional<Bundle> readShipped(const std::string& name) {
    if (Files::gameHas(fileOf(name))) return unpack(name, Files::readGame(fileOf(name)));
    for (const std::string& file : {"windows/" + name + ".window", "maps/" + name + ".txt", "icons/" + name + ".icons"})
        if (Files::gameHas(file)) {
            const std::string own = file.substr(file.find('/') + 1);
            return Bundle{name, {{own, Files::readGame(file).value_or("")}}};
        }
    return std::nullopt;
}

static std::optional<Bundle> readWritable(const std::string& name) {
    return Files::exists(fileOf(name)) ? unpack(name, Files::read(fileOf(name))) : std::nullopt;
}

static std::optional<Bundle> readBundle(const std::string& name) {
    if (!Files::isPlainName(name)) return std::nullopt;
    const bool shippedFirst = Application::isDevelopmentBuild();
    if (auto bundle = shippedFirst ? readShipped(name) : readWritable(name)) return bundle;
    return shippedFirst ? readWritable(name) : readShipped(name);
}

// Templates that came in a bundle are known by their names from now on.
static void provideTemplates(const Bundle& bundle) {
    for (const auto& [file, text] : bundle.files)
        if (file.ends_with(".window")) Templates::provide(file.substr(0, file.size() - 7), text);
}

void ResourceHelper::OnAwake() { mResourceBundleList.clear(); }

const Bundle* ResourceHelper::load(const std::string& name) {
    if (name.empty()) return nullptr;
    const auto known = mResourceBundleList.find(name);
    if (known != mResourceBundleList.end()) return &known->second;
    auto bundle = readBundle(name);
    if (!bundle) return nullptr;
    provideTemplates(*bundle);
    return &mResourceBundleList.emplace(name, std::move(*bundle)).first->second;
}

void ResourceHelper::LoadResourceBundleSynchro(const std::string& name, const Callback& ac) { ac(load(name)); }

const std::string* ResourceHelper::LoadResourceBundleSynchro(const std::string& name, std::string_view fileSuffix) {
    const Bundle* bundle = fileSuffix == ResourceBundleSuffix ? load(name) : nullptr;
    return bundle ? bundle->main() : nullptr;
}

void ResourceHelper::LoadResourceBundle(
    const std::string& name, Callback ac, bool multiLoad, E_ResourceBundleLoadType type) {
    switch (type) {
    case E_ResourceBundleLoadType::WWW:
        return LoadResourceBundleWWW(name, std::move(ac), multiLoad);
    case E_ResourceBundleLoadType::LoadFromFileAsync:
        return LoadResourceBundleAsync(name, std::move(ac), multiLoad);
    case E_ResourceBundleLoadType::LoadFromFileSynchro:
        return LoadResourceBundleSynchro(name, ac);
    default:
        return; // reserved, never answered
    }
}

// False when it was answered at once, or waits behind another request.
bool ResourceHelper::isFirstToWait(const std::string& name, Callback ac, bool multiLoad) {
    if (name.empty() || mResourceBundleList.count(name)) {
        ac(load(name));
        return false;
    }
    const auto [request, isNew] = loading.try_emplace(name, Request{ac, {}, multiLoad});
    if (!isNew) request->second.others.push_back(std::move(ac));
    return isNew;
}

void ResourceHelper::LoadResourceBundleWWW(const std::string& name, Callback ac, bool multiLoad) {
    if (isFirstToWait(name, std::move(ac), multiLoad)) run(fetch(name));
}

void ResourceHelper::LoadResourceBundleAsync(const std::string& name, Callback ac, bool multiLoad) {
    if (isFirstToWait(name, std::move(ac), multiLoad)) run(loadLater(name));
}

Routine ResourceHelper::fetch(std::string name) {
    co_await nextFrame();
    const Bundle* bundle = load(name);
    answer(name, bundle, false);
    if (!bundle) LogHelper::LogWarning("没有找到资源__" + name);
}

Routine ResourceHelper::loadLater(std::string name) {
    mLoadProgress = 0;
    co_await realSeconds(0.015);
    const Bundle* bundle = load(name);
    mLoadProgress = 1;
    if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->SetProgress(mLoadProgress * 100, "");
    if (bundle)
        answer(name, bundle, false);
    else
        offerDownload(name);
}

void ResourceHelper::answer(const std::string& name, const Bundle* bundle, bool everybody) {
    const auto found = loading.find(name);
    if (found == loading.end()) return;
    const Request request = std::move(found->second);
    loading.erase(found);
    if (request.first) request.first(bundle);
    if (!everybody && !request.multiLoad) return;
    for (const Callback& other : request.others)
        if (other) other(bundle);
}

void ResourceHelper::offerDownload(const std::string& name) {
    if (!UI_CueDialog::mInstance || UI_CueDialog::mInstance->showing()) return answer(name, nullptr, true);
    UI_CueDialog::mInstance->OpenAndReplace(
        name + "加载资源失败，是否重新下载该资源？", "", E_DialogType::TwoBntton, [this, name] { run(download(name)); },
        [this, name] { answer(name, nullptr, true); }, "确定", "取消");
}

Routine ResourceHelper::download(std::string name) {
    UI_LoadingWindow* screen = UI_LoadingWindow::pInit.get();
    if (screen) screen->Show(1);
    const auto reply = std::make_shared<std::optional<HttpReply>>();
    const auto show = [](float progress) {
        if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->SetProgress(progress * 100, "");
    };
    co_await downloadBundle(name + std::string(Bundle::suffix), show, reply);
    if (!*reply) LogHelper::Log(name + "下载失败！");
    const Bundle* bundle = nullptr;
    if (*reply && (*reply)->ok() && Bundle::unpack(name, (*reply)->body)) {
        LogHelper::Log(name + "下载完成");
        Files::write(fileOf(name), (*reply)->body);
        bundle = load(name);
    }
    answer(name, bundle, false);
    if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(1);
}

Object* ResourceHelper::make(const std::string& name, Object* parent, bool active) {
    Object* made = load(name) ? Templates::make(name, parent, active) : nullptr;
    if (!made) return nullptr;
    std::vector<Handle<Object>>& objects = madeFrom[name];
    std::erase_if(objects, [](const Handle<Object>& object) { return !object; });
    objects.push_back(made);
    return made;
}

// The bundle is forgotten first: what is destroyed may ask for it again.
bool ResourceHelper::UnloadResourceBundle(const std::string& name) {
    if (!mResourceBundleList.erase(name)) return false;
    for (const Handle<Object>& object : std::exchange(madeFrom[name], {}))
        if (object) object->destroy();
    return true;
}

void ResourceHelper::ClearAllResourceBundle() {
    std::vector<std::string> names;
    for (const auto& [name, bundle] : mResourceBundleList) names.push_back(name);
    for (const std::string& name : names) UnloadResourceBundle(name);
}

std::string ResourceHelper::LoadAssetSeting(const std::string& name) {
    const auto bundle = readBundle(name);
    const std::string* text = bundle ? bundle->file("settings") : nullptr;
    return text ? *text : "";
}

void ResourceHelper::LoadText(const std::string& address, std::function<void(const std::string&)> ac,
    const std::map<std::string, std::string>& postData) {
    if (address.empty()) return;
    HttpRequest request{.url = address};
    for (const auto& [name, value] : postData)
        request.body += (request.body.empty() ? "" : "&") + Http::formField(name, value);
    if (!postData.empty()) request.contentType = "application/x-www-form-urlencoded";
    Http::send(std::move(request), whileAlive([ac = std::move(ac)](const HttpReply& reply) {
        if (reply.ok()) return ac(reply.body);
        LogHelper::LogWarning(reply.timedOut ? "网络超时,请检查网络后重试!" : reply.reason);
    }));
}
