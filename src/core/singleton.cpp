/*
 * The container is sought by name before a new one is made and kept.
 */
#include "core/singleton.h"

Object& ISingleton::Container() {
    constexpr const char* mcn = "SingletonComponent";
    static Handle<Object> known;
    if (!known) known = Scenes::find(mcn);
    if (!known) {
        known = Object::create(mcn);
        known->keep();
    }
    return *known;
}
