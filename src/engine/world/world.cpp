/*
 * Keeps entities as indices with versions, and their components as a bit set and pages of values
 * for each type. An index is first reserved, then born, and a reference is good only while its
 * version is the one alive there. The counts of visible carriers, the types noted for each entity
 * and the change counter must agree with the stores, so components come through `put` and go
 * through `take`.
 */
#include "engine/world/world.h"

#include "engine/log.h"
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <new>
#include <stdexcept>
#include <string>

// Untouched parts of these arrays cost address space, not memory.
template<class T> static T* zeroed(std::size_t count) {
    auto* memory = static_cast<T*>(std::calloc(count, sizeof(T)));
    if (!memory) throw std::bad_alloc();
    return memory;
}

static bool marked(const std::uint64_t* bits, unsigned index) { return bits[index / 64] >> index % 64 & 1; }
static void mark(std::uint64_t* bits, unsigned index) { bits[index / 64] |= std::uint64_t(1) << index % 64; }
static void unmark(std::uint64_t* bits, unsigned index) { bits[index / 64] &= ~(std::uint64_t(1) << index % 64); }

// Types in order of first use. Ids start at 1, so that a type no world has met finds the empty store 0.
static ComponentType* types[World::mostTypes];
static unsigned typeCount = 1;

World::World()
    : shown(zeroed<std::uint64_t>(words))
    , alive(zeroed<std::uint32_t>(mostEntities))
    , versions(zeroed<std::uint32_t>(mostEntities))
    , taken(zeroed<std::uint64_t>(words))
    , templates(zeroed<std::uint64_t>(words))
    , carried(zeroed<std::uint64_t[mostTypes / 64]>(mostEntities)) {}

World::~World() {
    for (Store* store : stores) {
        if (!store) continue;
        // Only buffers need their destructor; other values were copied in as bytes and go with
        // their page.
        for (unsigned index = 0; store->type->elementSize && index < mostEntities; ++index)
            if (store->holds(index)) static_cast<AnyBuffer*>(store->bytes(index))->~AnyBuffer();
        for (unsigned char* page : store->pages) std::free(page);
        std::free(store);
    }
    for (void* memory : {(void*)shown, (void*)alive, (void*)versions, (void*)taken, (void*)templates, (void*)carried})
        std::free(memory);
}

World::Store& World::open(ComponentType& type) {
    if (!type.id) {
        if (typeCount == mostTypes) throw std::length_error("more component types than a world can hold");
        types[typeCount] = &type;
        type.id = typeCount++;
    }
    Store*& store = stores[type.id];
    if (!store) store = zeroed<Store>(1);
    store->type = &type;
    return *store;
}

void World::missing(const ComponentType& type) const {
    throw std::logic_error(std::string("no entity carries ") + nameOf(type).text);
}

Entity World::first(Store& store) const {
    // A visible carrier has a bit in some word, so the unbounded search below must end. The lowest
    // word may hold only hidden carriers, hence the second loop.
    if (!store.visible) return {};
    while (!store.has[store.lowest]) ++store.lowest;
    for (unsigned word = store.lowest; word < usedWords; ++word)
        if (const std::uint64_t found = shown[word] & store.has[word]) {
            const unsigned index = word * 64 + __builtin_ctzll(found);
            return {index, alive[index]};
        }
    return {};
}

// The lowest free index: the field stays dense, and the same battle gives the same references.
Entity World::reserve() {
    while (firstFree < words && !~taken[firstFree]) ++firstFree;
    if (firstFree == words) {
        logError("the battle world is full");
        return {};
    }
    // If word 2 is the first with room and its lowest bits are 0111, the first zero is bit 3 and
    // the index 2 * 64 + 3 = 131.
    const unsigned index = firstFree * 64 + __builtin_ctzll(~taken[firstFree]);
    mark(taken, index);
    usedWords = std::max(usedWords, firstFree + 1);
    // The count outlives each user of the index, so old references fail. Version 0 means nobody
    // and is skipped when the count wraps.
    if (!++versions[index]) ++versions[index];
    return {index, versions[index]};
}

