#pragma once

#include "engine/render/stage/drawable.h"

namespace grindle {

// Turns its object steadily.
class Spin : public Component {
  public:
    void OnUpdate() override;
};

// Where a hero aims, and how far it reaches.
class AimCone : public Drawable {
  public:
    void Draw(DrawList& list) override;
};

// Keeps an element of the UI over an object of the world.
class Follow : public Component {
  public:
    SceneObject* target = nullptr;
    float height = 0;  // above the object

    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&Follow::target, &Follow::height>(); }
};

}  // namespace grindle
