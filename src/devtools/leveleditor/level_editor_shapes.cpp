/*
 * Keeps the circles and lines of a level in three forms: the record they are loaded from and saved
 * to, the object in the scene, and a shape in the root's physics world. SetShape fills the object
 * from a record, Refresh carries changes from the object into the physics shape on each update,
 * and Save writes the object back. A circle that follows its shape turns this around. Leaving the
 * world clears the shape's World, by which the next Refresh knows that it has to enter again.
 */
#include "devtools/leveleditor/level_editor_shapes.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/level_editor_root.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "foundation/utils/bit_mask.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// 360 degrees in hundredths, as records store angles.
constexpr int kFullTurn = 36000;

// The angle about the vertical axis, from 0 at +z towards +x. A forward of (-1, 0, 0) gives -90,
// which becomes 270.
float HeadingOf(const SceneObject& object) {
    const glm::vec3 forward = object.transform.Forward();
    const float degrees = glm::degrees(std::atan2(forward.x, forward.z));
    return degrees < 0 ? degrees + 360 : degrees;
}

// The vertical part of the cross product; its sign tells to which side b lies from a, and 0 means
// that they are in line.
float Cross(glm::vec3 a, glm::vec3 b) {
    return a.x * b.z - a.z * b.x;
}
glm::vec3 DirectionOf(glm::vec3 way) {
    // Normalizing a zero vector would give NaN. Left at zero, the corner counts as straight, and
    // the equal points are caught by their own test.
    return way == glm::vec3(0) ? way : glm::normalize(way);
}

}  // namespace

float GetHeight(PhysicsLayer layer) {
    switch (layer) {
        case PhysicsLayer::Wall:
            return 3;
        case PhysicsLayer::Fall:
            return 0.05f;
        case PhysicsLayer::Entity:
            return 2.1f;
        case PhysicsLayer::ImpassableWall:
            return 7.5f;
        case PhysicsLayer::HighWall:
            return 6;
        default:
            return 1.2f;
    }
}

float GetHeight(const LevelEditorRoot* root, Colour colour, float height) {
    constexpr float kLow = 0.05f;
    // See-through colours come first and lie flat, whatever the height and the setting for low
    // walls. For the others, a wall of 3 sinks to 0.05 while that setting is on.
    if (colour.a < 1) return 0;
    return root && root->HasLowWalls ? kLow : height;
}

// One flag for each segment from a point to the next: n for a closed line, n - 1 for an open one.
// Open lines need only differ in neighbouring points; closed ones must also turn the same way at
// every corner.
std::vector<bool> FindValidSegments(const std::vector<glm::vec3>& points, bool closed) {
    const size_t count = points.size();
    if (count < 2) return {};
    // Two points enclose nothing, so they count as an open line.
    closed = closed && count > 2;
    std::vector<bool> valid;
    for (size_t i = 0; i < (closed ? count : count - 1); ++i) {
        const glm::vec3 current = points[i];
        const glm::vec3 next = points[(i + 1) % count];
        bool isValid = next != current;
        if (closed) {
            // Adding count before taking 1 keeps the unsigned index from wrapping: for i = 0 of 4
            // points it gives 3.
            const glm::vec3 before = points[(i + count - 1) % count];
            const glm::vec3 after = points[(i + 2) % count];
            // Tests the corners at both ends, so one wrong corner marks the two segments that meet
            // there. In (x, z), the square (0,0), (0,1), (1,1), (1,0) gives 1 at each corner and
            // is valid; in the reverse order each gives -1 and all four segments are invalid.
            isValid &= Cross(DirectionOf(current - next), DirectionOf(after - next)) >= 0 &&
                       Cross(DirectionOf(before - current), DirectionOf(next - current)) >= 0;
        }
        valid.push_back(isValid);
    }
    return valid;
}

void DrawLine(DrawList& list, const std::vector<glm::vec3>& points, bool closed, float radius,
              float height, Colour colour) {
    const std::vector<bool> valid = FindValidSegments(points, closed);
    for (size_t i = 0; i < valid.size(); ++i) {
        const Colour own = valid[i] ? colour : LevelEditorRoot::kInvalid;
        // Each segment brings the pillar at its start, so a closed line gets all its corners from
        // this loop.
        DrawPillar(list, points[i], radius, height, own);
        DrawSegment(list, points[i], points[(i + 1) % points.size()], radius, height, own);
    }
    if (valid.size() + 1 == points.size()) {
        DrawPillar(list, points.back(), radius, height,
                   valid.back() ? colour : LevelEditorRoot::kInvalid);
    }
}

