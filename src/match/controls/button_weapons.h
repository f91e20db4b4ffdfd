#pragma once

#include <optional>

#include "config/gameplay/enums.h"
#include "foundation/math/fvector.h"

namespace grindle {

class Container;
class GameWorld;
class HeroActions;
class UserTriedWeaponOnCooldown;
struct ButtonControlConfig;

// What the gestures on a touch control do with the hero's weapons: at once, or a little later when
// these are not ready yet. Times are those of the game's clock.
class ButtonWeapons {
  public:
    void Inject(Container& scope);
    void Init(const ButtonControlConfig& config) { config_ = &config; }

    // False when it is refused, which the player may be told.
    bool TryUseAbility(WeaponTypeAssignment weapon, bool tellsRefusal, double now);
    void Tap(double now);
    // Makes up for what was refused.
    void Update(double now);

    double SecondsBetweenTaps() const { return secondsBetweenTaps_; }

  private:
    struct QueuedUse {
        WeaponTypeAssignment weapon;
        FVector target;
        double time;
    };
    void UseQueued(const QueuedUse& use) const;

    const ButtonControlConfig* config_ = nullptr;
    const GameWorld* world_ = nullptr;
    HeroActions* hero_ = nullptr;
    UserTriedWeaponOnCooldown* refused_ = nullptr;

    double retryTapUntil_ = -1;
    std::optional<QueuedUse> queued_;
    double lastTap_ = 0;
    double secondsBetweenTaps_ = 0;
};

}  // namespace grindle
