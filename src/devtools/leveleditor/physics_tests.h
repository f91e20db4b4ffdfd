#pragma once

#include <optional>

#include "devtools/leveleditor/level_editor_shapes.h"
#include "engine/objects/component.h"
#include "worldview/arena/way_finder.h"

namespace grindle {

class Gizmos;

// A circle that the arrow keys drive through the shapes of the editor, with what lies before it:
// one cast, or where it would be at each step, with and without the walls.
class PhysicsTestController : public Component {
  public:
    float speed = 6;          // a second
    float turnSpeed = 120;    // degrees a second
    float onionSteps = 1;     // way between two samples; hardly any: one cast
    float debugDistance = 8;  // how far it looks

    void OnStart() override;
    void OnUpdate() override;
    void DrawGizmos(Gizmos& gizmos);

  private:
    void DrawOnionSkins(Gizmos& gizmos, FVector way, FixedNumber distance) const;
    void DrawCast(Gizmos& gizmos, FVector way, FixedNumber distance);

    OldLevelEditorCircle* test_ = nullptr;
    CircleShape* shape_ = nullptr;
};

// Whether a point comes near a line between two others.
class CapsuleTestTester : public Component {
  public:
    glm::vec2 from{-3, 0};
    glm::vec2 to{3, 0};
    float CapsuleRadius = 1;
    float TestRadius = 1;

    bool Test() const;
    void DrawGizmos(Gizmos& gizmos) const;
};

struct PhysicsTestUtils {
    // The corners that turn the wrong way are red.
    static void DrawPolyGizmos(const std::vector<glm::vec2>& vertices, Colour colour,
                               Gizmos& gizmos);
    static std::vector<bool> FindConvexEdges(const std::vector<glm::vec2>& vertices);
};

// The grid that bots would walk on among these shapes.
class WorldGizmos {
  public:
    // The places are those that bots start from.
    WorldGizmos(const PhysicsWorld& world, const std::vector<FVector>& places, float tileSize)
        : ways_(world, places, FixedNumber::FromUnreliable(tileSize)) {}

    void DrawPathFinding(Gizmos& gizmos) const;
    // A way for bots; empty when there is none.
    std::vector<glm::vec3> FindPath(glm::vec3 from, glm::vec3 to) const {
        return ways_.Find(from, to);
    }

  private:
    WayFinder ways_;
};

}  // namespace grindle
