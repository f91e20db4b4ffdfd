#include "devtools/leveleditor/physics_tests.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "devtools/leveleditor/editor_drawing.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "simulation/spatial/line_geometry.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

constexpr Colour kGray{0.5f, 0.5f, 0.5f};
constexpr Colour kLightGray{0.75f, 0.75f, 0.75f};
constexpr Colour kYellow{1, 0.92f, 0.016f};
constexpr Colour kWhite{1, 1, 1};
constexpr Colour kAlert{1, 0, 0};
constexpr Colour kWalkable{0, 1, 0};
constexpr Colour kCalm{0.2f, 0.4f, 1};

const FixedNumber kFirstStep = FixedNumber::FromTwoDecimal(10);

// Hides a shape from its own questions: what it asks of its world is not about itself.
class Hidden {
  public:
    explicit Hidden(Shape& shape) : shape_(shape), mask(std::exchange(shape.layerMask, 0)) {}
    ~Hidden() { shape_.layerMask = mask; }
    Hidden(const Hidden&) = delete;

  private:
    Shape& shape_;

  public:
    const int mask;
};

}  // namespace

void PhysicsTestController::OnStart() {
    test_ = Object().Get<OldLevelEditorCircle>();
    if (test_) shape_ = &test_->TypedShape();
}

void PhysicsTestController::OnUpdate() {
    if (!shape_ || !shape_->World) return;
    const Input& input = GetEngine().input;
    const auto axis = [&](Key on, Key back) {
        return static_cast<float>(input.Held(on)) - static_cast<float>(input.Held(back));
    };
    const float seconds = GetEngine().time.delta;
    Transform& place = Object().transform;
    const float turn = axis(Key::Right, Key::Left) * turnSpeed * seconds;
    place.SetRotation(place.Rotation() * FromEuler({0, turn, 0}));
    const float way = axis(Key::Up, Key::Down) * speed * seconds;
    shape_->Move(WorldViewUtils::ToVectorXZ(place.Forward()) * FixedNumber::FromUnreliable(way),
                 PhysicsUtils::WalkCollisionMask);
}

void PhysicsTestController::DrawGizmos(Gizmos& gizmos) {
    if (!shape_ || !shape_->World) return;
    if (debugDistance > 0) {
        const FixedNumber distance = FixedNumber::FromUnreliable(debugDistance);
        const FVector way = WorldViewUtils::ToVectorXZ(Object().transform.Forward());
        if (onionSteps > 0.05f) {
            DrawOnionSkins(gizmos, way, distance);
        } else {
            DrawCast(gizmos, way, distance);
        }
    }
    const Hidden hidden(*shape_);
    const bool overlaps = shape_->World->TestCircle(shape_->Position, shape_->Radius, hidden.mask);
    gizmos.colour = overlaps ? kAlert : kCalm;
    gizmos.WireSphere(Object().transform.Position(), shape_->Radius.FloatValue());
}

void PhysicsTestController::DrawOnionSkins(Gizmos& gizmos, FVector way,
                                           FixedNumber distance) const {
    const FixedNumber step = FixedNumber::FromUnreliable(onionSteps);
    const float radius = shape_->Radius.FloatValue();
    for (FixedNumber t = kFirstStep; t < distance; t = t + step) {
        gizmos.colour = kGray;
        gizmos.WireSphere(WorldViewUtils::ToVector3XZ(shape_->Position + way * t), radius);
        const FVector stopped =
            shape_
                ->GetMovePosition(shape_->Position, way * t, PhysicsUtils::WalkCollisionMask, true)
                .position;
        gizmos.colour = kLightGray;
        gizmos.WireSphere(WorldViewUtils::ToVector3XZ(stopped), radius);
    }
}

void PhysicsTestController::DrawCast(Gizmos& gizmos, FVector way, FixedNumber distance) {
    const RayCast ray(shape_->Position, way, distance, shape_->Radius);
    RayCastResult result;
    {
        const Hidden hidden(*shape_);
        shape_->World->TestCircleRay(ray, result, PhysicsUtils::WalkCollisionMask);
    }
    const glm::vec3 start = WorldViewUtils::ToVector3XZ(shape_->Position);
    const glm::vec3 rim = Object().transform.Forward() * shape_->Radius.FloatValue();
    gizmos.colour = result.Success ? kGray : kWhite;
    gizmos.Line(start, WorldViewUtils::ToVector3XZ(shape_->Position + way * distance) + rim);
    if (!result.Success) return;
    gizmos.colour = kYellow;
    gizmos.Line(start, WorldViewUtils::ToVector3XZ(result.GetPoint(ray)) + rim);
}

bool CapsuleTestTester::Test() const {
    return CapsuleTest(WorldViewUtils::ToVector(from), WorldViewUtils::ToVector(to),
                       FixedNumber::FromUnreliable(CapsuleRadius + TestRadius),
                       WorldViewUtils::ToVectorXZ(Object().transform.Position()));
}

void CapsuleTestTester::DrawGizmos(Gizmos& gizmos) const {
    const auto flat = [](glm::vec2 point) { return glm::vec3(point.x, 0, point.y); };
    gizmos.colour = Test() ? kAlert : kCalm;
    gizmos.WireSphere(flat(from), CapsuleRadius);
    gizmos.WireSphere(flat(to), CapsuleRadius);
    const glm::vec2 back = from - to;
    if (back != glm::vec2(0)) {
        const glm::vec2 side = glm::normalize(glm::vec2(back.y, -back.x)) * CapsuleRadius;
        gizmos.Line(flat(from + side), flat(to + side));
        gizmos.Line(flat(from - side), flat(to - side));
    }
    gizmos.WireSphere(Object().transform.Position(), TestRadius);
}

// Polygons are mirrored: they run the other way round than the loops of levels.
std::vector<bool> PhysicsTestUtils::FindConvexEdges(const std::vector<glm::vec2>& vertices) {
    if (vertices.size() < 3) return {};
    std::vector<glm::vec3> mirrored;
    for (const glm::vec2 vertex : vertices) mirrored.emplace_back(vertex.y, 0, vertex.x);
    return FindValidSegments(mirrored, true);
}

void PhysicsTestUtils::DrawPolyGizmos(const std::vector<glm::vec2>& vertices, Colour colour,
                                      Gizmos& gizmos) {
    const std::vector<bool> convex = FindConvexEdges(vertices);
    for (size_t i = 0; i < convex.size(); ++i) {
        const glm::vec2 from = vertices[i];
        const glm::vec2 to = vertices[(i + 1) % vertices.size()];
        gizmos.colour = convex[i] ? colour : kAlert;
        gizmos.Line({from.x, 0, from.y}, {to.x, 0, to.y});
    }
}

// --- The grid

void WorldGizmos::DrawPathFinding(Gizmos& gizmos) const {
    for (const Tile& tile : ways_.Grid().tiles) {
        gizmos.colour = (tile.Blockers == 0 ? kWalkable : kAlert).WithAlpha(0.6f);
        gizmos.Sphere(WorldViewUtils::ToVector3XZ(tile.WorldPosition), 0.25f);
    }
}

}  // namespace grindle
