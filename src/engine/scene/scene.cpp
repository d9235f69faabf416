#include "engine/scene/scene.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scene/guard.h"
#include "engine/scene/later.h"
#include "engine/scene/tree.h"
#include "engine/scene/tween.h"

#include <map>
#include <optional>

namespace Scenes {

struct Request {
    std::string name;
    std::function<void()> done;
};

static std::map<std::string, std::function<void()>, std::less<>> builders;
static std::vector<std::function<void()>> beforeFirstOne, afterFirstOne;
static std::vector<std::function<void(const std::string&)>> listeners;
static std::optional<Request> waiting;
static std::string currentName;
static bool shuttingDown = false;

void define(std::string name, std::function<void()> build) { builders[std::move(name)] = std::move(build); }
void load(std::string name, std::function<void()> done) { waiting = Request{std::move(name), std::move(done)}; }
bool exists(std::string_view name) { return builders.find(name) != builders.end(); }
const std::string& current() { return currentName; }
void beforeFirst(std::function<void()> action) { beforeFirstOne.push_back(std::move(action)); }
void afterFirst(std::function<void()> action) { afterFirstOne.push_back(std::move(action)); }
void onLoaded(std::function<void(const std::string&)> listener) { listeners.push_back(std::move(listener)); }

static void callAll(std::vector<std::function<void()>>& actions) {
    for (const auto& action : std::exchange(actions, {})) guarded("the first scene", "call", action);
}

static void change(const Request& request) {
    const auto builder = builders.find(request.name);
    if (builder == builders.end()) return logError("there is no scene " + request.name);
    callAll(beforeFirstOne);
    SceneTree::instance().clearScene();
    currentName = request.name;
    Clock::sceneLoaded();
    guarded(request.name, "building", builder->second);
    if (request.done) guarded(request.name, "done", request.done);
    for (std::size_t i = 0; i < listeners.size(); ++i)
        guarded(request.name, "loaded", [&] { listeners[i](currentName); });
    callAll(afterFirstOne);
}

void frame() {
    if (waiting) change(*std::exchange(waiting, std::nullopt));
    SceneTree::instance().startNewOnes();
    SceneTree::instance().callFrames();
}

void laterCalls() {
    runLaterCalls();
    stepTweens();
}

void afterFrame() { SceneTree::instance().callAfterFrames(); }

void endFrame() {
    runEndOfFrame();
    SceneTree::instance().emptyGraveyard();
}

void shutDown() {
    waiting.reset();
    shuttingDown = true;
    SceneTree::instance().clearAll();
    shuttingDown = false;
}

bool isShuttingDown() { return shuttingDown; }

std::vector<Object*> tops() {
    std::vector<Object*> objects = SceneTree::instance().sceneRoot().children();
    const auto& kept = SceneTree::instance().keptRoot().children();
    objects.insert(objects.end(), kept.begin(), kept.end());
    return objects;
}

Object* find(std::string_view path) {
    if (Object* found = SceneTree::instance().sceneRoot().find(path)) return found;
    return SceneTree::instance().keptRoot().find(path);
}

static Object* findTagBelow(const Object& object, std::string_view tag) {
    for (Object* child : object.children()) {
        if (child->tag == tag) return child;
        if (Object* found = findTagBelow(*child, tag)) return found;
    }
    return nullptr;
}

Object* findTag(std::string_view tag) {
    if (Object* found = findTagBelow(SceneTree::instance().sceneRoot(), tag)) return found;
    return findTagBelow(SceneTree::instance().keptRoot(), tag);
}

}
