#include "core/singleton.h"

#include <cstdlib>
#include <cxxabi.h>

Object& managerContainer() {
    static Handle<Object> known;
    if (!known) known = Scenes::find("SingletonComponent");
    if (!known) {
        known = Object::create("SingletonComponent");
        known->keep();
    }
    return *known;
}

std::string className(const std::type_info& type) {
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    const std::string text = name ? name : type.name();
    std::free(name);
    return text;
}
