/*
 * Declares the mark that shows the user's aim at his hero's feet, with one shape at most active at
 * a time. The public pointers are fields that may be null, while the private state remembers what
 * the last frame showed, so that changes can be told from repeats.
 */
#pragma once

#include <optional>

#include "match/hud/abilities/aim_line.h"
#include "match/hud/abilities/aim_shapes.h"
#include "match/hud/abilities/hero_mark.h"

namespace grindle {

class GameAssetLoader;

// Shows on the floor around the user's hero where his weapon would hit.
class PlayerWorldSpaceUI : public HeroMark {
  public:
    UiImage* abilityIcon = nullptr;
    ConeAimer* coneAimer = nullptr;
    LocationalAimer* locationalAimer = nullptr;
    DirectionAimer* directionAimer = nullptr;
    AimLine* aimLine = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;

    static constexpr auto Fields() {
        using P = PlayerWorldSpaceUI;
        return FieldsOf<&P::abilityIcon, &P::coneAimer, &P::locationalAimer, &P::directionAimer,
                        &P::aimLine>();
    }

  private:
    void UpdateMark() override;
    std::optional<ShownAim> ReadAim();
    AimShape* ShapeFor(const ShownAim& aim) const;
    void SetActiveAim(AimShape* shape, const ShownAim* aim);

    GameAssetLoader* assets_ = nullptr;
    // Comes back whenever nothing is aimed or the ability has no icon of its own.
    std::shared_ptr<const Sprite> abilityIconOriginalSprite_;
    // Also null while an ability without a shape is aimed, so activeAbility_ has to be compared as
    // well.
    AimShape* activeAim_ = nullptr;
    const AbilityTemplate* activeAbility_ = nullptr;
    float ready_ = 1;  // how ready the weapon is shown, eased
};

}  // namespace grindle
