#pragma once

#include <glm/vec2.hpp>

#include "config/gameplay/enums.h"
#include "engine/objects/component.h"

namespace grindle {

class GameConfigHandle;
class GameWorld;
class HeroActions;
class UserProfile;
class WorldScenoRunner;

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
    // Until a finger touches the screen, and again from the next key on.
    bool UsesKeys() const { return usesKeys_; }

  private:
    void NoticeDevices();
    void ChooseHero();
    void Steer();
    void Fight();
    void AimAtMouse(WeaponTypeAssignment weapon);
    bool IsOnButton(glm::vec2 pixel) const;

    WorldScenoRunner* player_ = nullptr;
    HeroActions* hero_ = nullptr;
    const GameWorld* world_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    const UserProfile* user_ = nullptr;  // none where nobody is signed in
    bool usesKeys_ = true;
    bool steers_ = false;
    bool mouseFires_ = false;
};

}  // namespace grindle
