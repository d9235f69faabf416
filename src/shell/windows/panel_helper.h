#pragma once

#include "core/game_behavior.h"
#include "core/singleton.h"

#include <any>
#include <functional>
#include <map>
#include <string>
#include <string_view>

// Opens and closes every window by its name: the name of its bundle, of its template and of its component class.
//
// A window is made when it is first asked for and then kept, hidden while closed, until the scene changes.
class PanelHelper : public SingletonComponent<PanelHelper> {
public:
    using Callback = std::function<void(Object& window)>;

    // `acCallBack` gets the window once it is shown. It never runs when the window cannot be made: then false.
    bool ShowPanel(const std::string& name, Callback acCallBack = {}, std::any param = {}, int sortingLayerOrder = -1,
        Object* tran = nullptr);
    // Hides it; or plays its animation "close", which is to hide it; or unloads it.
    void ClosePanel(const std::string& name, bool unload = false, bool ani = false);
    void UnloadPanel(const std::string& name);
    void UnloadAllPanel();
    void CloseAllPanel(const std::string& excludeName);
    // Makes a window and keeps it hidden until it is shown.
    void LoadPanel(const std::string& name, Object* tran = nullptr);

    bool GetPanelShowState(const std::string& name) const;
    Object* GetPanelByName(const std::string& panelName) const;
    const std::string& GetNowPanelName() const { return nowPanelName; }

    // What is done to each window that is made.
    static void SetFont(Object& uiObj);
    // Texts whose name, joined to the window's, is the key of a text take that text.
    static void SetLabelContentByLanaguage(Object& uiObj);
    static void SetSortingLayerOrder(Object& uiObj, int sortingLayerOrder); // 0 and below: as its template says

    // Marks of the guide hang on the widget at `path` of the window `ui`, which then shines in front of everything. The
    // callbacks hear whether there is one; a mark stays with its owner when there is none.
    void AttachObjToUI(Object* go, const std::string& ui, const std::string& path, Vec3 offset = {},
        const std::function<void(Object*)>& ac_Find = {});
    void OnLightGetComponent(const std::string& ui, const std::string& path, const std::function<void(bool)>& ac,
        Vec3 offset = {}, float angle = 0, Object* markOjb = nullptr);
    void UnloadObjToUI(Object* arraw); // takes the mark away, and its widget back to its place
    void UnInstallObjToUI(const std::string& ui, const std::string& path, const std::string& obj_name);
    Object* CheckOjbIsExist(const std::string& ui, const std::string& path, const std::string& obj_name = {}) const;

private:
    Object* anchorOf(const std::string& ui, const std::string& path) const;
    Object* build(const std::string& name, Object* parent);
    Object* alive(const std::string& name) const;

    std::map<std::string, Handle<Object>, std::less<>> WindowsObjDict;
    std::map<std::string, int> editions; // of the templates from which they were made
    std::string nowPanelName;
};

// What the windows of the registry have in common beside their widgets.
template<class Base> class Closable : public Base {
protected:
    void close() { PanelHelper::Instance().ClosePanel(this->object().name); }
};

using Window = Closable<Ui>;
using ParameterWindow = Closable<GameBehavior>; // takes a parameter and tells its opener when it is there
