/*
 * Turns the way of one finger into uses of weapons, aiming and walking. Down starts a touch and
 * Track carries it on each frame: it remembers the point, lets the base follow, then has Drag
 * measure the way from that base. Drag sets the aim and the walking direction and reports a swipe,
 * upon which the touch ends early. Up decides between a tap and a release, and End puts hero and
 * button back to rest. Down must come first, since Up and Point read the remembered points.
 */
#include "match/controls/touch_button.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/frame/frame_time.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_gear_outfit.h"

namespace grindle {

TouchButton::TouchButton(const ButtonControlConfig& button,
                         const ButtonControlPositionTemplate& place, HeroActions& hero)
    : config(button), position(place), hero_(hero) {}

bool TouchButton::Aims() const {
    return hero_.Has(config.hold) || hero_.Has(config.release);
}

// --- A touch, from beginning to end

void TouchButton::Down(int finger, glm::vec2 point, const TouchScale& scale,
                       const ToGround& toGround) {
    finger_ = finger;
    start_ = scale.time.game;
    base_ = point;
    furthest_ = 0;
    points_.clear();
    if (Aims()) {
        EntityCharacterInput& input = *hero_.Hero()->ControlInput;
        input.ActiveAimingWeapon = hero_.Has(config.hold) ? config.hold : config.release;
        input.AimingDistance = FixedNumber::Zero;
    }
    Track(point, scale, toGround);
    hero_.Use(config.press);
}

void TouchButton::Track(glm::vec2 point, const TouchScale& scale, const ToGround& toGround) {
    Remember(point, scale);
    FollowFinger(point, scale);
    if (Drag(point, scale, toGround)) {
        End();
        return;
    }
    const bool isLong = scale.time.game > start_ + scale.settings.tapSeconds;
    // StartHolding is tried again each frame until it succeeds, so a hold that could not begin at
    // once may still begin under the same finger.
    if (isLong && !holding_) holding_ = hero_.StartHolding(config.hold);
}

// A thumb rolls a little when it is lifted, so after longer touches it counts where it was shortly
// before.
void TouchButton::Up(const TouchScale& scale, const ToGround& toGround) {
    const bool isShort = scale.time.game < start_ + scale.settings.tapSeconds;
    // Drag runs once more with the chosen point, so the release below uses the aim from before the
    // thumb rolled.
    if (Drag(isShort ? points_.back() : points_.front(), scale, toGround)) {
        End();
        return;
    }
    if (isShort && furthest_ < scale.settings.tapInches * scale.pixelsPerInch) {
        // Drag sets the aiming distance to zero near the base, which is how a shot is called off.
        // A touch that held its weapon has no release either.
        Tap(scale);
    } else if (!holding_ && hero_.Hero()->ControlInput->AimingDistance > 0) {
        hero_.Use(config.release);
    }
    End();
}

void TouchButton::Cancel() {
    if (finger_) End();
}

void TouchButton::End() {
    finger_.reset();
    // The button's own state is cleared before the hero is asked for, so the touch also ends when
    // the hero is gone.
    const bool holding = std::exchange(holding_, false);
    if (!hero_.Hero()) return;
    if (holding) hero_.StopHolding(config.hold);
    if (config.movement) hero_.Move({});
    if (Aims()) {
        EntityCharacterInput& input = *hero_.Hero()->ControlInput;
        input.ActiveAimingWeapon = WeaponTypeAssignment::None;
        input.AimingDistance = FixedNumber::Zero;
    }
}

void TouchButton::Remember(glm::vec2 point, const TouchScale& scale) {
    constexpr float kSeconds = 0.07f;
    points_.push_back(point);
    // At 0.02 seconds a frame, 0.07 / 0.02 is rounded up to 4 points. At least one stays, even
    // when time stands still.
    const float frames = scale.time.delta > 0 ? std::ceil(kSeconds / scale.time.delta) : 1;
    while (static_cast<float>(points_.size()) > frames) points_.erase(points_.begin());
}

void TouchButton::FollowFinger(glm::vec2 point, const TouchScale& scale) {
    const float longest = Reach(scale) + scale.settings.dragStartFollowInches * scale.pixelsPerInch;
    const glm::vec2 back = base_ - point;
    const float length = glm::length(back);
    if (length < longest || length == 0) return;
    // The target lies on the line from finger to base, at the longest allowed distance from the
    // finger. With 100 allowed and the finger 150 away it is 50 pixels off, and a frame of 0.02
    // seconds moves the base by 1. The limit of 1 keeps a long frame from overshooting.
    base_ = glm::mix(base_, point + back * (longest / length), std::min(1.0f, scale.time.delta));
}

// --- Gestures

bool TouchButton::Drag(glm::vec2 point, const TouchScale& scale, const ToGround& toGround) {
    constexpr float kDeadInches = 0.125f;
    constexpr float kFirstInches = 0.05f;  // of the way, in which the shortest aim grows no longer
    constexpr FixedNumber kShortest = FixedNumber::FromTwoDecimal(1);
    const float inch = scale.pixelsPerInch;
    const float distance = glm::distance(point, base_);
    furthest_ = std::max(furthest_, distance);
    const float dragStarts = scale.settings.dragStartInches * inch;
    // The furthest distance counts, not the present one: once begun, a drag stays one, and coming
    // back can still set the aim to zero.
    if (furthest_ <= dragStarts) return false;
    const FVector way = toGround(point - base_);
    if (!way.HasMagnitude()) return false;
    if (Aims()) {
        // With 100 pixels to the inch and a reach of 100, a distance of 67.5 gives (67.5 - 17.5) /
        // 100, half the range. Between 12.5 and 17.5 the share is 0 and kShortest takes over.
        const float part = (distance - (kDeadInches + kFirstInches) * inch) / Reach(scale);
        const auto share = FixedNumber::FromUnreliable(std::clamp(part, 0.0f, 1.0f));
        const FixedNumber range =
            hero_.RangeOf(hero_.Has(config.release) ? config.release : config.hold);
        const bool aims = distance >= kDeadInches * inch;
        hero_.Aim(aims ? way : FVector(),
                  aims ? range * std::max(share, kShortest) : FixedNumber::Zero);
    }
    if (Swipe(way, distance, scale)) return true;
    if (config.movement) hero_.Move(distance > dragStarts ? way.Normalized() : FVector());
    return false;
}

bool TouchButton::Swipe(FVector way, float distance, const TouchScale& scale) {
    constexpr double kMoreSeconds = 0.1;
    const GeneralTouchControlSettings& settings = scale.settings;
    if (config.swipe == WeaponTypeAssignment::None ||
        scale.time.game > start_ + settings.tapSeconds + kMoreSeconds ||
        distance <= settings.swipeInches * scale.pixelsPerInch) {
        return false;
    }
    const Entity& hero = *hero_.Hero();
    const AbilityTemplate* ability = hero.Gear->GetBaseWeaponAbility(config.swipe);
    const AbilityState* state = ability ? hero.Abilities->TryGetState(*ability) : nullptr;
    // A weapon still cooling down makes no swipe, so the finger goes on as an ordinary drag. An
    // ability without a state counts as ready.
    if (!ability || (state && state->CoolingDown())) return false;
    hero_.Aim(way, hero_.RangeOf(config.swipe));
    hero_.Use(config.swipe);
    return true;
}

void TouchButton::Tap(const TouchScale& scale) {
    if (!hero_.Has(config.tap) || hero_.Use(config.tap)) return;
    retryUntil_ = scale.time.game + static_cast<double>(config.tapAutoDurationSecs);
}

void TouchButton::Retry(double now) {
    // Success sets the time back to -1, so one tap is not used twice.
    if (now <= retryUntil_ && hero_.Use(config.tap)) retryUntil_ = -1;
}

}  // namespace grindle
