/*
 * Turns wishes from any input, such as mouse, keys or thumbs, into queued movement, a shared aim
 * and weapon messages for the user's hero. Movement and aim are written into the hero's control
 * input, while uses and held triggers go out through the world's IO. Aims are kept as a list with
 * the latest last, and only that one sets the active weapon and distance. A use that is refused
 * may be tried again on later updates or wait in a single queue place; both are dropped once the
 * hero is no longer seen. Apart from a few that check for themselves, the methods dereference the
 * hero, so callers make sure of him first.
 */
#include "match/controls/hero_actions.h"

#include <algorithm>

#include "app/features/game_features.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/modifiers/value_modifiers.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/match_signals.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/io/world_io.h"
#include "simulation/io/world_prediction.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void HeroActions::Inject(Container& scope) {
    scope.Get(world_, hooks_, features_, refused_);
}

// Looked up anew on each call, because he may die or be replaced between two updates. The result
// is also null once the match has ended or while the world plays a recording.
Entity* HeroActions::Hero() const {
    Entity* hero = world_->Players->UserEntity();
    const bool obeys = hero && hero->IsAlive() && hero->ControlInput && !world_->HasEnded() &&
                       !world_->Setup.HasRecording();
    return obeys ? hero : nullptr;
}

// A hero is not seen behind the choice of another one, which covers him before his view goes.
bool HeroActions::IsSeen() const {
    return Hero() && hooks_->UserEntityView() && !world_->Players->UserIsChangingClass;
}

void HeroActions::OnUpdate() {
    const bool isSeen = IsSeen();
    if (isSeen) {
        MakeUpForEarlyUses();
    } else if (wasSeen_) {
        early_.clear();
        queued_.reset();
        // He may be merely hidden or gone altogether, and Move dereferences him.
        if (Hero()) Move({});
    }
    wasSeen_ = isSeen;
}

// --- Walking

void HeroActions::Move(FVector direction, bool checkForFalls) {
    // The direction is queued in either case; what follows only decides whether the view shows the
    // walk before the match confirms it.
    const FVector target = Hero()->ControlInput->QueueMoveDirection(direction, checkForFalls);
    if (!features_->Instance.Multiplayer_MovementPrediction) return;
    const float delay = world_->Setup.Gameplay.controlMoveDelaySecs;
    if (delay > 0) {
        StartRoutine(ShowMoveLater(target, delay));
    } else {
        ShowMove(target);
    }
}

Routine HeroActions::ShowMoveLater(FVector target, float seconds) {
    co_await Seconds{seconds};
    // He may have died or lost his control input during the wait, and ShowMove does not check.
    if (Hero()) ShowMove(target);
}

// The view walks ahead of the answer from the relay, unless a bot steers the hero.
void HeroActions::ShowMove(FVector target) {
    const Entity& hero = *Hero();
    EntityPosition& positioning = *hero.Positioning;
    if (hero.Owner.IsAiControlled()) {
        positioning.ViewPredictedTargetPosition.reset();
    } else {
        // A zero target means standing still, so the view is sent to where it already is instead
        // of to the origin.
        positioning.ViewPredictedTargetPosition =
            target.HasMagnitude() ? target : positioning.ViewPredictedPosition;
    }
}

// --- Weapons

const AbilityTemplate* HeroActions::GetAbility(WeaponTypeAssignment weapon) const {
    return Hero()->Abilities->GetCurrentWeaponAbility(weapon);
}

bool HeroActions::Has(WeaponTypeAssignment weapon) const {
    if (weapon == WeaponTypeAssignment::None) return false;
    // The ultimate is judged by whether the hero has a charge for it, not by an ability in a
    // weapon slot.
    if (weapon == WeaponTypeAssignment::StartUltimate) return Hero()->UltimateCharge;
    return GetAbility(weapon);
}

FixedNumber HeroActions::RangeOf(WeaponTypeAssignment weapon) const {
    const AbilityTemplate* ability = GetAbility(weapon);
    if (!ability) return FixedNumber::Zero;
    return ValueModifierUtils::GetModified(ability->distance,
                                           Hero()->Abilities->GetCurrentWeaponModifiers(weapon));
}

// --- Aims

void HeroActions::StartAim(const Component& hand, WeaponTypeAssignment weapon) {
    // Hands may call this on every update, so an aim that is already the latest keeps its
    // distance. Any other call moves the hand to the end: with the mouse before a thumb, a new aim
    // of the mouse puts the thumb first and the mouse last. A change of hero also gets past this
    // check, so that his input is written.
    if (!aims_.empty() && aims_.back().hand == &hand && aims_.back().weapon == weapon &&
        aimingHero_ == Hero()->Uid) {
        return;
    }
    std::erase_if(aims_, [&](const HeldAim& aim) { return aim.hand == &hand; });
    aims_.push_back({&hand, weapon, FixedNumber::Zero});
    TakeUpAim();
}

