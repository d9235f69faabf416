/*
 * Decides which components are started and called in a frame, and when destroyed things give up
 * their memory. A component enters through `list`, is started once by `startNewOnes`, and from
 * then on is reached by the frame calls while it is shown, enabled and asks for them. The lists
 * hold handles, so one that has died reads as none and is passed over. What is buried waits until
 * `emptyGraveyard`.
 */
#include "engine/scene/tree.h"

#include "engine/scene/guard.h"

#include <algorithm>
#include <utility>

SceneTree& SceneTree::instance() {
    static auto* tree = new SceneTree; // outlives every static that still destroys objects at the end
    return *tree;
}

SceneTree::SceneTree() {
    for (Object** root : {&scene, &kept}) {
        *root = new Object("");
        (*root)->isRoot = (*root)->isVisible = true;
    }
}

void SceneTree::list(Component& component) {
    // The two flags keep a component from standing twice in a list, however often it is listed.
    if (!std::exchange(component.getsFrames, true)) (component.isManager() ? managers : others).push_back(&component);
    if (!component.wasStarted && !std::exchange(component.waitsForStart, true)) waitingForStart.push_back(&component);
}

void SceneTree::startNewOnes() {
    // Starting one may show others: they start in the same go.
    for (std::size_t i = 0; i < waitingForStart.size(); ++i) {
        // A copy of the handle, since `started` may list more components and make the vector move
        // its elements.
        const Handle<Component> component = waitingForStart[i];
        if (!component) continue;
        component->waitsForStart = false;
        if (!component->isShown) continue; // it waits anew when it is shown again
        component->wasStarted = true;
        guarded(*component, "started", [&] { component->started(); });
    }
    waitingForStart.clear();
}

void SceneTree::callAll(
    std::vector<Handle<Component>>& components, void (Component::*call)(), const char* what, bool Component::*wants) {
    const std::size_t count = components.size(); // those that come now have their first frame next time
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = components[i].get();
        if (!component || !component->isShown || !component->enabled || !component->wasStarted) continue;
        if (component->*wants) guarded(*component, what, [&] { (component->*call)(); });
    }
}

void SceneTree::callFrames() {
    for (auto* components : {&managers, &others}) {
        std::erase_if(*components, [](const Handle<Component>& component) {
            return !component || !(component->wantsFrames || component->wantsAfterFrames);
        });
        callAll(*components, &Component::frame, "frame", &Component::wantsFrames);
    }
}

void SceneTree::callAfterFrames() {
    callAll(managers, &Component::afterFrame, "after frame", &Component::wantsAfterFrames);
    callAll(others, &Component::afterFrame, "after frame", &Component::wantsAfterFrames);
}

void SceneTree::emptyGraveyard() {
    // Taken out first, so that a destructor which buries something adds to the emptied members and
    // not to the list being walked. `parts` frees the components when the function ends, after the
    // objects are deleted.
    const auto objects = std::move(graveyard);
    const auto parts = std::move(oldParts);
    graveyard.clear();
    oldParts.clear();
    for (Object* object : objects) delete object;
}

void SceneTree::clearScene() { scene->destroyChildren(); }

void SceneTree::clearAll() {
    scene->destroyChildren();
    while (!kept->below.empty()) kept->below.back()->destroy();
    emptyGraveyard();
}
