/*
 * Collects one position's gems with a non-empty synthesis by qual, keeping the first of equals.
 */
#include "config/equipment.h"

#include "config/store.h"

std::map<int, const sm_gem*> sm_gem::GetGemConfInfo(int posId) {
    std::map<int, const sm_gem*> gems;
    for (const sm_gem& gem : GameConfigData::Ins().Gem())
        if (gem.position == posId && !gem.synthesis.empty()) gems.emplace(gem.qual, &gem);
    return gems;
}
