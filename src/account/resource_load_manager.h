#pragma once

#include "engine/scene/object.h"

#include <any>
#include <map>
#include <optional>
#include <string>

// Fetches what the account layer's panels are made from. It goes with its scene, and comes again when it is asked for.
class ResourLoadMananger : public Component {
public:
    static ResourLoadMananger& GetInstance();

    // A new, hidden copy of the template in the bundle that the path ends with; none when there is no such template.
    Object* LoadAsset(const std::string& path, bool isCatch = false);

    // A file of the game as `std::string`, or a drawing as `const Sprite*`. With `isCatch` it is fetched only once.
    template<class T> std::optional<T> LoadResource(const std::string& path, bool isCatch);

private:
    static inline Handle<ResourLoadMananger> instance;
    std::map<std::string, std::any> ht;
};
