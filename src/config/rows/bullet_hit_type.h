#pragma once

#include "config/enums.h"

#include <string_view>

inline namespace EF_BulletHitType_Extension {

// What a bullet does when it hits, as names joined by ",". A first one that is unknown makes it vanish; a later one
// throws a DataError.
EF_BulletHitType parseAsBulletHitType(std::string_view text);

}