void HeroActions::Aim(const Component& hand, FVector direction, FixedNumber distance) {
    constexpr FixedNumber kSeconds = FixedNumber::FromTwoDecimal(50);
    const auto held = std::ranges::find(aims_, &hand, &HeldAim::hand);
    // A hand has to call StartAim first; without a held aim its direction is ignored.
    if (held == aims_.end()) return;
    // The weapon and distance were written to the former hero's input, so the new one needs them
    // before he can follow this aim.
    if (aimingHero_ != Hero()->Uid) TakeUpAim();
    held->distance = distance;
    // A later aim that is only a tap has no direction of its own.
    const bool isOver =
        std::any_of(held + 1, aims_.end(), [](const HeldAim& later) { return later.distance > 0; });
    // Direction and distance are settled apart. If a thumb aims 5 away and a later one only taps,
    // with distance 0, the first still turns the hero, but the aiming distance stays that of the
    // tap.
    EntityCharacterInput& input = *Hero()->ControlInput;
    if (direction.HasMagnitude() && !isOver && !input.AimLock.IsLocked()) {
        input.SetUserAim(direction.Normalized(), kSeconds);
    }
    if (held + 1 == aims_.end()) input.AimingDistance = distance;
}

void HeroActions::EndAim(const Component& hand) {
    // Ending an older aim changes nothing for the hero, because only the last one is written to
    // his input. This also works without a hero or a held aim, so hands may call it at any time.
    const bool wasLatest = !aims_.empty() && aims_.back().hand == &hand;
    std::erase_if(aims_, [&](const HeldAim& aim) { return aim.hand == &hand; });
    if (wasLatest) TakeUpAim();
}

// An aim is written down only where it changes: what the hero does may end it, too.
void HeroActions::TakeUpAim() {
    const Entity* hero = Hero();
    // The list stays up to date without a hero. The uid remembered here is what lets a later aim
    // notice that another hero has come.
    if (!hero) return;
    aimingHero_ = hero->Uid;
    EntityCharacterInput& input = *hero->ControlInput;
    input.ActiveAimingWeapon = aims_.empty() ? WeaponTypeAssignment::None : aims_.back().weapon;
    input.AimingDistance = aims_.empty() ? FixedNumber::Zero : aims_.back().distance;
}

// --- Shots

FVector HeroActions::TargetOf(WeaponTypeAssignment weapon) const {
    const Entity& hero = *Hero();
    const EntityCharacterInput& input = *hero.ControlInput;
    const EntityView* view = hooks_->UserEntityView();
    FVector direction = input.UserInputAim();
    // With no aim in force he shoots where his view looks, which is what the player sees; the
    // simulated facing serves only while there is no view.
    if (!direction.HasMagnitude()) {
        direction =
            view ? WorldViewUtils::ToVectorXZ(view->Object().transform.Forward()) : hero.Facing();
    }
    return TargetOf(weapon, direction.Normalized(), input.AimingDistance);
}

// Only weapons that hit an area care how far away it is; the others shoot as far as they can. Less
// than 1 would not turn the hero, and the way to the relay rounds.
FVector HeroActions::TargetOf(WeaponTypeAssignment weapon, FVector direction,
                              FixedNumber distance) const {
    constexpr FixedNumber kNearest = FixedNumber::FromTwoDecimal(50);
    if (weapon == WeaponTypeAssignment::StartUltimate) {
        // A tap has distance 0, and this still puts the ultimate's target 2 ahead of him.
        distance = std::max(FixedNumber::FromInt(2), distance);
    } else if (const AbilityTemplate* ability = GetAbility(weapon);
               ability && ability->aimingType != AimingType::Area) {
        // With a range of 8, a straight shot aimed 3 away gets a target 8 away, while an area
        // weapon keeps the 3.
        distance = RangeOf(weapon);
    }
    // Measured from the predicted position, the same one that Use sends along as the origin of the
    // shot.
    return Hero()->Positioning->ViewPredictedPosition + direction * std::max(kNearest, distance);
}

bool HeroActions::CanStart(WeaponTypeAssignment weapon) const {
    const Entity& hero = *Hero();
    const bool isCharged = weapon != WeaponTypeAssignment::StartUltimate ||
                           (hero.UltimateCharge && hero.UltimateCharge->CanActivate());
    // The cooldown is checked here only for weapons that charge; for the others the control input
    // alone decides.
    const bool cools = Charges(weapon) && SecondsUntilReady(weapon) > 0;
    return isCharged && !cools && hero.ControlInput->CanStartWeapon(weapon);
}

// True means that the use was sent, not that the match has accepted it. The later of the two
// frames goes with it: at world frame 100 and predicted frame 106, it is sent for 106.
bool HeroActions::Use(WeaponTypeAssignment weapon, FVector target) {
    if (!CanStart(weapon)) return false;
    const Entity& hero = *Hero();
    hero.ControlInput->SentWeaponUse();
    world_->IO->UserHeroUseWeapon(weapon, hero.Positioning->ViewPredictedPosition, target,
                                  std::max(world_->Frame(), world_->Prediction->PredictedFrame()));
    return true;
}

// --- What comes too early

