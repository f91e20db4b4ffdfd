/*
 * Lets time pass without changing anything, by tweening a value nobody keeps.
 */
#include "engine/tweens/value_tween.h"

namespace grindle {

TweenPtr Interval(double seconds, const Live* target) {
    const Property<float> nothing{target, [] { return 0.0f; }, [](float) {}};
    return To(nothing, 1, {.seconds = seconds});
}

}  // namespace grindle
