/*
 * Passes weapon uses on to the hero and keeps some that were refused for later. A refused tap is
 * tried again on each Update until its time is up, while the weapon named for the queue is stored
 * with its target if abilities are locked. A successful TryUseAbility empties the queue.
 */
#include "match/controls/button_weapons.h"

#include "config/gameplay/controls.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/container/container.h"
#include "match/controls/hero_actions.h"
#include "match/runtime/match_signals.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

void ButtonWeapons::Inject(Container& scope) {
    scope.Get(world_, hero_, refused_);
}

bool ButtonWeapons::TryUseAbility(WeaponTypeAssignment weapon, bool tellsRefusal, double now) {
    if (!hero_->Has(weapon)) return false;
    if (hero_->Use(weapon)) {
        queued_.reset();
        return true;
    }
    if (tellsRefusal) refused_->Dispatch();
    const float wait = world_->Setup.Gameplay.controlQueueWeaponAbilityTimeSecs;
    const bool waits = wait > 0 && weapon == config_->queueAbilityForWeapon;
    if (waits && hero_->Hero()->Abilities->UseLock.IsLocked()) {
        queued_ = {weapon, hero_->TargetOf(weapon), now + static_cast<double>(wait)};
    }
    return false;
}

void ButtonWeapons::Tap(double now) {
    secondsBetweenTaps_ = now - std::exchange(lastTap_, now);
    const bool used = TryUseAbility(config_->tap, false, now);
    retryTapUntil_ = used ? -1 : now + static_cast<double>(config_->tapAutoDurationSecs);
}

void ButtonWeapons::Update(double now) {
    if (now <= retryTapUntil_ && TryUseAbility(config_->tap, false, now)) retryTapUntil_ = -1;
    // The queue is emptied before the use, so a stored use gets one attempt, after its wait has
    // passed.
    if (queued_ && now > queued_->time) UseQueued(*std::exchange(queued_, {}));
}

// As far from the hero as it was meant to go, wherever he is by now.
void ButtonWeapons::UseQueued(const QueuedUse& use) const {
    if (!hero_->Has(use.weapon)) return;
    // The stored target is a point in the world: if it was 10 units away and the hero has since
    // walked 3 straight toward it, the distance passed on is 7.
    const FVector way = use.target - hero_->Hero()->Positioning->ViewPredictedPosition;
    hero_->Use(use.weapon, hero_->TargetOf(use.weapon, way.Normalized(), way.Magnitude()));
}

}  // namespace grindle