FixedNumber HeroActions::SecondsUntilReady(WeaponTypeAssignment weapon) const {
    if (weapon == WeaponTypeAssignment::StartUltimate) {  // a fight charges it, not time alone
        // The largest value is never within the time that a caller is willing to try, so an
        // uncharged ultimate is refused at once instead of being tried again.
        return Hero()->UltimateCharge->CanActivate() ? FixedNumber::Zero : FixedNumber::MaxValue;
    }
    const AbilityTemplate* ability = GetAbility(weapon);
    const AbilityState* state = ability ? Hero()->Abilities->TryGetState(*ability) : nullptr;
    if (!state) return FixedNumber::Zero;
    // For a weapon that charges, the time left follows its heat: with a cooldown of 2 seconds and
    // half of the heat left, 1 second remains.
    if (!state->IsCharging()) return state->TotalLeft();
    // A weapon that charges cools down after its shot.
    return state->CoolingDown() ? state->Cooldown() * (state->Heat / state->HeatUpTime())
                                : FixedNumber::Zero;
}

bool HeroActions::TryUse(WeaponTypeAssignment weapon, const IfTooEarly& otherwise) {
    if (!Has(weapon)) return false;
    // A new try replaces the older one, so a weapon has at most one entry and its time starts
    // afresh.
    std::erase_if(early_, [&](const EarlyUse& use) { return use.weapon == weapon; });
    if (Use(weapon)) {
        queued_.reset();
        return true;
    }
    const double now = GetEngine().time.game;
    // With 0.3 seconds to try, a weapon ready in 0.2 is kept and one ready in 0.5 is refused. A
    // weapon that is held up by something other than its cooldown may count as 0 here, and is then
    // tried again quietly.
    const bool isSoonReady = SecondsUntilReady(weapon).FloatValue() < otherwise.triesFor;
    if (isSoonReady) {
        early_.push_back({weapon, now + static_cast<double>(otherwise.triesFor)});
    } else if (otherwise.isTold) {
        refused_->Dispatch();
    }
    const float wait = world_->Setup.Gameplay.controlQueueWeaponAbilityTimeSecs;
    if (otherwise.waits && wait > 0 && Hero()->Abilities->UseLock.IsLocked()) {
        // The target is fixed now, unlike that of an early use, which is worked out when it fires.
        // There is one place, so a later shot replaces the one that waits.
        queued_ = {weapon, TargetOf(weapon), now + static_cast<double>(wait)};
    }
    return false;
}

bool HeroActions::IsTrying(WeaponTypeAssignment weapon) const {
    return std::ranges::find(early_, weapon, &EarlyUse::weapon) != early_.end();
}

void HeroActions::MakeUpForEarlyUses() {
    const double now = GetEngine().time.game;
    // The time is tested first, so an entry that has run out is dropped without a shot. One that
    // fires is dropped as well, and the rest stay for the next update.
    std::erase_if(early_, [&](const EarlyUse& use) { return now > use.until || Use(use.weapon); });
    // The place is emptied before the shot, which gets a single try whether it succeeds or not.
    if (queued_ && now > queued_->time) UseQueued(*std::exchange(queued_, {}));
}

// A queued shot goes as far from the hero as it was meant to, wherever he is by now.
void HeroActions::UseQueued(const QueuedUse& use) {
    // His weapons may have changed while the shot waited.
    if (!Has(use.weapon)) return;
    // Taken from where he is now to the point chosen then: if that was 10 along a line and he has
    // walked from 4 to 6, an area weapon is thrown 4 and still lands on 10.
    const FVector way = use.target - Hero()->Positioning->ViewPredictedPosition;
    Use(use.weapon, TargetOf(use.weapon, way.Normalized(), way.Magnitude()));
}

// --- Triggers that are held

bool HeroActions::Charges(WeaponTypeAssignment weapon) const {
    const AbilityTemplate* ability = GetAbility(weapon);
    const AbilityState* state = ability ? Hero()->Abilities->TryGetState(*ability) : nullptr;
    return state && state->IsCharging();
}

// A trigger that the match already knows to be held counts as started.
bool HeroActions::StartHolding(WeaponTypeAssignment weapon) {
    if (!Has(weapon)) return false;
    const Entity& hero = *Hero();
    // Only the direction is sent at the start. When the weapon cannot start, the state tells
    // whether it is held already, so a caller that asks again does not lose a running charge.
    if (hero.ControlInput->CanStartWeapon(weapon)) {
        world_->IO->UserHeroStartWeapon(weapon, hero.ControlInput->UserInputAim());
        return true;
    }
    const AbilityTemplate* ability = GetAbility(weapon);
    const AbilityState* state = ability ? hero.Abilities->TryGetState(*ability) : nullptr;
    return state && state->HoldingDown;
}

void HeroActions::StopHolding(WeaponTypeAssignment weapon) {
    // An aiming distance of zero sends no direction, so whether the hand ends its aim before or
    // after this call makes a difference.
    const EntityCharacterInput& input = *Hero()->ControlInput;
    world_->IO->UserHeroStopWeapon(weapon,
                                   input.AimingDistance > 0 ? input.UserInputAim() : FVector());
}

}  // namespace grindle
