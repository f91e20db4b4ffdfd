#pragma once

#include <string>

#include "engine/objects/fields.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

// A straight line between two points of the world: beams, ropes, the way of an escort.
class LineRenderer : public Drawable {
  public:
    glm::vec3 from{0};
    glm::vec3 to{0};
    float width = 0.1f;
    Ink ink;

    void Draw(DrawList& list) override;
    void SetColour(const Colour& colour) override { ink.colour = colour; }

    static constexpr auto Fields() {
        return FieldsOf<&LineRenderer::from, &LineRenderer::to, &LineRenderer::width,
                        &LineRenderer::ink>();
    }
};

// A line of text at its object's place, turned towards the viewer. The size is in units.
class WorldText : public Drawable {
  public:
    std::string text;
    TextStyle style{.size = 0.5f};

    void Draw(DrawList& list) override;
    void SetColour(const Colour& colour) override { style.ink.colour = colour; }

    static constexpr auto Fields() { return FieldsOf<&WorldText::text, &WorldText::style>(); }
};

// The soft dark disc on the floor under whoever stands, walks or jumps above it.
class FloorShadow : public Drawable {
  public:
    float radius = 0.8f;
    float strength = 0.45f;
    float floor = 0;  // its height

    void Draw(DrawList& list) override;

    static constexpr auto Fields() {
        return FieldsOf<&FloorShadow::radius, &FloorShadow::strength, &FloorShadow::floor>();
    }
};

}  // namespace grindle
