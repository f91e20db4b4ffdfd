#pragma once

#include <glm/vec2.hpp>
#include <optional>

#include "config/gameplay/enums.h"
#include "engine/objects/component.h"
#include "foundation/math/fvector.h"

namespace grindle {

class GameConfigHandle;
class GameWorld;
class HeroActions;
class RootUI;
class UserProfile;
class WorldScenoRunner;
struct AbilityTemplate;

// Keyboard and mouse: what they do becomes wishes of the user's hero.
class HeroControls : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

    // What fires a weapon: a button of the mouse, which has an icon, or a key with a name.
    struct WeaponKey {
        WeaponTypeAssignment weapon;
        const char* icon;
        const char* name;  // the id of its text
    };
    static const WeaponKey* KeyOf(WeaponTypeAssignment weapon);
    // Where a click would send that ability now, from the hero. None when no button has it, or when
    // he uses his thumbs.
    std::optional<FVector> AimOfPointer(const AbilityTemplate& ability) const;

  private:
    // The way from the hero to what the pointer is on, however far that is.
    std::optional<FVector> WayToPointer(WeaponTypeAssignment weapon) const;
    bool IsSteering() const;
    void NoticeClicks();
    void ChooseHero();
    void Steer();
    void Fight();
    void Press(bool isNew);
    void LetGo(WeaponTypeAssignment weapon);
    WeaponTypeAssignment HeldWeapon() const;
    void Aim(WeaponTypeAssignment weapon);
    void Rest();
    bool IsOnButton(glm::vec2 pixel) const;

    WorldScenoRunner* player_ = nullptr;
    HeroActions* hero_ = nullptr;
    const GameWorld* world_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    const RootUI* ui_ = nullptr;
    const UserProfile* user_ = nullptr;  // none where nobody is signed in
    bool steers_ = false;
    bool mouseFires_ = false;
    WeaponTypeAssignment held_ = WeaponTypeAssignment::None;
    double pressed_ = 0;
    bool charges_ = false;  // the weapon that is held charges
    WeaponTypeAssignment aimed_ = WeaponTypeAssignment::None;
};

}  // namespace grindle
