#pragma once

#include "core/singleton.h"
#include "shell/resources/bundle.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

enum class E_ResourceBundleLoadType { WWW, LoadFromFileAsync, LoadFromFileSynchro, NetUrlMode, NewResourceBundle };

// Loads resource bundles by name and keeps them until they are unloaded.
//
// A bundle lies in "Res/" of the writable folder or of the game's own; on a phone the writable one wins. The game's own
// may also be the plain file named like it in windows/, maps/ or icons/.
class ResourceHelper : public SingletonComponent<ResourceHelper> {
public:
    using Callback = std::function<void(const Bundle* bundle)>; // none when it did not load
    static constexpr std::string_view ResourceBundleSuffix = Bundle::suffix;

    void LoadResourceBundle(const std::string& name, Callback ac, bool multiLoad, E_ResourceBundleLoadType type);
    // Answers within the call.
    void LoadResourceBundleSynchro(const std::string& name, const Callback& ac);
    const Bundle* load(const std::string& name);
    // The file of a bundle that is named like it; none when there is none, as for any other ending than ours.
    const std::string* LoadResourceBundleSynchro(const std::string& name, std::string_view fileSuffix);
    // In the background; later requests for a name that is under way are answered with it (only when the
    // first one said `multiLoad`). Of a missing bundle the first only warns, the second offers the player to download
    // it.
    void LoadResourceBundleWWW(const std::string& name, Callback ac, bool multiLoad);
    void LoadResourceBundleAsync(const std::string& name, Callback ac, bool multiLoad);

    // An object from the template that is named like its bundle, as `Templates::make` gives it; none without the
    // bundle.
    Object* make(const std::string& name, Object* parent = nullptr, bool active = true);
    bool UnloadResourceBundle(const std::string& name); // destroys all that was made from it
    void ClearAllResourceBundle();
    std::string LoadAssetSeting(const std::string& name); // the text "settings" of a bundle that is not kept
    void LoadText(const std::string& address, std::function<void(const std::string& text)> ac,
        const std::map<std::string, std::string>& postData = {});
    float GetLoadProgress() const { return mLoadProgress; }
    static const char* GetPlatResPath() { return "/Res/"; }

    // Where a client asks for updates. That server has names of its own for the channels: "and", "and_yyb", "dev" ...
    static std::string GetPlatStr();
    static std::string RootPath();
    static std::string CheckDllUrl(const std::string& clientVer, const std::string& plat);

private:
    struct Request {
        Callback first;
        std::vector<Callback> others;
        bool multiLoad;
    };

    void OnAwake() override;
    bool isFirstToWait(const std::string& name, Callback ac, bool multiLoad);
    Routine fetch(std::string name);
    Routine loadLater(std::string name);
    void answer(const std::string& name, const Bundle* bundle, bool everybody);
    void offerDownload(const std::string& name);
    Routine download(std::string name);

    std::map<std::string, Bundle, std::less<>> mResourceBundleList;
    std::map<std::string, std::vector<Handle<Object>>, std::less<>> madeFrom; // by the bundle's name
    std::map<std::string, Request, std::less<>> loading;
    float mLoadProgress = 0;
};
