#pragma once

#include <vector>

#include "engine/ui/ui_rect.h"
#include "match/hud/abilities/abilities_hud_cooldown.h"
#include "match/hud/level/world_view_play_linked.h"

namespace grindle {

class EntityView;
class UserTriedWeaponOnCooldown;

// The weapons of the user's hero that are not ready yet, and a warning when he tries one of them
// all the same. It goes with the hero.
class AbilitiesHud : public MatchPanel {
  public:
    AbilitiesHudCooldown* cooldownsPrototype = nullptr;
    SceneObject* cooldownsHolder = nullptr;  // gets a mark for each weapon with a cooldown
    UiRect* entityFollow = nullptr;          // stays where the hero is seen
    glm::vec3 entityFollowWorldOffset{0};
    SceneObject* abilityOnCooldownWarning = nullptr;  // goes away by itself

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using A = AbilitiesHud;
        return FieldsOf<&A::cooldownsPrototype, &A::cooldownsHolder, &A::entityFollow,
                        &A::entityFollowWorldOffset, &A::abilityOnCooldownWarning>();
    }

  private:
    void FollowHero() const;
    void OnUserEntityViewChanged(EntityView*) { Object().Destroy(); }
    void OnUserTriedWeaponOnCooldown();

    GameAssetLoader* assets_ = nullptr;
    UserTriedWeaponOnCooldown* tried_ = nullptr;
    std::vector<AbilitiesHudCooldown*> cooldownRings_;
};

}  // namespace grindle
