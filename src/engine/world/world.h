#pragma once

#include "engine/world/commands.h"

// Who belongs to whom. Present on parents and children, written by the world alone.
struct Family {
    Entity parent, firstChild, lastChild, previous, next;
};

// A name for messages and debugging.
struct DebugName {
    const char* text;
};

// Marks what stays when a battle is entered or left: queues, and what managers own.
struct Kept {};

// A copy of values, taken at one moment. Every file of the battle includes this header: a std::vector would weigh it
// down.
template<class T> class Copies {
public:
    explicit Copies(unsigned room) : values(static_cast<T*>(__builtin_malloc(room * sizeof(T) + 1))) {}
    Copies(Copies&& other) : values(other.values), used(other.used) { other.values = nullptr; }
    Copies& operator=(Copies&&) = delete;
    ~Copies() { __builtin_free(values); }

    const T* begin() const { return values; }
    const T* end() const { return values + used; }
    const T& operator[](unsigned i) const { return values[i]; }
    unsigned size() const { return used; }
    bool empty() const { return used == 0; }
    void add(const T& value) { __builtin_memcpy(values + used++, &value, sizeof(T)); }

private:
    T* values;
    unsigned used = 0;
};

// The battle's entities and what they carry.
//
// Visits go in one order, that of entity index, which neither hits nor deaths of others change. A value stays where it
// is until its component is removed, so references to it stay good. Template entities and sleeping ones are never
// visited, counted or found; they can be reached by their reference.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    Commands next{*this};            // happens when the next tick begins: the usual way to change the world
    Commands afterSimulation{*this}; // happens when the simulation group has run
    double time = 0;                 // battle time: the sum of all ticks

    // Visits every entity that has what the function takes: `T&` must be there, `T*` may be, `Entity` is the entity
    // itself. Types that must not be there are template arguments:
    //
    //     world.each<MonsterDieData>([&](Entity self, MonsterData& monster, const Transform& place) { ... });
    //
    // The visit may change the world at once: what has lost a component is then passed over.
    template<class... Refused, class Visit> void each(Visit&& visit) {
        start<Refused...>(visit, &BareOf<Visit>::type::operator());
    }

    bool exists(Entity entity) const { return entity.version && alive[entity.index] == entity.version; }
    template<class... T> bool has(Entity entity) {
        return exists(entity) && (storeOf(componentType<T>).holds(entity.index) && ...);
    }
    template<class T> T* get(Entity entity) {
        Store& store = storeOf(componentType<T>);
        return exists(entity) && store.holds(entity.index) ? &store.template at<T>(entity.index) : nullptr;
    }

    // How many entities carry a component.
    template<class T> unsigned count() { return storeOf(componentType<T>).visible; }

    // The first entity that carries a component, its value if there is any, and the value that must be there.
    template<class T> Entity entityWith() { return first(storeOf(componentType<T>)); }
    template<class T> T* find() { return get<T>(entityWith<T>()); }
    template<class T> T& one() {
        if (T* value = find<T>()) return *value;
        missing(componentType<T>);
    }

    template<class T> Copies<T> copies() {
        Copies<T> all(count<T>());
        each([&](const T& value) { all.add(value); });
        return all;
    }

    // Changes that happen at once; each does what the command of the same name does.
    template<class... Values> Entity create(const Values&... values) {
        const Entity made = bear(reserve());
        (add(made, values), ...);
        return made;
    }
    template<class... Values> Entity make(Entity original, const Values&... values) {
        const Entity made = copy(original, reserve());
        (add(made, values), ...);
        return made;
    }
    template<class T> void add(Entity entity, const T& value) { put(entity, componentType<T>, &value); }
    template<class T> void remove(Entity entity) { take(entity, componentType<T>); }
    void destroy(Entity entity);
    void destroyChildren(Entity parent);
    // A child's place is relative to its parent, and it goes when its parent goes. No parent sets it free.
    void attach(Entity child, Entity parent);
    // With all its children. A sleeping entity is neither visited, drawn nor touched.
    void activate(Entity entity, bool active);

    // A template holds components and children for copies to be made of.
    template<class... Values> Entity createTemplate(const Values&... values) {
        const Entity made = create(values...);
        markTemplate(made);
        return made;
    }

    // Clears the field for another battle: only templates and what is Kept stay, with empty buffers; commands that
    // have not happened yet are forgotten.
    void reset();

    static constexpr unsigned mostEntities = 65536, mostTypes = 512;

