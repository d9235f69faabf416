#pragma once

#include "engine/scene/object.h"

#include <memory>
#include <vector>

// What objects, components and scenes share behind the scenes: the roots, and who wants to be called when.
class SceneTree {
public:
    static SceneTree& instance();

    Object& sceneRoot() { return *scene; }
    Object& keptRoot() { return *kept; }

    void list(Component& component);
    void bury(Object& object) { graveyard.push_back(&object); }
    void bury(std::unique_ptr<Component> component) { oldParts.push_back(std::move(component)); }

    void startNewOnes();
    void callFrames();
    void callAfterFrames();
    void emptyGraveyard();
    void clearScene();
    void clearAll();

private:
    SceneTree();

    void callAll(std::vector<Handle<Component>>& components, void (Component::*call)(), const char* what,
        bool Component::*wants);

    Object* scene;
    Object* kept;
    std::vector<Handle<Component>> managers, others, waitingForStart;
    std::vector<Object*> graveyard;
    std::vector<std::unique_ptr<Component>> oldParts;
};

// Routines and delayed calls of a component that is hidden or dies.
void endRoutines(const Component& owner);
void endCalls(const Component& owner);