void World::release(Entity entity) {
    unmark(taken, entity.index);
    firstFree = std::min(firstFree, entity.index / 64);
}

Entity World::bear(Entity reserved) {
    if (!reserved) return {};
    alive[reserved.index] = reserved.version;
    mark(shown, reserved.index);
    ++changes;
    return reserved;
}

// Calls `action` with each type that an entity carries.
template<class Do> static void eachType(const std::uint64_t* carried, Do&& action) {
    for (unsigned word = 0; word < World::mostTypes / 64; ++word)
        for (std::uint64_t left = carried[word]; left; left &= left - 1)
            action(*types[word * 64 + __builtin_ctzll(left)]);
}

template<class Do> void World::eachChild(Entity parent, Do&& action) {
    const Family* family = get<Family>(parent);
    for (Entity child = family ? family->firstChild : Entity{}; child;) {
        // Read first, since the action may destroy the child and its links.
        const Entity following = get<Family>(child)->next;
        action(child);
        child = following;
    }
}

Entity World::copy(Entity original, Entity reserved) {
    if (!reserved) return {};
    if (!exists(original)) {
        // The index was reserved beforehand; without this it would stay taken for good.
        release(reserved);
        return {};
    }
    // Born visible and as no template, whatever the original is.
    const Entity made = bear(reserved);
    eachType(carried[original.index], [&](ComponentType& type) {
        // These links belong to the original's relatives; copies of its children are attached anew
        // below.
        if (&type == &componentType<Family>) return;
        const void* value = storeOf(type).bytes(original.index);
        // For a buffer this makes an empty one, whose elements are then appended one by one, so
        // the copy does not share the original's list.
        put(made, type, value);
        if (!type.elementSize) return;
        const auto& list = *static_cast<const AnyBuffer*>(value);
        for (unsigned i = 0; i < list.used; ++i)
            append(made, type, static_cast<const unsigned char*>(list.data) + std::size_t(i) * type.elementSize);
    });
    eachChild(original, [&](Entity child) { attach(copy(child, reserve()), made); });
    return made;
}

void World::put(Entity entity, ComponentType& type, const void* value) {
    if (!exists(entity)) return;
    Store& store = storeOf(type);
    const unsigned index = entity.index, word = index / 64;
    const bool present = store.holds(index);
    if (!present) {
        if (!store.pages[word]) store.pages[word] = zeroed<unsigned char>(std::size_t(64) * type.size);
        mark(store.has, index);
        store.lowest = std::min(store.lowest, word);
        mark(carried[index], type.id);
        store.visible += marked(shown, index);
        // Overwriting a value leaves the set of carriers as it was, so only a new component makes
        // a running visit look again.
        ++changes;
    }
    if (!type.elementSize) {
        std::memcpy(store.bytes(index), value, type.size);
        return;
    }
    // The old list is destroyed and the new one starts empty: for a buffer the given value is not
    // read.
    if (present) static_cast<AnyBuffer*>(store.bytes(index))->~AnyBuffer();
    std::memset(store.bytes(index), 0, type.size);
}

void World::take(Entity entity, ComponentType& type) {
    Store& store = storeOf(type);
    const unsigned index = entity.index;
    if (!exists(entity) || !store.holds(index)) return;
    if (type.elementSize) static_cast<AnyBuffer*>(store.bytes(index))->~AnyBuffer();
    unmark(store.has, index);
    unmark(carried[index], type.id);
    store.visible -= marked(shown, index);
    ++changes;
}

void World::append(Entity entity, ComponentType& type, const void* value) {
    if (!carries(entity, type)) return;
    auto& list = *static_cast<AnyBuffer*>(storeOf(type).bytes(entity.index));
    std::memcpy(list.room(type.elementSize), value, type.elementSize);
}

