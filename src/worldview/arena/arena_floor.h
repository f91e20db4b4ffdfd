#pragma once

#include <functional>

#include "engine/render/colour.h"
#include "worldview/arena/arena_plan.h"

namespace grindle {

class ArenaLook;
class MeshBuilder;
class WornPaths;

// The floor of an arena with all its light painted on: shadows of what stands there, dark feet
// around that, joints between the tiles, worn paths, warm near the cameras and cool far away. It is
// done once, in the colours of the corners, and costs nothing while the match runs.
class ArenaFloor {
  public:
    ArenaFloor(const ArenaPlan& plan, const ArenaLook& look, const WornPaths& paths);

    void Build(MeshBuilder& mesh) const;

  private:
    // What is left of the floor's colour at a point.
    using Shade = std::function<Colour(glm::vec2)>;

    void Lay(const Outline& piece, float height, float cell, const Shade& shade,
             MeshBuilder& mesh) const;
    void LayShadow(const ArenaPlan::Body& body, MeshBuilder& mesh) const;
    void LayFoot(const ArenaPlan::Body& body, MeshBuilder& mesh) const;
    void LayJoints(MeshBuilder& mesh) const;
    Colour LightAt(glm::vec2 point) const;

    const ArenaPlan& plan_;
    const ArenaLook& look_;
    const WornPaths& paths_;
};

}  // namespace grindle
