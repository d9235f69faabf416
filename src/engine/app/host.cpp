#include "engine/app/host.h"

#include "engine/log.h"
#include "engine/scene/guard.h"
#include "engine/scene/scene.h"

#include <mutex>

namespace Host {

namespace {

struct Message {
    std::string object, method, text;
};

}

static Methods host;
static std::mutex mutex;
static std::vector<Message> messages;

void connect(Methods methods) { host = std::move(methods); }

std::string_view platform() { return host.platform; }

bool call(std::string_view method, const std::vector<std::string>& arguments) {
    return host.call && host.call(method, arguments);
}

std::optional<std::string> ask(std::string_view method) { return host.ask ? host.ask(method) : std::nullopt; }

void say(std::string object, std::string method, std::string text) {
    std::lock_guard lock(mutex);
    messages.push_back({std::move(object), std::move(method), std::move(text)});
}

void deliver() {
    std::vector<Message> now;
    {
        std::lock_guard lock(mutex);
        now.swap(messages);
    }
    for (const Message& message : now) {
        const Object* object = Scenes::find(message.object);
        if (!object) {
            logWarning("the host speaks to " + message.object + ", which is not there");
            continue;
        }
        // A listener may add components.
        for (std::size_t i = 0; i < object->components().size(); ++i) {
            Component& component = *object->components()[i];
            if (auto* listener = dynamic_cast<HostListener*>(&component))
                guarded(component, message.method, [&] { listener->hostSays(message.method, message.text); });
        }
    }
}

}