private:
    friend class Commands;
    friend class Schedule;

    static constexpr unsigned words = mostEntities / 64;

    // One component type: a bit an entity, and pages of 64 values that are made when first needed.
    struct Store {
        ComponentType* type;
        unsigned visible;
        unsigned lowest; // no word before it has a bit
        std::uint64_t has[words];
        unsigned char* pages[words];

        bool holds(unsigned index) const { return has[index / 64] >> index % 64 & 1; }
        template<class T> T& at(unsigned index) { return reinterpret_cast<T*>(pages[index / 64])[index % 64]; }
        void* bytes(unsigned index) { return pages[index / 64] + std::size_t(index % 64) * type->size; }
    };

    template<class T> struct BareOf { using type = T; };
    template<class T> struct BareOf<T&> { using type = T; };

    // How a visit comes by one of its parameters.
    template<class Parameter> struct Source {
        static_assert(sizeof(Parameter) == 0, "a visit takes Entity, T& and T*");
    };

    template<class... Refused, class Visit, class Owner, class... Parameters>
    void start(Visit& visit, void (Owner::*)(Parameters...) const) {
        walk<Refused...>(visit, Source<Parameters>(*this)...);
    }
    template<class... Refused, class Visit, class Owner, class... Parameters>
    void start(Visit& visit, void (Owner::*)(Parameters...)) {
        walk<Refused...>(visit, Source<Parameters>(*this)...);
    }

    template<class... Refused, class Visit, class... Sources> void walk(Visit& visit, Sources... sources) {
        for (unsigned word = 0; word < usedWords; ++word) {
            const auto matching = [&] {
                return shown[word] & (sources.matching(word) & ...) &
                    ~(std::uint64_t(0) | ... | storeOf(componentType<Refused>).has[word]);
            };
            std::uint64_t left = matching();
            if (!left) continue;
            (sources.open(word), ...);
            for (unsigned seen = changes; left;) {
                const unsigned bit = __builtin_ctzll(left);
                left &= left - 1;
                visit(sources.get(word, bit)...);
                if (changes == seen) continue;
                seen = changes;
                left &= matching();
                (sources.open(word), ...);
            }
        }
    }

    Store& storeOf(ComponentType& type) {
        Store* store = stores[type.id];
        return store ? *store : open(type);
    }
    Store& open(ComponentType& type);
    Entity first(Store& store) const;
    [[noreturn]] void missing(const ComponentType& type) const;

    Entity reserve();
    void release(Entity entity);
    Entity bear(Entity reserved);
    Entity copy(Entity original, Entity reserved);
    bool carries(Entity entity, ComponentType& type) { return exists(entity) && storeOf(type).holds(entity.index); }
    void put(Entity entity, ComponentType& type, const void* value);
    void take(Entity entity, ComponentType& type);
    void append(Entity entity, ComponentType& type, const void* value);
    void markTemplate(Entity entity);
    void show(Entity entity, bool visible);
    void detach(Entity child);
    template<class Do> void eachChild(Entity parent, Do&& action);

    Store* stores[mostTypes] = {};
    unsigned usedWords = 0;
    unsigned changes = 0; // counts what could change the set that a visit walks over
    std::uint64_t* shown;
    std::uint32_t* alive; // the version that lives at each index, 0 for none
    std::uint32_t* versions;
    std::uint64_t* taken;
    std::uint64_t* templates;
    std::uint64_t (*carried)[mostTypes / 64]; // the types that each entity carries
    unsigned firstFree = 0;
};

template<> struct World::Source<Entity> {
    const World& world;

    explicit Source(World& world) : world(world) {}
    std::uint64_t matching(unsigned) const { return ~std::uint64_t(0); }
    void open(unsigned) {}
    Entity get(unsigned word, unsigned bit) const { return {word * 64 + bit, world.alive[word * 64 + bit]}; }
};

template<class T> struct World::Source<T&> {
    Store& store;
    T* page = nullptr;

    explicit Source(World& world) : store(world.storeOf(componentType<T>)) {}
    std::uint64_t matching(unsigned word) const { return store.has[word]; }
    void open(unsigned word) { page = reinterpret_cast<T*>(store.pages[word]); }
    T& get(unsigned, unsigned bit) const { return page[bit]; }
};

template<class T> struct World::Source<T*> {
    Store& store;
    T* page = nullptr;

    explicit Source(World& world) : store(world.storeOf(componentType<T>)) {}
    std::uint64_t matching(unsigned) const { return ~std::uint64_t(0); }
    void open(unsigned word) { page = reinterpret_cast<T*>(store.pages[word]); }
    T* get(unsigned word, unsigned bit) const { return store.has[word] >> bit & 1 ? page + bit : nullptr; }
};
