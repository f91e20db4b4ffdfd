#pragma once

#include "foundation/math/fixed_number.h"

namespace grindle {

class LevelPayloadManager;
class WorldScenoHooks;

// Who pushes from which end of the bar. Users see themselves on the left; on a one-way road
// everybody sees the attackers there.
struct TugOfWarSides {
    int left;
    int right;

    TugOfWarSides(const LevelPayloadManager& manager, const WorldScenoHooks& hooks);
    // The progress of the cart as it is seen, from the left end.
    float Seen(FixedNumber progress) const {
        return left == 2 ? 1 - progress.FloatValue() : progress.FloatValue();
    }
    bool operator==(const TugOfWarSides&) const = default;
};

}  // namespace grindle
