#include "engine/scene/object.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scene/guard.h"
#include "engine/scene/scene.h"
#include "engine/scene/tree.h"
#include "engine/scene/tween.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

Object* Object::create(std::string name, Object* parent) {
    auto* object = new Object(std::move(name));
    object->setParent(parent);
    return object;
}

Object* Object::createTemplate(std::string name) { return new Object(std::move(name)); }

Object::~Object() {
    for (Object* child : below) delete child;
}

Vec3 Object::worldPosition() const {
    Vec3 place = position;
    for (const Object* outer = parent(); outer; outer = outer->parent()) {
        const float radians = outer->rotation * 3.14159265f / 180;
        const float c = std::cos(radians), s = std::sin(radians);
        const Vec2 scaled = place.xy() * outer->scale;
        place = outer->position + Vec3{c * scaled.x - s * scaled.y, s * scaled.x + c * scaled.y, place.z};
    }
    return place;
}

int Object::index() const {
    if (!above) return 0;
    return int(std::find(above->below.begin(), above->below.end(), this) - above->below.begin());
}

void Object::setIndex(int index) {
    if (!above) return;
    auto& siblings = above->below;
    siblings.erase(siblings.begin() + this->index());
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
    above->touch();
}

void Object::toFront() {
    if (above) setIndex(int(above->below.size()));
}

void Object::leaveParent() {
    if (!above) return;
    above->below.erase(above->below.begin() + index());
    above->touch();
    above = nullptr;
}

void Object::setParent(Object* parent) {
    if (isDestroyed || parent == this || (parent && parent->isBelow(*this))) return;
    leaveParent();
    above = parent ? parent : &SceneTree::instance().sceneRoot();
    above->below.push_back(this);
    touch();
    refreshVisible();
}

void Object::keep() {
    if (isDestroyed) return;
    leaveParent();
    above = &SceneTree::instance().keptRoot();
    above->below.push_back(this);
    touch();
    refreshVisible();
}

bool Object::isBelow(const Object& ancestor) const {
    for (const Object* object = above; object; object = object->above)
        if (object == &ancestor) return true;
    return false;
}

void Object::touch() {
    ++ownChanges;
    if (above) ++above->ownChanges;
    for (Object* object = this; object; object = object->above) ++object->changes;
}

void Object::setActive(bool active) {
    if (isActive == active || isDestroyed) return;
    isActive = active;
    touch();
    refreshVisible();
}

void Object::refreshVisible() { setVisible(isRoot || (isActive && above && above->isVisible)); }

// Callbacks may change the tree under our feet: each step looks again before it goes on.
void Object::setVisible(bool visible) {
    if (isVisible == visible) return;
    isVisible = visible;
    if (visible) {
        shownAt = Clock::sinceStart();
        for (std::size_t i = 0; i < parts.size() && isVisible; ++i) {
            Component& part = *parts[i];
            part.begin();
            if (isVisible) part.show();
        }
    }
    const auto children = below;
    for (Object* child : children)
        if (child->above == this) child->refreshVisible();
    if (!visible)
        for (std::size_t i = 0; i < parts.size() && !isVisible; ++i) parts[i]->hide();
}

Object* Object::copy(Object* parent) const {
    auto* twin = new Object(name);
    twin->tag = tag;
    twin->position = position;
    twin->rotation = rotation;
    twin->scale = scale;
    twin->isActive = isActive;
    for (const auto& part : parts)
        if (auto copied = part->copy()) twin->attach(std::move(copied));
    for (const Object* child : below) child->copy(twin);
    if (parent) twin->setParent(parent);
    return twin;
}

void Object::destroy() {
    if (isDestroyed || isRoot) return;
    isDestroyed = true; // before any callback, which may ask for the same
    leaveParent();
    refreshVisible();
    end();
    SceneTree::instance().bury(*this);
}

void Object::end() {
    if (std::exchange(hasEnded, true)) return;
    isDestroyed = true;
    for (std::size_t i = 0; i < parts.size(); ++i) parts[i]->end();
    const auto children = below;
    for (Object* child : children)
        if (child->above == this) child->end();
    stopTweens(*this);
    die();
}

void Object::destroyChildren() {
    const auto children = below;
    for (Object* child : children) child->destroy();
}

Object* Object::find(std::string_view path) const {
    const auto slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (Object* child : below) {
        if (child->name != first) continue;
        return slash == path.npos ? child : child->find(path.substr(slash + 1));
    }
    return nullptr;
}

std::string Object::path() const {
    const Object* outer = parent();
    return outer ? outer->path() + "/" + name : name;
}

Component* Object::add(std::string_view className) {
    auto component = makeComponent(className);
    if (component) return attach(std::move(component));
    logError("there is no component class " + std::string(className) + " for " + path());
    return nullptr;
}

Component* Object::attach(std::unique_ptr<Component> component) {
    Component* part = component.get();
    part->owner = this;
    parts.push_back(std::move(component));
    touch();
    if (isVisible) part->begin();
    if (isVisible) part->show();
    return part;
}

void Object::remove(Component& component) {
    const auto place = std::find_if(parts.begin(), parts.end(), [&](auto& part) { return part.get() == &component; });
    if (place == parts.end()) return;
    component.end();
    // Its own callbacks may have moved it, or removed it already.
    const auto now = std::find_if(parts.begin(), parts.end(), [&](auto& part) { return part.get() == &component; });
    if (now == parts.end()) return;
    SceneTree::instance().bury(std::move(*now));
    parts.erase(now);
    touch();
}

Component::~Component() = default;

void Component::begin() {
    if (wasCreated) return;
    wasCreated = true;
    guarded(*this, "created", [this] { created(); });
}

void Component::show() {
    if (isShown || hasEnded) return;
    isShown = true;
    SceneTree::instance().list(*this);
    guarded(*this, "shown", [this] { shown(); });
}

void Component::hide() {
    if (!isShown) return;
    isShown = false;
    guarded(*this, "hidden", [this] { hidden(); });
    endRoutines(*this);
}

void Component::end() {
    if (std::exchange(hasEnded, true)) return;
    hide();
    if (wasCreated) guarded(*this, "destroyed", [this] { destroyed(); });
    endRoutines(*this);
    endCalls(*this);
    die();
}

// Whoever does not override these is not asked again.
void Component::frame() { wantsFrames = false; }
void Component::afterFrame() { wantsAfterFrames = false; }

static std::map<std::string, std::function<std::unique_ptr<Component>()>, std::less<>>& classes() {
    static std::map<std::string, std::function<std::unique_ptr<Component>()>, std::less<>> known;
    return known;
}

void registerComponent(std::string name, std::function<std::unique_ptr<Component>()> make) {
    classes()[std::move(name)] = std::move(make);
}

std::unique_ptr<Component> makeComponent(std::string_view name) {
    const auto found = classes().find(name);
    return found == classes().end() ? nullptr : found->second();
}
