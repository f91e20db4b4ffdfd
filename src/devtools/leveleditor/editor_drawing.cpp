/*
 * Turns gizmo and shape calls into entries of a DrawList: camera-facing sprites for lines and
 * texts, marks on the floor for discs, and scaled unit meshes for opaque solids. Sprites and marks
 * are given in local coordinates, so SetSpace or MarkFloor has to come before the drawing call
 * that relies on it. Gizmos draws in its public colour, which callers set beforehand, while the
 * free functions take theirs as a parameter.
 */
#include "devtools/leveleditor/editor_drawing.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/mesh/mesh_builder.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

constexpr float kLineWidth = 0.08f;
constexpr float kThinnest = 0.03f;

// A pillar on the floor, one unit across and high.
const Mesh& UnitPillar() {
    // Built on the first call and shared from then on. The radius of 0.5 makes a scale of one mean
    // one unit across, and the foot at y = 0 stays on the floor at any height.
    static const std::shared_ptr<const Mesh> mesh = [] {
        MeshBuilder builder;
        builder.PaintAsMaterial().Cylinder({0, 0, 0}, {0, 1, 0}, 0.5f, 0.5f);
        return builder.Build();
    }();
    return *mesh;
}
const Mesh& UnitBox() {
    static const std::shared_ptr<const Mesh> mesh = [] {
        MeshBuilder builder;
        builder.PaintAsMaterial().Box({0, 0.5f, 0}, {1, 1, 1});
        return builder.Build();
    }();
    return *mesh;
}

// The rightmost factor acts first: the size applies along the shape's own axes, then it is turned,
// then moved.
glm::mat4 PoseOf(glm::vec3 place, const glm::quat& rotation, glm::vec3 size) {
    return glm::translate(glm::mat4(1), place) * glm::mat4_cast(rotation) *
           glm::scale(glm::mat4(1), size);
}

}  // namespace

void Gizmos::Line(glm::vec3 from, glm::vec3 to) {
    const glm::vec3 along = to - from;
    const float length = glm::length(along);
    // Without a length there is no direction along which the sprite space could be laid.
    if (length == 0) return;
    const View& view = list_.GetView();
    // One scale serves the whole line, so it is taken at the middle.
    list_.sprites.SetSpace(view.FacingAlong(from, along), view.PixelsPerUnit((from + to) * 0.5f));
    list_.sprites.Line({0, 0}, {length, 0}, kLineWidth, {.colour = colour});
}

void Gizmos::Arrow(glm::vec3 from, glm::vec3 to) {
    if (from == to) return;
    Line(from, to);
    const glm::quat rotation = WorldViewUtils::LookAlong(to - from);
    // The head has a fixed size: 0.5 back from the tip and 0.25 to either side, whatever the
    // arrow's length.
    const glm::vec3 left = to + rotation * glm::vec3(-0.25f, 0, -0.5f);
    const glm::vec3 right = to + rotation * glm::vec3(0.25f, 0, -0.5f);
    Line(to, left);
    Line(to, right);
    Line(left, right);
}

void Gizmos::WireSphere(glm::vec3 centre, float radius) {
    list_.MarkFloor(centre);
    // With an alpha of 0 the filling vanishes and just the border shows, as a ring.
    list_.marks.Disc({0, 0}, radius,
                     {.colour = colour.WithAlpha(0), .border = colour, .borderWidth = kLineWidth});
}

void Gizmos::Sphere(glm::vec3 centre, float radius) {
    list_.MarkFloor(centre);
    list_.marks.Disc({0, 0}, radius, {.colour = colour});
}

void Gizmos::Text(glm::vec3 place, const std::string& text, float size) {
    const View& view = list_.GetView();
    const float width = list_.sprites.Atlas().TextFont().Width(text) * size;
    list_.sprites.SetSpace(view.Facing(place), view.PixelsPerUnit(place));
    list_.sprites.Text(
        text, {-width / 2, 0},
        {.size = size, .ink = {.colour = colour, .border = {0, 0, 0, 0.8f}, .borderWidth = 0.04f}});
}

void DrawPillar(DrawList& list, glm::vec3 place, float radius, float height, Colour colour) {
    if (colour.a < 1) {
        list.MarkFloor({place.x, 0, place.z});
        return list.marks.Disc(
            {0, 0}, radius,
            {.colour = colour, .border = colour.WithAlpha(1), .borderWidth = kLineWidth});
    }
    // The unit pillar has a radius of 0.5, so its scale is a diameter: a radius of 0.4 gives 0.8,
    // and one of 0 still gives 0.06.
    const float across = std::max(radius, kThinnest) * 2;
    list.Add(UnitPillar(), {.colour = colour},
             PoseOf({place.x, 0, place.z}, {1, 0, 0, 0}, {across, height, across}));
}

void DrawSegment(DrawList& list, glm::vec3 from, glm::vec3 to, float radius, float height,
                 Colour colour) {
    const glm::vec3 along = to - from;
    const float length = glm::length(along);
    if (colour.a < 1) {
        list.MarkFloor({from.x, 0, from.z});
        return list.marks.Line({0, 0}, {along.x, along.z}, std::max(radius, kThinnest) * 2,
                               {.colour = colour});
    }
    const glm::vec3 middle = (from + to) * 0.5f;
    list.Add(UnitBox(), {.colour = colour},
             PoseOf({middle.x, 0, middle.z}, WorldViewUtils::LookAlong(along),
                    {std::max(radius, kThinnest) * 2, height, std::max(length, 0.001f)}));
}

}  // namespace grindle
