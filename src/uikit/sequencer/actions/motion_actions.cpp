/*
 * Works out where fades, flights, moves, turns and scalings lead. ValueAction::Cache reads the
 * target's value and passes it to There, which returns the other end of the way; for InFrom the
 * two ends are then swapped. There may also change the value it is given, but the reset action is
 * registered before that and still leads back to where the target was found.
 */
#include "uikit/sequencer/actions/motion_actions.h"

#include <algorithm>

#include "engine/objects/scene_object.h"

namespace grindle {

namespace {

// The table is indexed by the enum's value, so its rows must keep the order of FlyDirections.
glm::vec3 WayOf(UIAnimFlyAction::FlyDirections direction) {
    constexpr glm::vec3 kTravelDirections[] = {{-1, 0, 0}, {1, 0, 0}, {0, 1, 0},
                                               {0, -1, 0}, {0, 0, 1}, {0, 0, -1}};
    return kTravelDirections[static_cast<size_t>(direction)];
}

// The same object's place, had it stood where the other one stands.
glm::vec3 StandAt(SceneObject& object, const SceneObject& other) {
    const glm::vec3 there = other.transform.Position();
    const SceneObject* parent = object.Parent();
    const glm::vec3 local = parent ? parent->transform.PointToLocal(there) : there;
    // StandOf may count from another origin than the local position, so only the difference is
    // carried over. With a stand of 10, a local position of 110 and the other object at 150, the
    // result is 50.
    return StandOf(object).get() + local - object.transform.Local().position;
}

}  // namespace

float UIAnimFadeAction::There(float& here) const {
    switch (FadeMode) {
        case FadeModes::Absolute:
            return Alpha;
        case FadeModes::Relative:
            return std::clamp(here + Alpha, 0.0f, 1.0f);
        case FadeModes::Multiply:
            break;
    }
    // Multiply ends up here. An alpha of 0.8 times 0.5 gives 0.4, while Relative would reach 1.3
    // and is held at 1.
    return std::clamp(here * Alpha, 0.0f, 1.0f);
}

glm::vec3 UIAnimFlyAction::There(glm::vec3& here) const {
    if (from) here = StandAt(*Target(), *from);
    return here + WayOf(Travel) * Distance;
}

Property<glm::vec3> UIAnimMoveToObjectAction::Find(SceneObject& target) const {
    // Without a locator the property has no owner, so Cache stops before There would use the null
    // pointer.
    return TargetLocator ? WorldPlaceOf(target) : Property<glm::vec3>();
}

Turn UIAnimRotateAction::There(Turn& here) const {
    if (RotationMode == RotationModes::Absolute) return {Rotation};
    // The turn goes by +Rotation either way. Found at 30 with a Rotation of 90, OutTo runs from 30
    // to 120 and InFrom, after the swap, from -60 to 30.
    return {Direction == StepDirections::OutTo ? here.degrees + Rotation : here.degrees - Rotation};
}

TweenPtr UIAnimRotateAction::Way(const Turn& from, const Turn& to,
                                 const TweenSettings& settings) const {
    if (RotationMode == RotationModes::Absolute) return ValueAction::Way(from, to, settings);
    // Tweens the angles as plain numbers, so that a turn of 360 degrees is not lost as no turn at
    // all.
    return FromTo(AnglesOf(*Target()), from.degrees, to.degrees, settings);
}

glm::vec3 UIAnimScaleAction::There(glm::vec3& here) const {
    switch (ScaleMode) {
        case ScaleModes::Absolute:
            return Scale;
        case ScaleModes::Relative:
            return here + Scale;
        case ScaleModes::Multiply:
            break;
    }
    return here * Scale;
}

}  // namespace grindle
