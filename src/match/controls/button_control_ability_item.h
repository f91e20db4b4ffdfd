#pragma once

#include "config/gameplay/enums.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
class HeroActions;
struct GameFeatures;

// The icon and the cooldown of the main weapon of the ButtonControlItem on its object.
class ButtonControlAbilityItem : public Component {
  public:
    UiImage* abilityIcon = nullptr;
    UiImage* cooldownProgress = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using B = ButtonControlAbilityItem;
        return FieldsOf<&B::abilityIcon, &B::cooldownProgress>();
    }

  private:
    float Progress() const;

    GameAssetLoader* assets_ = nullptr;
    HeroActions* hero_ = nullptr;
    GameFeatures* features_ = nullptr;
    WeaponTypeAssignment primaryWeapon_ = WeaponTypeAssignment::None;
};

}  // namespace grindle
