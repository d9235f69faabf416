#include "server/faults.h"

namespace StandIn {

void Faults::order(const Fault& fault) {
    const std::lock_guard guard(mutex);
    ordered.emplace(fault.cmd, fault);
}

void Faults::clear() {
    const std::lock_guard guard(mutex);
    ordered.clear();
}

std::optional<Fault> Faults::take(int cmd, bool beforeItIsDone) {
    const std::lock_guard guard(mutex);
    for (const int key : {cmd, 0})
        for (auto [entry, end] = ordered.equal_range(key); entry != end; ++entry) {
            if ((entry->second.kind == FaultKind::Refuse) != beforeItIsDone) continue;
            const Fault fault = entry->second;
            if (--entry->second.times < 1) ordered.erase(entry);
            return fault;
        }
    return {};
}

}
