#pragma once

#include "engine/objects/fields.h"

namespace grindle {

class ConstantRotate : public Component {
  public:
    glm::vec3 Rotation{0};  // degrees a second
    bool Local = false;     // about its own axes, or else those of the world

    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&ConstantRotate::Rotation, &ConstantRotate::Local>();
    }
};

// Swings around the way that it was turned at first.
class SinRotate : public Component {
  public:
    glm::vec3 Rotation{0};  // degrees to each side
    float Speed = 1;
    bool Local = false;  // in its parent, or else in the world

    void CopyFrom(const SinRotate& other);

    void OnWake() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&SinRotate::Rotation, &SinRotate::Speed, &SinRotate::Local>();
    }

  private:
    glm::vec3 initialRotation_{0};
};

// Is turned the same way in the world, whatever its parents do.
class FreezeRotation : public Component {
  public:
    glm::quat rotation{1, 0, 0, 0};

    void OnLateUpdate() override { Object().transform.SetRotation(rotation); }

    static constexpr auto Fields() { return FieldsOf<&FreezeRotation::rotation>(); }
};

// Goes where another object goes.
class MatchTransfrom : public Component {
  public:
    SceneObject* target = nullptr;
    bool matchPosition = false;
    bool matchRotation = false;

    void OnEnable() override { followed_ = target; }
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&MatchTransfrom::target, &MatchTransfrom::matchPosition,
                        &MatchTransfrom::matchRotation>();
    }

  private:
    Weak<SceneObject> followed_;
};

}  // namespace grindle
