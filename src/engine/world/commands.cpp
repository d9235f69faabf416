/*
 * Keeps commands as a row of bytes, each a Record followed by its payload, until play() carries
 * them out in order or forget() drops them. An entity is reserved in the world as soon as its
 * creation is recorded, so later records can name it, but it is born only in play(). Both walks
 * step by the payload's length and leave the memory for the next use.
 */
#include "engine/world/commands.h"

#include "engine/world/world.h"
#include <cstdlib>
#include <cstring>
#include <new>

// Frees the bytes only: play() or forget() must come before, or entities reserved here stay
// reserved.
Commands::~Commands() { std::free(bytes); }

Entity Commands::reserve(Entity original) {
    const Entity made = world.reserve();
    if (made) record(Kind::Create, made, original);
    return made;
}

Commands::Record& Commands::write(unsigned payload) {
    const unsigned size = sizeof(Record) + payload;
    if (used + size > capacity) {
        // Adding the size makes room even for a record larger than the doubled capacity. realloc
        // may move the bytes, so a Record& holds only until the next write().
        capacity = capacity * 2 + size + 4096;
        bytes = static_cast<unsigned char*>(std::realloc(bytes, capacity));
        if (!bytes) throw std::bad_alloc();
    }
    auto& record = *reinterpret_cast<Record*>(bytes + used);
    used += size;
    record.payload = payload;
    return record;
}

void Commands::record(Kind kind, Entity entity, Entity other) {
    if (!entity) return;
    Record& record = write(0);
    record.kind = kind;
    record.entity = entity;
    record.other = other;
}

void Commands::record(Kind kind, Entity entity, ComponentType& type, const void* value) {
    if (!entity && kind != Kind::Send) return;
    const bool oneElement = kind == Kind::Append || kind == Kind::Send;
    // A buffer is added without a value, since a copy of its bytes would share its memory.
    const unsigned size = oneElement ? type.elementSize : type.elementSize || !value ? 0 : type.size;
    // Rounded up to keep the next Record aligned: 12 bytes take 16, while 8 stay 8.
    Record& record = write((size + 7) / 8 * 8);
    record.kind = kind;
    record.entity = entity;
    record.type = &type;
    if (size) std::memcpy(&record + 1, value, size);
}

void Commands::play() {
    for (unsigned at = 0; at < used;) {
        Record& record = *reinterpret_cast<Record*>(bytes + at);
        at += sizeof(Record) + record.payload;
        const Entity entity = record.entity;
        switch (record.kind) {
        case Kind::Create:
            record.other ? world.copy(record.other, entity) : world.bear(entity);
            break;
        case Kind::Destroy:
            world.destroy(entity);
            break;
        case Kind::DestroyChildren:
            world.destroyChildren(entity);
            break;
        case Kind::Add:
            world.put(entity, *record.type, &record + 1);
            break;
        case Kind::Set:
            // put() also serves Add, so the check is what keeps Set from adding the component.
            if (world.carries(entity, *record.type)) world.put(entity, *record.type, &record + 1);
            break;
        case Kind::Remove:
            world.take(entity, *record.type);
            break;
        case Kind::Append:
            world.append(entity, *record.type, &record + 1);
            break;
        case Kind::Send:
            world.append(world.first(world.storeOf(*record.type)), *record.type, &record + 1);
            break;
        case Kind::Attach:
            world.attach(entity, record.other);
            break;
        case Kind::Wake:
            world.activate(entity, true);
            break;
        case Kind::Sleep:
            world.activate(entity, false);
            break;
        }
    }
    used = 0;
}

void Commands::forget() {
    for (unsigned at = 0; at < used;) {
        const Record& record = *reinterpret_cast<Record*>(bytes + at);
        at += sizeof(Record) + record.payload;
        // Only Create took something from the world when it was recorded.
        if (record.kind == Kind::Create) world.release(record.entity);
    }
    used = 0;
}
