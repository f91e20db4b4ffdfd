/*
 * Reads an ease: a list becomes the keys of a curve, anything else a named ease.
 */
#include "uikit/sequencer/sequencer_settings.h"

namespace grindle {

void ReadValue(const AuthoredValue& from, EaseSettings& to) {
    if (from.IsList()) {
        to.Ease = Ease::Curve;
        ReadValue(from, to.Curve);
    } else {
        ReadValue(from, to.Ease);
    }
}

}  // namespace grindle