// --- What both have

LevelEditorRoot* OldLevelEditorShape::EditorWorld() const {
    // Searched for once and then remembered; while none is found, each call looks again.
    if (!editorWorld_) editorWorld_ = GetComponentInParents<LevelEditorRoot>(Object(), true);
    return editorWorld_.Get();
}

Colour OldLevelEditorShape::GetColour() const {
    const LevelEditorRoot* root = EditorWorld();
    // Without a root nobody can tell the uses, so the shape counts as used and is not shown as
    // invalid.
    return LevelEditorRoot::ColourOf(Layer, !root || root->IsTriggerUsed(Uid));
}

float OldLevelEditorShape::Height() const {
    return GetHeight(EditorWorld(), GetColour(), GetHeight(Layer));
}

void OldLevelEditorShape::OnUpdate() {
    Refresh();
}

void OldLevelEditorShape::OnDisable() {
    Drawable::OnDisable();
    auto* shape = const_cast<Shape*>(GetShape());
    LevelEditorRoot* root = EditorWorld();
    if (root && shape && shape->World) root->World().RemoveShape(*shape);
    // Comes after the removal, which depends on World, and makes the next Refresh enter the shape
    // again.
    if (shape) shape->World = nullptr;
}

void OldLevelEditorShape::Enter(Shape& shape, Shape* old) {
    LevelEditorRoot* root = EditorWorld();
    // Without a root the shape stays outside, and the next Refresh tries again.
    if (!root) return;
    // The old shape goes before the new one comes, as both carry the same uid.
    if (old && old->World) root->World().RemoveShape(*old);
    shape.uid = Uid;
    shape.layerMask = BitMaskUtils::GetMask(Layer);
    root->World().AddShape(shape);
    // A shape without a uid gets one from the world and keeps it, so that Save and the root's
    // lists name the same shape.
    if (Uid == 0) Uid = root->World().EnsureUidExists(shape);
}

bool OldLevelEditorShape::IsOverlapping() const {
    auto* shape = const_cast<Shape*>(GetShape());
    const auto* circle = dynamic_cast<const CircleShape*>(shape);
    if (!circle || !circle->World) return false;
    // Empties the circle's own mask for the test, so that it doesn't find itself. The old mask is
    // what it looks for, and it must be put back before returning.
    const int mask = std::exchange(shape->layerMask, 0);
    const bool overlaps = shape->World->TestCircle(circle->Position, circle->Radius, mask);
    shape->layerMask = mask;
    return overlaps;
}

// --- Circles

void OldLevelEditorCircle::SetShape(const PhysicsCircleTemplate& circle, PhysicsLayer layer) {
    Layer = layer;
    Uid = circle.uid;
    radius = WorldViewUtils::TwoDecimalToFloat(circle.radius2dp);
    Object().transform.SetPose(
        WorldViewUtils::TwoDecimalToVector3(circle.x2dp, circle.y2dp),
        FromEuler({0, WorldViewUtils::TwoDecimalToFloat(circle.triggerRotation2dp), 0}));
}

void OldLevelEditorCircle::Save(PhysicsCircleTemplate& circle) const {
    const glm::vec3 place = Object().transform.Position();
    circle.uid = Uid;
    circle.x2dp = WorldViewUtils::FloatToTwoDecimal(place.x);
    circle.y2dp = WorldViewUtils::FloatToTwoDecimal(place.z);
    circle.radius2dp = WorldViewUtils::FloatToTwoDecimal(radius);
    // An angle just below 360 can come out as 36000, which is the same as 0.
    const int heading = WorldViewUtils::FloatToTwoDecimal(HeadingOf(Object())) % kFullTurn;
    // Brings any stored angle into one turn: -9000 becomes 27000.
    const int known = (circle.triggerRotation2dp % kFullTurn + kFullTurn) % kFullTurn;
    // Writes only a real change, so a record that says -9000 isn't rewritten as 27000 by mere
    // saving.
    if (heading != known) circle.triggerRotation2dp = heading;
}

