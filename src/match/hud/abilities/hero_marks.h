#pragma once

#include <vector>

#include "engine/objects/scene_object.h"
#include "match/hud/abilities/cooldown_display.h"
#include "match/hud/abilities/hero_mark.h"

namespace grindle {

struct GameFeatures;

// Rings around the hero that fill up with the cooldowns of his weapons. Each ability says which
// ring it has; of several with the same one, the first weapon counts.
class PlayerWorldSpaceUICooldownRings : public HeroMark {
  public:
    std::vector<UiImage*> cooldownRings;
    int overHeatFlashFreq = 30;

    void Inject(Container& scope) override;
    void OnInjected() override;

    static constexpr auto Fields() {
        using P = PlayerWorldSpaceUICooldownRings;
        return FieldsOf<&P::cooldownRings, &P::overHeatFlashFreq>(HeroMark::Fields());
    }

  private:
    void UpdateMark() override;
    void UpdateCooldowns();

    GameFeatures* features_ = nullptr;
    std::vector<CooldownImage> rings_;
};

// Turns its object to where the user aims, or else to where the hero looks.
class PlayerWorldSpaceSetFacingUI : public HeroMark {
  public:
    SceneObject* toRotate = nullptr;  // none: its own object

    static constexpr auto Fields() {
        return FieldsOf<&PlayerWorldSpaceSetFacingUI::toRotate>(HeroMark::Fields());
    }

  private:
    void UpdateMark() override;
};

// Makes its object as large as the hero: some effects make him grow.
class PlayerWorldSpaceSizeUI : public HeroMark {
  private:
    void UpdateMark() override;
};

// Tells whether the hero may use his abilities.
class PlayerWorldSpaceLockedAbilityUI : public HeroMark {
  public:
    std::vector<SceneObject*> enableWhenUnLockedAbilities;
    std::vector<SceneObject*> enableWhenLockedAbilities;

    static constexpr auto Fields() {
        using P = PlayerWorldSpaceLockedAbilityUI;
        return FieldsOf<&P::enableWhenUnLockedAbilities, &P::enableWhenLockedAbilities>(
            HeroMark::Fields());
    }

  private:
    void UpdateMark() override;
};

// Tells whether the user aims a weapon.
class PlayerWorldSpaceWeaponAssignmentToggleUI : public HeroMark {
  public:
    SceneObject* enableWhenHaveWeapon = nullptr;
    SceneObject* enableWhenDontHaveWeapon = nullptr;

    static constexpr auto Fields() {
        using P = PlayerWorldSpaceWeaponAssignmentToggleUI;
        return FieldsOf<&P::enableWhenHaveWeapon, &P::enableWhenDontHaveWeapon>(HeroMark::Fields());
    }

  private:
    void UpdateMark() override;
};

}  // namespace grindle
