/*
 * Lets the user drag, zoom and turn the view over the ground. Each Update applies the wheel, then
 * either a pinch by two points or a drag by one, and at last takes back what leads out of bounds.
 * Both gestures store the ground point that was first gripped in held_ and shift the camera until
 * it lies under the pointer again. Start clears the gesture state, as an old grip would make the
 * view jump.
 */
#include "worldview/camera/free_movement_strategy.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/frame/engine.h"
#include "simulation/core/world.h"
#include "simulation/level/pathfinding/world_path_finder.h"
#include "worldview/camera/move_towards.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

// Who has never had a hero begins in the middle of the arena.
void FreeMovementStrategy::Start() {
    dragging_ = pinching_ = false;
    glide_.Stop();
    if (!state_.following) LookAt({0, 0, 0}, state_.followDistance);
}

void FreeMovementStrategy::Update() {
    constexpr float kPerStep = -2.5f;
    // The focus ahead of all input is what the check at the end compares with, to tell in which
    // direction the view has gone.
    const glm::vec3 before = state_.Focus();
    const float wheel = engine_.input.Wheel().y;
    if (wheel != 0 && IsFree(engine_.input.MousePosition())) Zoom(wheel * kPerStep);
    const bool wasPinching = pinching_;
    const auto pinch = FindPinch();
    pinching_ = pinch.has_value();
    if (pinch) {
        // Zero marks a pinch without an earlier frame, so that ProcessPinch takes a new grip and
        // does not turn by an old angle.
        if (!wasPinching) lastApart_ = 0;
        ProcessPinch(*pinch);
    } else {
        // The finger that remains after a pinch goes on dragging without a new press.
        ProcessDrag(wasPinching);
    }
    EnsureWithinBounds(before);
}

// --- What the player holds the view by

std::optional<FreeMovementStrategy::Pinch> FreeMovementStrategy::FindPinch() const {
    const Input& input = engine_.input;
    const auto touches = input.Touches();
    std::optional<Pinch> pinch;
    if (touches.size() > 1) {
        pinch = {touches[0].position, touches[1].position};
    } else if (input.ButtonHeld(1) || input.ButtonHeld(2)) {
        // A mouse has one point, so the middle of the screen is the other: moving away from it
        // zooms in, and moving around it turns.
        pinch = {glm::vec2(engine_.stage.screen.size) * 0.5f, input.MousePosition()};
    }
    // The interface matters just at the start of a pinch; a running one may pass over it.
    if (!pinch || pinching_) return pinch;
    return IsFree(pinch->first) && IsFree(pinch->second) ? pinch : std::nullopt;
}

std::optional<glm::vec2> FreeMovementStrategy::FindPointer() const {
    const Input& input = engine_.input;
    const auto touches = input.Touches();
    if (touches.size() == 1) return touches[0].position;
    if (touches.empty() && input.ButtonHeld(0)) return input.MousePosition();
    return std::nullopt;
}

bool FreeMovementStrategy::HasJustPressed() const {
    const auto events = engine_.input.Events();
    return std::any_of(events.begin(), events.end(), [](const WindowEvent& event) {
        return event.kind == WindowEvent::Kind::PointerDown;
    });
}

// Points on the user interface are not free to hold the view by.
bool FreeMovementStrategy::IsFree(glm::vec2 pixel) const {
    return !engine_.ui.Find(pixel);
}

// --- How the view follows

void FreeMovementStrategy::Zoom(float amount) {
    // The upper limit is raised to minZoom if it is lower, since std::clamp is undefined for
    // crossed limits. A wheel step of 1 at distance 20 asks for 17.5.
    const float distance = std::clamp(DistanceFromGround() + amount, state_.minZoom,
                                      std::max(state_.minZoom, state_.maxZoom));
    LookAt(state_.Focus(), distance);
}

// The ground follows the fingers.
void FreeMovementStrategy::Turn(glm::vec2 way) {
    // Where atan2 wraps, the difference is off by a full turn, which is the same rotation.
    const float angle = std::atan2(way.y, way.x) - std::atan2(lastWay_.y, lastWay_.x);
    const glm::vec3 focus = state_.Focus();
    const float distance = DistanceFromGround();
    // The turn is about the vertical axis of the world, so the tilt stays. It also swings the view
    // off its focus, which is why focus and distance are read before it.
    state_.Pose().SetRotation(glm::angleAxis(angle, glm::vec3(0, 1, 0)) * state_.Pose().Rotation());
    LookAt(focus, distance);
}

