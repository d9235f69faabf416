#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The phone's own program around the game. On Linux there is none: nothing is taken, nothing answered.
namespace Host {

// Calls one of its methods; false when nobody took the call.
bool call(std::string_view method, const std::vector<std::string>& arguments = {});
std::optional<std::string> ask(std::string_view method);

// What the host says to a named object arrives on the main thread, at the object's `HostListener`s.
void say(std::string object, std::string method, std::string text); // from any thread
void deliver();                                                     // the loop calls it

// The phone's layer, or a test that plays one.
struct Methods {
    std::function<bool(std::string_view method, const std::vector<std::string>& arguments)> call;
    std::function<std::optional<std::string>(std::string_view method)> ask;
    std::string platform; // "Android" or "iOS": the game behaves as it does there
};
void connect(Methods methods);
std::string_view platform(); // empty unless the host names one

}

class HostListener {
public:
    virtual ~HostListener() = default;
    virtual void hostSays(const std::string& method, const std::string& text) = 0;
};
