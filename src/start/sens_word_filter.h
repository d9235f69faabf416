#pragma once

#include "core/singleton.h"

#include <functional>
#include <string>
#include <string_view>

// Checks names that players type. The list of words comes once a run, and until then every name passes. When it
// can't be had, the only way on is to quit.
class SensWordFilter : public SingletonComponent<SensWordFilter> {
public:
    static void Init() { Instance(); }
    // The answer comes at once, but for the one channel that asks a service of its own. It never comes when that
    // service answers nonsense: the name is not sent then.
    static void HasSenswords(const std::string& text, std::function<void(bool found)> answer);
    static std::string Filter(std::string_view text, std::string_view mask);

private:
    void OnAwake() override;
};

// Names for new players, joined by chance from three lists.
namespace NameHelper {
void Init();
std::string GetRandomName();
}
