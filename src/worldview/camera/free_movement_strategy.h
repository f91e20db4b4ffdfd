#pragma once

#include <optional>

#include "worldview/camera/cam_state.h"
#include "worldview/camera/glide.h"

namespace grindle {

class Engine;
class GameWorld;

// Who has no hero looks around: one finger or the mouse drags the ground, which glides on for a
// moment; two fingers zoom and turn, as do the wheel and the right button. The view stays over the
// arena, and near a hero that has fallen.
class FreeMovementStrategy : public CamStrategy {
  public:
    FreeMovementStrategy(CamState& state, const Engine& engine, GameWorld& world)
        : state_(state), engine_(engine), world_(world) {}

    void Start() override;
    void Update() override;

  private:
    // Two points that the view is held by, in pixels.
    struct Pinch {
        glm::vec2 first;
        glm::vec2 second;
    };
    std::optional<Pinch> FindPinch() const;
    std::optional<glm::vec2> FindPointer() const;
    bool HasJustPressed() const;
    bool IsFree(glm::vec2 pixel) const;

    void Zoom(float amount);
    void Turn(glm::vec2 way);
    void ProcessPinch(const Pinch& pinch);
    void ProcessDrag(bool wasPinching);
    void StopDragging();
    void EnsureWithinBounds(glm::vec3 before);

    glm::vec3 GroundAt(glm::vec2 pixel) const;
    float DistanceFromGround() const;
    void LookAt(glm::vec3 ground, float distance);
    float DistanceFromGrid(glm::vec3 ground) const;

    CamState& state_;
    const Engine& engine_;
    GameWorld& world_;
    bool pinching_ = false;
    bool dragging_ = false;
    glm::vec3 held_{0};         // the point of the ground that is under the fingers
    glm::vec2 lastPointer_{0};  // where the fingers were in the last picture
    glm::vec2 lastWay_{0};      // from one finger to the other
    float lastApart_ = 0;       // pixels
    Glide glide_;
};

}  // namespace grindle
