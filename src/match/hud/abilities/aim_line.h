#pragma once

#include "engine/render/stage/world_sprites.h"
#include "match/hud/abilities/shown_aim.h"

namespace grindle {

class Entity;

// The sight line of a weapon: from the hero to the first wall, or as far as the weapon reaches.
// While the weapon waits it is drawn in two parts, whose border moves outwards.
class AimLine : public Component {
  public:
    LineRenderer* aimLineReady = nullptr;
    LineRenderer* aimLineCooldown1 = nullptr;
    LineRenderer* aimLineCooldown2 = nullptr;
    float height = 1;  // above the floor

    void Show(const ShownAim& aim, const Entity& hero, glm::vec3 position) const;
    void Hide() const;

    static constexpr auto Fields() {
        return FieldsOf<&AimLine::aimLineReady, &AimLine::aimLineCooldown1,
                        &AimLine::aimLineCooldown2, &AimLine::height>();
    }
};

}  // namespace grindle
