#pragma once

#include <glm/vec3.hpp>

#include "engine/tweens/value_tween.h"

namespace grindle {

// Both tweens swing a value around where it stands when they begin, ever less, and leave it there.

// Knocks the value in a direction. `vibrato` is how often it swings in a second, `elasticity` how
// far back it goes beyond the start: 1 as far as forth, 0 not at all.
TweenPtr Punch(Property<glm::vec3> property, glm::vec3 amount, int vibrato, float elasticity,
               const TweenSettings& settings);

// Shakes it every way. `randomness` is how many degrees a swing may miss the straight way back.
TweenPtr Shake(Property<glm::vec3> property, glm::vec3 strength, int vibrato, float randomness,
               const TweenSettings& settings);

}  // namespace grindle
