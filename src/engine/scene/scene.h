#pragma once

#include "engine/scene/object.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// The running scene. A scene change destroys every object that is not kept.
namespace Scenes {

// Says how a scene is built; `build` creates its objects.
void define(std::string name, std::function<void()> build);
// Loads a scene at the begin of the next frame: the old one goes first, the new one is built, then `done` is called,
// then those who listen hear of it. A later request replaces one that still waits (its `done` is never called).
void load(std::string name, std::function<void()> done = {});
bool exists(std::string_view name);
const std::string& current(); // empty before the first scene

void beforeFirst(std::function<void()> action); // once, before the first scene is built
void afterFirst(std::function<void()> action);  // once, after the first scene has loaded
void onLoaded(std::function<void(const std::string& name)> listener);

// "WindowName/Panel/Title", hidden ones included; none when absent. Kept objects are searched last.
Object* find(std::string_view path);
Object* findTag(std::string_view tag);
std::vector<Object*> tops(); // the top objects, in order: the scene's, then the kept ones

// All components of a class, hidden ones included.
template<class T> std::vector<T*> all() {
    std::vector<T*> found;
    for (const Object* top : tops()) {
        const auto below = top->all<T>();
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

// The parts of a frame, in this order; the loop calls them.
void frame();      // scene changes, `started`, `frame`
void laterCalls(); // routines, delayed calls, tweens
void afterFrame();
void endFrame(); // routines that wait for the end; the memory of destroyed objects
void shutDown(); // the end of the process: everything is destroyed, the kept objects last
bool isShuttingDown();

}
