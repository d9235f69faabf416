// Marks that are hung on a window's widgets.

#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "shell/windows/panel_helper.h"

// The widget that a mark points at. A window that is closed opens for it.
Object* PanelHelper::anchorOf(const std::string& ui, const std::string& path) const {
    // Only a name that isn't registered as a window is searched for in the scenes. A registered
    // window that is gone gives null instead.
    if (!WindowsObjDict.contains(ui)) return Scenes::find(ui + "/" + path);
    Object* window = alive(ui);
    if (!window) return nullptr;
    // The window stays open even when the path then leads to nothing.
    window->setActive(true);
    return window->find(path);
}

static void lift(Object& anchor) {
    // A canvas that is already there is used again, and its order is overwritten.
    Canvas* canvas = anchor.get<Canvas>();
    if (!canvas) canvas = anchor.add<Canvas>();
    canvas->order = Layer::lifted;
    canvas->takesHits = true;
}

static void hang(Object* mark, Object& anchor, Vec3 offset) {
    if (!mark) return;
    // As a child the mark moves with its anchor, and `UnloadObjToUI` finds the anchor again as its
    // parent.
    mark->setParent(&anchor);
    mark->position = offset;
}

void PanelHelper::AttachObjToUI(Object* go, const std::string& ui, const std::string& path, Vec3 offset,
    const std::function<void(Object*)>& ac_Find) {
    Object* anchor = anchorOf(ui, path);
    if (anchor) {
        hang(go, *anchor, offset);
        lift(*anchor);
    }
    // Called with null when there is no anchor, so the receiver has to check.
    if (ac_Find) ac_Find(anchor);
}

void PanelHelper::OnLightGetComponent(const std::string& ui, const std::string& path,
    const std::function<void(bool)>& ac, Vec3 offset, float angle, Object* markOjb) {
    Object* anchor = anchorOf(ui, path);
    if (anchor) {
        hang(markOjb, *anchor, offset);
        if (markOjb) markOjb->rotation = angle;
        // The anchor is lifted even when no mark is given.
        lift(*anchor);
    }
    if (ac) ac(anchor != nullptr);
}

void PanelHelper::UnloadObjToUI(Object* arraw) {
    Object* anchor = arraw ? arraw->parent() : nullptr;
    if (!anchor) return;
    // A window keeps its canvas; a widget in it goes back among the others.
    if (Canvas* canvas = anchor->parent() ? anchor->get<Canvas>() : nullptr) anchor->remove(*canvas);
    arraw->destroy();
}

void PanelHelper::UnInstallObjToUI(const std::string& ui, const std::string& path, const std::string& obj_name) {
    const Object* window = alive(ui);
    // Only the mark goes. The anchor keeps the canvas that `lift` gave it, unlike in
    // `UnloadObjToUI`.
    if (Object* mark = window ? window->find(path + "/" + obj_name) : nullptr) mark->destroy();
}

Object* PanelHelper::CheckOjbIsExist(
    const std::string& ui, const std::string& path, const std::string& obj_name) const {
    const Object* window = alive(ui);
    Object* found = window ? window->find(path) : nullptr;
    // An empty name asks for the widget at the path itself. Unlike `anchorOf`, this search doesn't
    // open a closed window.
    return found && !obj_name.empty() ? found->find(obj_name) : found;
}
