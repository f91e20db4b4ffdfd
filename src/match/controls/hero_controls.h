#pragma once

#include <glm/vec2.hpp>
#include <optional>

#include "config/gameplay/enums.h"
#include "engine/objects/component.h"
#include "foundation/math/fvector.h"

namespace grindle {

class Entity;
class GameWorld;
class LocalPlayer;

// Keyboard and mouse, or two thumbs: the left one steers, the right one aims and fires. All of it
// becomes wishes of the user's hero, and those become messages.
class HeroControls : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

    // For the program to name them.
    static constexpr const char* kHelp =
        "Move with W A S D or the arrows, aim with the mouse. Left button: fire. Right button: "
        "second "
        "ability. Space: ultimate. 1 to 4: another hero. Escape: leave.";

  private:
    void Steer(Entity& hero);
    // A way on the screen, as the camera sees the ground.
    FVector OnGround(glm::vec2 way) const;
    void Fight(Entity& hero);
    std::optional<FVector> PointOnGround(glm::vec2 pixel) const;
    void Use(Entity& hero, WeaponTypeAssignment weapon, FVector target);
    void ChooseHero();
    // How far a thumb that came down on that half of the screen has moved, from 0 to 1.
    glm::vec2 Thumb(bool left);

    GameWorld* world_ = nullptr;
    LocalPlayer* player_ = nullptr;
    struct Stick {
        int64_t finger = -1;
        glm::vec2 start{0};
    };
    Stick sticks_[2];
};

}  // namespace grindle
