#pragma once

#include "engine/world/entity.h"

#include <unordered_map>

struct immovableBuffInfo {
    float liveTime = 0;
    Entity effectEntity;
};

// Who is rooted and for how long, by the index of its entity. Nothing uses it yet: monsters carry their buffs
// themselves.
class BuffStateSharedData {
public:
    static BuffStateSharedData& Instance() {
        static BuffStateSharedData shared(64);
        return shared;
    }
    explicit BuffStateSharedData(std::size_t capacity) { states.reserve(capacity); }

    // Who is rooted already stays as it is.
    void AddImmovableBuffStates(int entityIndex, float liveTime, Entity effectEntity) {
        states.try_emplace(entityIndex, immovableBuffInfo{liveTime, effectEntity});
    }
    void SetImmovableBuffStates(int entityIndex, float liveTime) {
        if (HaveImmovableBuffStates(entityIndex)) states[entityIndex].liveTime = liveTime;
    }
    bool HaveImmovableBuffStates(int entityIndex) const { return states.contains(entityIndex); }
    immovableBuffInfo GetImmovableBuffStates(int entityIndex) const {
        return HaveImmovableBuffStates(entityIndex) ? states.at(entityIndex) : immovableBuffInfo{};
    }
    bool RemoveImmovableBuffStates(int entityIndex) { return states.erase(entityIndex); }
    void Dispose() { states = {}; }

private:
    std::unordered_map<int, immovableBuffInfo> states;
};