void World::destroy(Entity entity) {
    if (!exists(entity)) return;
    // The order matters: children are found and links mended while Family is still there, `take`
    // needs the entity alive and its shown bit unchanged to keep the visible counts right, and the
    // index is freed only at the end.
    destroyChildren(entity);
    detach(entity);
    eachType(carried[entity.index], [&](ComponentType& type) { take(entity, type); });
    unmark(shown, entity.index);
    unmark(templates, entity.index);
    alive[entity.index] = 0;
    ++changes;
    release(entity);
}

void World::destroyChildren(Entity parent) {
    eachChild(parent, [&](Entity child) { destroy(child); });
}

void World::detach(Entity child) {
    Family* family = get<Family>(child);
    if (!family || !family->parent) return;
    // Taking B out of A, B, C sets A's next to C and C's previous to A; at either end the parent's
    // first or last child changes instead. The child keeps its own children.
    Family& parent = *get<Family>(family->parent);
    (family->previous ? get<Family>(family->previous)->next : parent.firstChild) = family->next;
    (family->next ? get<Family>(family->next)->previous : parent.lastChild) = family->previous;
    family->parent = family->previous = family->next = {};
}

void World::attach(Entity child, Entity parent) {
    if (!exists(child) || (parent && !exists(parent))) return;
    // Climbs from the new parent. Meeting the child, which may be that parent itself, means the
    // link would close a ring that walks up the family could not leave.
    for (Entity above = parent; above; above = has<Family>(above) ? get<Family>(above)->parent : Entity{})
        if (above == child) return logError("an entity cannot belong to its own child");
    // Comes before the linking, so attaching to the same parent again moves the child to the end
    // of its list.
    detach(child);
    if (!parent) return;
    // Added only where it is lacking, for `add` would wipe the links of one already there.
    for (Entity member : {child, parent})
        if (!has<Family>(member)) add(member, Family{});
    Family& parents = *get<Family>(parent);
    Family& childs = *get<Family>(child);
    childs.parent = parent;
    childs.previous = parents.lastChild;
    (parents.lastChild ? get<Family>(parents.lastChild)->next : parents.firstChild) = child;
    parents.lastChild = child;
    if (marked(templates, parent.index)) markTemplate(child);
}

void World::show(Entity entity, bool visible) {
    // Without this an entity shown twice would be counted twice.
    if (marked(shown, entity.index) == visible) return;
    eachType(carried[entity.index], [&](ComponentType& type) { storeOf(type).visible += visible ? 1 : -1; });
    visible ? mark(shown, entity.index) : unmark(shown, entity.index);
    ++changes;
}

void World::activate(Entity entity, bool active) {
    if (!exists(entity)) return;
    // Templates stay hidden. Waking a parent also wakes children that had been put to sleep alone.
    if (!marked(templates, entity.index)) show(entity, active);
    eachChild(entity, [&](Entity child) { activate(child, active); });
}

void World::markTemplate(Entity entity) {
    if (!exists(entity)) return;
    show(entity, false);
    mark(templates, entity.index);
    eachChild(entity, [&](Entity child) { markTemplate(child); });
}

void World::reset() {
    next.forget();
    afterSimulation.forget();
    for (unsigned index = 0; index < usedWords * 64; ++index) {
        const Entity entity{index, alive[index]};
        if (!entity || marked(templates, index)) continue;
        const Family* family = get<Family>(entity);
        // A child shares the fate of its topmost parent: even one that is Kept goes when that
        // parent is destroyed.
        if (family && family->parent) continue;
        if (!has<Kept>(entity)) {
            destroy(entity);
            continue;
        }
        eachType(carried[index], [&](ComponentType& type) {
            if (type.elementSize) static_cast<AnyBuffer*>(storeOf(type).bytes(index))->clear();
        });
    }
}
