#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/render/colour.h"
#include "engine/render/picture/texture.h"
#include "engine/render/rect.h"
#include "engine/render/sprites/sprite_atlas.h"

namespace grindle {

// How a shape is filled.
struct Ink {
    Colour colour;
    Colour border{0, 0, 0, 0};
    float borderWidth = 0;  // inside the shape; around the letters of a text
    float blur = 0;         // how far inside the outline it takes to become solid
    bool glow = false;      // adds its light instead of covering

    static constexpr auto Fields() {
        return FieldsOf<&Ink::colour, &Ink::border, &Ink::borderWidth, &Ink::blur, &Ink::glow>();
    }
};

struct TextStyle {
    float size = 16;  // of an em
    Ink ink;
    bool bold = false;
    bool italic = false;

    static constexpr auto Fields() {
        return FieldsOf<&TextStyle::size, &TextStyle::ink, &TextStyle::bold, &TextStyle::italic>();
    }
};

struct SpriteVertex {
    glm::vec3 position;
    glm::vec2 uv;   // in pixels of the atlas, or from 0 to 1 over a texture, from the upper left
    Colour32 fill;  // both multiplied with their opacity, and alike at all corners of a quad
    Colour32 border;
    // How many pixels of the target the atlas's field is stretched over, and the values from which
    // border and fill begin. For a texture the first says how grey it is.
    float sharpness;
    float borderFrom;
    float fillFrom;

    bool operator==(const SpriteVertex&) const = default;
};
using SpriteQuad = std::array<SpriteVertex, 4>;  // around from the lower left
// The upright rectangle around a quad, or as much of it as the clip rectangle leaves.
Rect SeenPart(std::span<const SpriteVertex, 4> quad, const std::optional<Rect>& clip);

// Collects flat things: the HUD and the dialogs, marks on the floor, particles, lines and texts in
// the world. What is added later lies on top. One batch is usually one draw call, whatever it
// holds; a texture or another clip rectangle begins a new one.
//
//     batch.Clear();
//     batch.SetSpace(canvasToScreen, canvasScale);
//     batch.Box(panel, 12, {.colour = kNavy, .border = kWhite, .borderWidth = 2});
//     batch.PushClip(panelOnScreen);
//     batch.Text("Ready", panel.min + 10.0f, {.size = 24});
//     batch.PopClip();
//
// Shapes are given in the units of the current space; y grows upwards.
class SpriteBatch {
  public:
    explicit SpriteBatch(SpriteAtlas& atlas) : atlas_(atlas) {}

    // Empties it and keeps its memory, space and clip rectangles return to none.
    void Clear();
    // An empty batch for the same kind of target.
    SpriteBatch Blank() const { return SpriteBatch(atlas_); }
    // Adds another batch on top, as it was drawn.
    void Append(const SpriteBatch& drawn);
    // Adds one for the screen without what its large solid shapes hide, or the own clip rectangle:
    // what lies under a dialog costs nothing then, where the processor draws. Neighbours that do
    // not touch are drawn in any order, so that the lines of a list share their runs.
    void AppendSeen(const SpriteBatch& drawn);

    // Where the shapes that follow lie in the target or the world, and how many pixels of the
    // target one of their units covers: edges are as soft as one pixel.
    void SetSpace(const glm::mat4& space, float pixelsPerUnit);

    // A clip rectangle, in pixels of the target: only what lies in it and those around it is seen.
    void PushClip(const Rect& clip);
    void PopClip();

    void Box(const Rect& box, float cornerRadius, const Ink& ink);
    void Disc(glm::vec2 centre, float radius, const Ink& ink);
    // A piece of a disc; angles in radians, clockwise from the top.
    void Pie(glm::vec2 centre, float radius, float from, float sweep, const Ink& ink);
    // A line with round ends.
    void Line(glm::vec2 from, glm::vec2 to, float width, const Ink& ink);
    // Writes one line without markup, from a pen on the baseline. Returns where the pen stops.
    glm::vec2 Text(std::string_view text, glm::vec2 pen, const TextStyle& style);

    // A texture, or the part of it that uv names (from 0 to 1, from the upper left). The texture
    // must exist until the batch is drawn.
    void Picture(const Texture& texture, const Rect& box, Colour tint = {}, float greyness = 0,
                 const Rect& uv = {{0, 0}, {1, 1}});
    // A picture with any four corners in a row: part of one that is filled, turned or sheared.
    struct Corner {
        glm::vec2 position;
        glm::vec2 uv;
    };
    void Picture(const Texture& texture, const Corner (&corners)[4], Colour tint = {},
                 float greyness = 0);
    // Four corners of plain colour in a row.
    void Quad(const glm::vec2 (&corners)[4], Colour colour);

    // What the renderer reads: four vertices make a quad, and each run of quads is drawn at once.
    // The middle of a large box is a run of its own: it has no shape that would have to be read,
    // and where the processor draws, that halves what panels cost.
    enum class Paint {
        Shape,  // out of the atlas
        Plain,  // one colour
        Solid,  // one colour that hides what lies below
    };
    struct Run {
        const Texture* texture;  // none: the atlas
        std::optional<Rect> clip;
        size_t firstQuad;
        size_t quads;
        Paint paint = Paint::Shape;

        bool operator==(const Run&) const = default;
        bool GoesOnWith(const Run& next) const {
            return texture == next.texture && clip == next.clip && paint == next.paint;
        }
    };
    const std::vector<SpriteVertex>& Vertices() const { return vertices_; }
    const std::vector<Run>& Runs() const { return runs_; }
    const SpriteAtlas& Atlas() const { return atlas_; }

  private:
    struct Field;  // how the atlas is read for one shape
    struct Cover {
        Rect area;
        size_t quad;  // what was drawn before this one lies below it
    };
    struct OpenRun {  // takes in what lies on nothing that comes after it
        Run run;
        Rect bounds;
        std::vector<Rect> areas;
        std::vector<SpriteVertex> vertices;

        bool Touches(const Rect& area) const;
    };

    Field DiscField(float radius, const Ink& ink) const;
    static Field SolidField(const Ink& ink);
    Paint PaintOf(const Rect& middle, const Field& field) const;
    std::optional<Rect> Clipped(const std::optional<Rect>& clip) const;  // by the own one, too
    void FindCovers(const SpriteBatch& drawn);
    void AddSeen(const Run& run, size_t place, const SpriteQuad& quad, size_t firstCover);
    void AddToOpenRun(const Run& run, const SpriteQuad& quad, const Rect& area);
    void CloseRuns();
    void Add(const Run& run, const SpriteQuad& quad);
    void Add(const Texture* texture, const Corner (&corners)[4], const Field& field);
    void AddBox(const Rect& shape, const Rect& uv, const Field& field);

    SpriteAtlas& atlas_;
    std::vector<SpriteVertex> vertices_;
    std::vector<Run> runs_;
    std::vector<Rect> clips_;
    std::vector<Cover> covers_;
    std::vector<OpenRun> open_;
    size_t openCount_ = 0;  // the others only keep their memory
    glm::mat4 space_{1};
    float pixelsPerUnit_ = 1;
};

}  // namespace grindle
