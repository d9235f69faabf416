#include "engine/scene/guard.h"

#include "engine/log.h"
#include "engine/scene/object.h"

#include <exception>

void logFailure(const Component& component, std::string_view what) { logFailure(component.object().path(), what); }

void logFailure(std::string_view where, std::string_view what) {
    std::string reason = "unknown";
    try {
        throw;
    } catch (const std::exception& error) {
        reason = error.what();
    } catch (...) {}
    logError(std::string(where) + ", " + std::string(what) + ": " + reason);
}