void FreeMovementStrategy::ProcessPinch(const Pinch& pinch) {
    constexpr float kPerPixel = 0.05f;
    dragging_ = false;
    glide_.Stop();
    const glm::vec2 way = pinch.first - pinch.second;
    const glm::vec2 middle = (pinch.first + pinch.second) * 0.5f;
    const float apart = glm::length(way);
    // Two points in the same place have no direction to turn by, so the values of the last frame
    // are kept.
    if (apart == 0) return;
    if (lastApart_ == 0) {
        held_ = GroundAt(middle);
    } else {
        Turn(way);
        // Fingers that go from 100 to 120 pixels apart bring the camera 1 unit nearer.
        Zoom((lastApart_ - apart) * kPerPixel);
        // This has to come after Turn and Zoom, as both change which ground lies under the middle.
        state_.Pose().SetPosition(state_.Pose().Position() + held_ - GroundAt(middle));
    }
    lastWay_ = way;
    lastApart_ = apart;
}

void FreeMovementStrategy::ProcessDrag(bool wasPinching) {
    constexpr float kMoved = 0.1f;  // pixels
    const auto pointer = FindPointer();
    if (!pointer) return StopDragging();
    if (!dragging_) {
        // A press that began on the interface and then slid off it does not start a drag, because
        // it is no longer new.
        if ((!wasPinching && !HasJustPressed()) || !IsFree(*pointer)) return;
        dragging_ = true;
        glide_.Stop();
        lastPointer_ = *pointer;
        held_ = GroundAt(*pointer);
        return;
    }
    // A resting finger ends the glide, so letting go after a pause does not fling the view.
    // lastPointer_ stays as it is, so very slow movement adds up until it counts.
    if (glm::distance(*pointer, lastPointer_) <= kMoved) {
        glide_.Stop();
        return;
    }
    lastPointer_ = *pointer;
    // Moving the camera by this step brings held_ back under the pointer, so held_ stays the same
    // for the whole drag.
    const glm::vec3 step = held_ - GroundAt(*pointer);
    glide_.Drag(step);
    state_.Pose().SetPosition(state_.Pose().Position() + step);
}

void FreeMovementStrategy::StopDragging() {
    dragging_ = false;
    // Once the glide has run out or was stopped, this adds zero, so it may run in each frame
    // without a pointer.
    state_.Pose().SetPosition(state_.Pose().Position() + glide_.Next());
}

// The view stays over the arena, but may slide along the edge, so each direction is checked for
// itself. Those that lead back are always allowed: beyond a corner it would else be stuck for ever.
void FreeMovementStrategy::EnsureWithinBounds(glm::vec3 before) {
    constexpr float kFromHero = 15;
    const glm::vec3 now = state_.Focus();
    glm::vec3 allowed = now;
    if (const Entity* hero = state_.following) {
        const glm::vec3 place = WorldViewUtils::ToVector3XZ(hero->Position());
        // A focus 20 units away from the hero is pulled back to 15, on the line between them.
        allowed = MoveTowards(place, now, kFromHero);
    }
    const float off = DistanceFromGrid(before);
    const auto leadsOut = [&](glm::vec3 point) {
        const float there = DistanceFromGrid(point);
        // From 2 units off the grid, a step to 3 is refused and one to 1 is allowed. From inside,
        // where off is 0, each step that leaves the grid is refused.
        return there > 0 && there >= off;
    };
    if (now.x != before.x && leadsOut({now.x, 0, before.z})) allowed.x = before.x;
    if (now.z != before.z && leadsOut({before.x, 0, now.z})) allowed.z = before.z;
    if (allowed != now) LookAt(allowed, DistanceFromGround());
}

// --- The ground

glm::vec3 FreeMovementStrategy::GroundAt(glm::vec2 pixel) const {
    const Ray sight = state_.camera->GetView().ThroughScreen(pixel);
    // A sight that misses the ground, such as one above the horizon, falls back to the focus, so
    // there is a point to hold in any case.
    return sight.Hit({0, 0, 0}, {0, 1, 0}).value_or(state_.Focus());
}

float FreeMovementStrategy::DistanceFromGround() const {
    return glm::distance(state_.Pose().Position(), state_.Focus());
}

void FreeMovementStrategy::LookAt(glm::vec3 ground, float distance) {
    state_.Pose().SetPosition(ground - state_.Pose().Forward() * distance);
}

// How far a point is from the grid that heroes walk on. An arena without a grid has no edge.
float FreeMovementStrategy::DistanceFromGrid(glm::vec3 ground) const {
    const FVector position = WorldViewUtils::ToVectorXZ(ground);
    if (world_.Pathfinder->GetTileFromWorld(position)) return 0;
    const Tile* nearest = world_.Pathfinder->GetClampedTileFromWorld(position);
    return nearest ? glm::distance(WorldViewUtils::ToVector3XZ(nearest->WorldPosition), ground) : 0;
}

}  // namespace grindle
