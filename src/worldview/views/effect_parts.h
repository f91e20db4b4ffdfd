#pragma once

#include "engine/objects/fields.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

// A flat disc or ring, on the floor or turned towards the viewer. It stays as long as the effect
// lasts, or runs outwards and fades.
class FlatRing : public Drawable {
  public:
    float radius = 1;
    float endRadius = 1;
    float seconds = 0;  // how long the ring runs outwards; 0: it stays as it is
    bool looping = false;
    bool onFloor = true;
    Ink ink;

    void OnEnable() override;
    void OnUpdate() override;
    void Draw(DrawList& list) override;
    void SetColour(const Colour& colour) override {
        (ink.borderWidth > 0 ? ink.border : ink.colour) = colour;
    }

    static constexpr auto Fields() {
        using F = FlatRing;
        return FieldsOf<&F::radius, &F::endRadius, &F::seconds, &F::looping, &F::onFloor,
                        &F::ink>();
    }

  private:
    float age_ = 0;
};

}  // namespace grindle
