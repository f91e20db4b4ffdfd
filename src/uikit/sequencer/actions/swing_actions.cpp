/*
 * Builds tweens that punch or shake a target's position, scale or rotation. Find picks the
 * property and its tag for both phases, so what Cache notes for resetting is what Perform later
 * moves.
 */
#include "uikit/sequencer/actions/swing_actions.h"

#include "engine/tweens/properties.h"
#include "engine/tweens/wobble.h"

namespace grindle {

SwingAction::Controlled SwingAction::Find() const {
    switch (Control) {
        case ControlTypes::Position:
            return {LocalPositionTag, StandOf(*Target())};
        case ControlTypes::Scale:
            return {LocalScaleTag, ScaleOf(*Target())};
        case ControlTypes::Rotation:
            break;
    }
    return {LocalRotationTag, AnglesOf(*Target())};
}

void SwingAction::Cache(ObjectActionMap& resetMap) {
    if (!Target()) return;
    const auto [tag, property] = Find();
    // The value is read now, so a reset restores what stood at caching.
    resetMap.SetTagAction(Target(), tag, ActionToSet(property, property.get()));
}

void SwingAction::Perform(double time, Sequence& sequence) {
    if (Target()) sequence.Insert(time, Swing(Find().property));
}

TweenPtr UIAnimPunchAction::Swing(const Property<glm::vec3>& property) const {
    return Punch(property, Amount, Vibrato, Elasticity, StepSettings(Ease));
}

TweenPtr UIAnimShakeAction::Swing(const Property<glm::vec3>& property) const {
    // One strength serves all three axes.
    return Shake(property, glm::vec3(Strength), Vibrato, Randomness, StepSettings(Ease));
}

}  // namespace grindle