// Tells whether the physics shape was changed.
bool OldLevelEditorCircle::Refresh() {
    Transform& place = Object().transform;
    // Here the shape leads and the object follows, so nothing is written back to the shape.
    if (followsShape && shape_.World) {
        place.SetPosition(WorldViewUtils::ToVector3XZ(shape_.Position));
        return false;
    }
    const FVector position = WorldViewUtils::ToVectorXZ(place.Position());
    const FixedNumber size = FixedNumber::FromUnreliable(radius);
    const FixedNumber heading = FixedNumber::FromUnreliable(HeadingOf(Object()));
    // Compares in the shape's own fixed numbers, so a float that converts to the same value counts
    // as no change.
    if (shape_.World && shape_.Position == position && shape_.Radius == size &&
        shape_.TriggerRotation == heading) {
        return false;
    }
    shape_.Position = position;
    shape_.Radius = size;
    shape_.TriggerRotation = heading;
    // The values are set before it enters; a circle that is already inside is changed in place.
    if (!shape_.World) Enter(shape_, nullptr);
    return true;
}

void OldLevelEditorCircle::PlaceAt(glm::vec3 place) {
    Object().transform.SetPosition(place);
    // Without this, the next Refresh would move the object back to where the shape still is.
    if (followsShape) shape_.Position = WorldViewUtils::ToVectorXZ(place);
}

void OldLevelEditorCircle::Draw(DrawList& list) {
    const glm::vec3 place = Object().transform.Position();
    DrawPillar(list, place, radius, Height(), GetColour());
    Gizmos gizmos(list);
    if (IsOverlapping()) {
        gizmos.colour = {1, 0, 0};
        gizmos.WireSphere(place, radius);
    }
    if (Layer != PhysicsLayer::Trigger) return;
    // Raised off the trigger's pillar, which is flat because its colour is see-through. The line
    // shows the heading, which matters for triggers only.
    const glm::vec3 raised = place + glm::vec3(0, 0.2f, 0);
    gizmos.colour = {1, 1, 1};
    gizmos.Line(raised, raised + Object().transform.Forward() * radius);
}

// --- Lines

void OldLevelEditorLine::SetShape(const PhysicsLineTemplate& line, PhysicsLayer layer) {
    Layer = layer;
    Uid = line.uid;
    Radius = WorldViewUtils::TwoDecimalToFloat(line.radius2dp);
    Closed = line.closed;
    for (const auto& edge : line.edges) {
        // Adds to the children that are there and clears none, so it expects a new object; a
        // second call would append the points again.
        SceneObject& point =
            GetEngine().Create(std::to_string(Object().Children().size()), &Object());
        point.transform.SetPosition(WorldViewUtils::TwoDecimalToVector3(edge->x2dp, edge->y2dp));
    }
}

std::vector<SceneObject*> OldLevelEditorLine::PointObjects() const {
    // Every child counts as a point here, so nothing else may hang below such a line.
    return {Object().Children().begin(), Object().Children().end()};
}

void OldLevelEditorLine::Save(PhysicsLineTemplate& line) const {
    const std::vector<glm::vec3> points = Points();
    line.uid = Uid;
    line.radius2dp = WorldViewUtils::FloatToTwoDecimal(Radius);
    line.closed = Closed;
    line.edges.resize(points.size());
    for (size_t i = 0; i < points.size(); ++i) {
        PhysicsLineEdge& edge = line.edges[i].Make();
        edge.x2dp = WorldViewUtils::FloatToTwoDecimal(points[i].x);
        edge.y2dp = WorldViewUtils::FloatToTwoDecimal(points[i].z);
    }
}

// A line that has less than two points stays what it was.
bool OldLevelEditorLine::Refresh() {
    std::vector<FVector> points;
    for (const glm::vec3 point : Points()) points.push_back(WorldViewUtils::ToVectorXZ(point));
    if (points.size() < 2) return true;
    const FixedNumber radius = FixedNumber::FromUnreliable(Radius);
    // Any difference leads to a new shape, as the points, the radius and the closing are given
    // when it is made.
    if (shape_ && shape_->World && shape_->Points() == points && shape_->Radius() == radius &&
        shape_->Closed() == Closed) {
        return false;
    }
    auto made = std::make_unique<LineShape>(radius, std::move(points), Closed);
    // Enter needs the old shape alive to take it out of the world. Only then may the next line
    // replace it, which destroys it.
    Enter(*made, shape_.get());
    shape_ = std::move(made);
    return true;
}

void OldLevelEditorLine::Draw(DrawList& list) {
    DrawLine(list, Points(), Closed, Radius, Height(), GetColour());
}

}  // namespace grindle
