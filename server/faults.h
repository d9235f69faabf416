#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

namespace StandIn {

enum class FaultKind { Refuse, Late, Cut, Nonsense, Drop, Status };

// Something that goes wrong on purpose, for a number of commands.
struct Fault {
    FaultKind kind;
    int cmd = 0;   // 0: any
    int value = 0; // the code, the seconds or the status
    int times = 1;
};

// The faults that were ordered and have not happened yet. All but a refusal spoil the answer of a command that is done.
class Faults {
public:
    void order(const Fault& fault);
    void clear();
    std::optional<Fault> take(int cmd, bool beforeItIsDone);

private:
    std::mutex mutex;
    std::multimap<int, Fault> ordered; // by command
};

}
