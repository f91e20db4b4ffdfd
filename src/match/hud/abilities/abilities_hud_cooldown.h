#pragma once

#include <optional>

#include "engine/ui/graphics/label.h"
#include "match/hud/abilities/cooldown_display.h"

namespace grindle {

class GameAssetLoader;
struct AbilityTemplate;
struct GameFeatures;

// One weapon that is not ready yet: how long it takes, its icon, and its number, counted from 1.
class AbilitiesHudCooldown : public Component {
  public:
    UiImage* fillImg = nullptr;
    UiImage* icon = nullptr;
    Label* text = nullptr;
    int overHeatFlashFreq = 30;

    void UpdateState(const AbilityState& state, size_t index);

    void Inject(Container& scope) override;
    void OnInjected() override;

    static constexpr auto Fields() {
        using A = AbilitiesHudCooldown;
        return FieldsOf<&A::fillImg, &A::icon, &A::text, &A::overHeatFlashFreq>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
    GameFeatures* features_ = nullptr;
    std::optional<CooldownImage> fill_;
    const AbilityTemplate* lastSetAbility_ = nullptr;
};

}  // namespace grindle
