#pragma once

#include <vector>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace grindle {

// What tools keep in a level that they have put together. The running game only carries it along.

enum class LevelSymmetryMode { radial, mirror };

// The shell of an arena: its size, its pieces, and how one half follows from the other.
class LevelLayout : public Component {
  public:
    glm::vec2 levelSize{10, 10};
    int spawnAreaOffset = 0;
    LevelSymmetryMode symmetryMode = LevelSymmetryMode::radial;
    float moduleSize = 10;
    float spawnsizeMult = 3;
    SceneObject* floorTile = nullptr;
    SceneObject* floorTileSpawn = nullptr;
    SceneObject* trimInnerCorner = nullptr;
    SceneObject* trimInnerSide = nullptr;
    SceneObject* trimOuterCorner = nullptr;
    SceneObject* trimOuterSide = nullptr;
    SceneObject* spawnArea = nullptr;

    static constexpr auto Fields() {
        using L = LevelLayout;
        return FieldsOf<&L::levelSize, &L::spawnAreaOffset, &L::symmetryMode, &L::moduleSize,
                        &L::spawnsizeMult, &L::floorTile, &L::floorTileSpawn, &L::trimInnerCorner,
                        &L::trimInnerSide, &L::trimOuterCorner, &L::trimOuterSide, &L::spawnArea>();
    }
};

// A part that stands on the other side of the arena, too.
class MirrorDuplicate : public Component {
  public:
    LevelSymmetryMode symmetryMode = LevelSymmetryMode::mirror;
    bool preserveTextDirection = false;
    glm::vec3 levelCentre{0};
    SceneObject* duplicate = nullptr;

    static constexpr auto Fields() {
        using M = MirrorDuplicate;
        return FieldsOf<&M::symmetryMode, &M::preserveTextDirection, &M::levelCentre,
                        &M::duplicate>();
    }
};

// The border of pits and walkways, in pieces for edges and corners.
enum class ArbBoundaryType { pit, pathWalkable, custom };

class ArbitraryPitContainer : public Component {
  public:
    ArbBoundaryType boundaryType = ArbBoundaryType::pit;
    SceneObject* straight = nullptr;
    SceneObject* corner01 = nullptr;
    SceneObject* corner02 = nullptr;
    SceneObject* fill = nullptr;

    static constexpr auto Fields() {
        using A = ArbitraryPitContainer;
        return FieldsOf<&A::boundaryType, &A::straight, &A::corner01, &A::corner02, &A::fill>();
    }
};

class ArbitraryPitComponent : public Component {
  public:
    ArbitraryPitContainer* container = nullptr;
    std::vector<SceneObject*> subMesh;

    static constexpr auto Fields() {
        return FieldsOf<&ArbitraryPitComponent::container, &ArbitraryPitComponent::subMesh>();
    }
};

}  // namespace grindle
