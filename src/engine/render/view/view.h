#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

#include "engine/objects/fields.h"

namespace grindle {

struct Ray {
    glm::vec3 origin{0};
    glm::vec3 direction{0, 0, 1};

    // Where the ray meets the plane through a point, if that lies ahead.
    std::optional<glm::vec3> Hit(glm::vec3 planePoint, glm::vec3 planeNormal) const;
};

// How a camera sees the world: the maths that drawing and game logic share. Space is left-handed
// with y up, and a camera looks along its own z. Points on the screen are in pixels from the lower
// left corner.
class View {
  public:
    struct Lens {
        float fieldOfView = 60;  // in degrees, from bottom to top
        float near = 0.3f;
        float far = 200;
        float height = 0;  // of what it sees, in units: above 0 there is no perspective

        static constexpr auto Fields() {
            return FieldsOf<&Lens::fieldOfView, &Lens::near, &Lens::far, &Lens::height>();
        }
        bool operator==(const Lens&) const = default;
    };

    View() : View(glm::mat4(1), {}, {1280, 720}) {}
    View(const glm::mat4& pose, const Lens& lens, glm::vec2 screen);
    bool operator==(const View&) const = default;

    glm::vec2 Screen() const { return screen_; }
    glm::vec3 Eye() const { return glm::vec3(pose_[3]); }
    glm::vec3 Right() const { return glm::vec3(pose_[0]); }
    glm::vec3 Up() const { return glm::vec3(pose_[1]); }
    glm::vec3 Forward() const { return glm::vec3(pose_[2]); }
    const glm::mat4& ToClip() const { return toClip_; }

    Ray ThroughScreen(glm::vec2 pixel) const;
    // A point on the screen: x and y in pixels, z the distance ahead, negative behind the camera.
    glm::vec3 ToScreen(glm::vec3 point) const;
    // The point in the world that has these three numbers on the screen.
    glm::vec3 FromScreen(glm::vec3 pixelAndDistance) const;
    float Distance(glm::vec3 point) const;
    // How many pixels high a unit is at that point.
    float PixelsPerUnit(glm::vec3 point) const;
    bool Sees(glm::vec3 centre, float radius) const;

    // A flat space at a point that faces the camera: x to its right, y up.
    glm::mat4 Facing(glm::vec3 point) const;
    // The same space for a line: x runs along it.
    glm::mat4 FacingAlong(glm::vec3 from, glm::vec3 direction) const;

  private:
    glm::mat4 pose_;
    glm::vec2 screen_;
    Lens lens_;
    glm::vec2 half_;  // of what it sees at distance 1, or anywhere without perspective
    glm::mat4 toClip_;
};

}  // namespace grindle
