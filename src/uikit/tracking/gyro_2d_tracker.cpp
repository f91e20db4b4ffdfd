/*
 * Turns changes in the device's attitude into a shift and a turn around the pose the object had on
 * waking. Each update adds the change since the last reading to a running sum, limits it, lets it
 * shrink and applies it. Only differences count, so a reset needs just a zero sum and a fresh
 * reading.
 */
#include "uikit/tracking/gyro_2d_tracker.h"

#include <cmath>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/tweens/properties.h"
#include "foundation/platform/developer_run.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

namespace {

// Sensors count from a device that lies on its back.
glm::vec2 DegreesOf(const glm::quat& q) {
    const glm::quat held = glm::quat(q.w, -q.x, -q.z, -q.y) * LookRotation({0, -1, 0});
    const float yaw = std::atan2(2 * (held.y * held.w + held.x * held.z),
                                 1 - 2 * (held.y * held.y + held.z * held.z));
    return {-glm::degrees(yaw), -ToEuler(held).x};
}

// Takes the short way round: from 179 to -179 degrees the difference is -358, which becomes 2.
float Wrapped(float degrees) {
    return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;
}

}  // namespace

void Gyro2DTracker::OnWake() {
    place_ = StandOf(Object());
    startingLocalPos_ = place_.get();
    startingLocalRotation_ = ToEuler(Object().transform.Local().rotation);
    paused_ = Connection(GetEngine().application.Paused, Bind<&Gyro2DTracker::OnPaused>(this));
}

void Gyro2DTracker::OnStart() {
    const auto* above = GetComponentInParents<Gyro2DTracker>(Object(), false);
    if (!InheritFromParent || !above) return;
    // Copied once at the start, so later changes to the tracker above do not arrive here.
    RangeDegrees = above->RangeDegrees;
    ReAdjust = above->ReAdjust;
}

void Gyro2DTracker::OnPaused(bool paused) {
    // The device may have been turned during the pause; without a new base that whole turn would
    // come as one jump.
    if (!paused) Reset();
}

void Gyro2DTracker::Reset() {
    finalDelta_ = {0, 0};
    rawGyro_ = Reading();
}

std::optional<glm::vec2> Gyro2DTracker::Reading() const {
    const Engine& engine = GetEngine();
    if (engine.input.attitude) return DegreesOf(*engine.input.attitude);
    static const bool pointerStandsIn = IsDeveloperRun();
    if (!pointerStandsIn) return std::nullopt;
    constexpr float kDegreesAcross = 72;
    const glm::vec2 part = engine.input.MousePosition() / glm::vec2(engine.stage.screen.size);
    return glm::vec2(-kDegreesAcross * part.x, kDegreesAcross * part.y);
}

glm::vec2 Gyro2DTracker::GetDelta() {
    // The new reading is stored even if it is empty, so the first one after a gap only sets the
    // base and moves nothing.
    const std::optional<glm::vec2> before = std::exchange(rawGyro_, Reading());
    if (!before || !rawGyro_) return {0, 0};
    const glm::vec2 delta = *rawGyro_ - *before;
    return {Wrapped(delta.x), Wrapped(delta.y)};
}

void Gyro2DTracker::OnUpdate() {
    finalDelta_ += GetDelta();
    float scale = 1;
    if (RangeDegrees > 0.001f) {
        const float length = glm::length(finalDelta_);
        if (!CircularRange) {
            finalDelta_ = glm::clamp(finalDelta_, -RangeDegrees, RangeDegrees);
        } else if (length > RangeDegrees) {
            // Keeps the direction: with a range of 20, (30, 40) is 50 long and becomes (12, 16),
            // where the square limit gives (20, 20).
            finalDelta_ *= RangeDegrees / length;
        }
        // Tilt now runs from -1 to 1 on each axis. Without a range the scale stays 1, and the
        // position and rotation ranges count per degree.
        scale = 1 / RangeDegrees;
    }
    // The cap at 1 makes a long frame end in the middle instead of swinging over to the other
    // side.
    if (ReAdjust > 0) finalDelta_ *= 1 - std::min(1.0f, GetEngine().time.delta * ReAdjust);

    const glm::vec2 tilt = scale * finalDelta_;
    const glm::vec3 place =
        startingLocalPos_ + glm::vec3(PositionRange.x * tilt.x, -PositionRange.y * tilt.y, 0);
    if (place != place_.get()) place_.set(place);
    if (RotationRange == glm::vec3(0)) return;
    const glm::vec3 turn(RotationRange.y * tilt.y, RotationRange.x * tilt.x,
                         RotationRange.z * tilt.x);
    Object().transform.SetLocalRotation(FromEuler(startingLocalRotation_ - turn));
}

}  // namespace grindle
