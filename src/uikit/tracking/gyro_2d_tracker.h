#pragma once

#include <optional>

#include "engine/objects/fields.h"
#include "engine/tweens/value_tween.h"
#include "foundation/signals/connection.h"

namespace grindle {

// Shifts and tilts its object as the device is tilted, so that pictures seem to have depth. Without
// a sensor it rests; in a developer run the pointer stands in for one.
class Gyro2DTracker : public Component {
  public:
    glm::vec2 PositionRange{0};      // how far it goes when tilted fully, sideways and up
    glm::vec3 RotationRange{0};      // in degrees
    bool InheritFromParent = false;  // takes the next two from the nearest tracker above
    float RangeDegrees = 20;         // that count as tilted fully; 0: no limit
    float ReAdjust = 0;              // how fast it drifts back to the middle, each second
    bool CircularRange = false;

    // The way in which the device is held now counts as straight.
    void Reset();

    void OnWake() override;
    void OnStart() override;
    void OnEnable() override { Reset(); }
    void OnUpdate() override;

    static constexpr auto Fields() {
        using G = Gyro2DTracker;
        return FieldsOf<&G::PositionRange, &G::RotationRange, &G::InheritFromParent,
                        &G::RangeDegrees, &G::ReAdjust, &G::CircularRange>();
    }

  private:
    // How the device is tilted, in degrees, sideways and up.
    std::optional<glm::vec2> Reading() const;
    glm::vec2 GetDelta();
    void OnPaused(bool paused);

    Property<glm::vec3> place_;
    glm::vec3 startingLocalPos_{0};
    glm::vec3 startingLocalRotation_{0};
    glm::vec2 finalDelta_{0};
    std::optional<glm::vec2> rawGyro_;
    Connection paused_;
};

}  // namespace grindle
