#pragma once

#include <memory>
#include <optional>

#include "engine/objects/component.h"
#include "match/controls/hero_actions.h"

namespace grindle {

class GameWorld;
class WorldScenoRunner;

// Keyboard and mouse: what they do becomes wishes of the user's hero.
class HeroControls : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

    // For the program to name them.
    static constexpr const char* kHelp =
        "Move with W A S D or the arrows, aim with the mouse. Left button: fire. Right button: "
        "second ability. Space: ultimate. 1 to 4: another hero. Escape: leave.";

  private:
    void ChooseHero();
    void Steer();
    void Fight();
    void AimAtMouse(WeaponTypeAssignment weapon);

    WorldScenoRunner* player_ = nullptr;
    std::unique_ptr<HeroActions> actions_;
};

}  // namespace grindle
