#pragma once

#include <array>
#include <memory>

#include "engine/objects/component.h"
#include "engine/render/colour.h"
#include "engine/render/mesh/mesh.h"

namespace grindle {

class SceneObject;

// A hero made of simple shapes: a big head, big hands, and one strong colour that says whose side
// they are on.
enum class HeroBuild { Ranger, Bruiser, Mage };

enum HeroBone { kHips, kUpper, kHead, kLeftArm, kRightArm, kLeftLeg, kRightLeg, kHeroBones };

// Vertices are bound to the bones above. Portraits want more detail than a match.
std::shared_ptr<const Mesh> BuildHeroMesh(HeroBuild build, Colour team, float detail = 0.75f);

// Makes the object a hero: gives it bones, a skin over them, a shadow and a walk.
void DressAsHero(SceneObject& object, std::shared_ptr<const Mesh> mesh);

// Moves the bones of a hero who walks on the spot.
class HeroWalk : public Component {
  public:
    float stride = 0;  // from 0, stands and breathes, to 1, runs
    float lead = 0;    // seconds ahead of the clock, so that not all keep step
    std::array<SceneObject*, kHeroBones> bones{};

    void OnUpdate() override;
};

}  // namespace grindle
