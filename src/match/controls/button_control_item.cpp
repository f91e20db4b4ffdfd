/*
 * Turns one finger on a touch button into walking, aiming and weapon use. Begin sets the base
 * point, each update passes the finger on to Track, and Lift or CancelTracking closes the touch
 * through End. Distances and directions count from base_, and Drag and Swipe share furthest_ and
 * swiped_ to tell the gestures apart, while HeroActions is asked to carry out the results. Init
 * must come before any touch or update, and Obeys guards the steps that need a hero.
 */
#include "match/controls/button_control_item.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "app/features/game_features.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/controls/buttons_control_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

constexpr FixedNumber kFarAhead = FixedNumber::FromInt(100);  // where a hero goes who runs on
constexpr float kDeadInches = 0.125f;  // so near to the base a shot is called off
constexpr float kFirstInches = 0.05f;  // the way after that in which the aim stays the shortest

}  // namespace

void ButtonControlItem::Inject(Container& scope) {
    scope.Get(hero_, features_);
}

// Only pointers to the panel, the configuration and its position are kept, so these must outlive
// the button. The subscription to Activated is taken back in OnDestroy with the same binding.
void ButtonControlItem::Init(const ButtonsControlUI& panel, const ButtonControlConfig& config) {
    panel_ = &panel;
    config_ = &config;
    position_ = config.position();
    entity_ = panel.PlayerView()->GetEntity();
    if (!entity_->ControlInput) throw Error("EntityCharacterInput not found in entity.");
    settings_ = &OrDefault(entity_->World->Setup.Gameplay.touchControlSettings);
    if (entity_->UltimateCharge) {
        entity_->UltimateCharge->Activated.Add(Bind<&ButtonControlItem::OnUltimateActivated>(this));
    }
    shownAt_ = Now();
    Place();
    stick_.Place(*position_);
    SetActiveIfExists(debugTimings, features_->Instance.Controls_ShowTimings);
}

// A button fills the room between its anchors. Where there is none, it is as large as it was
// authored.
void ButtonControlItem::Place() const {
    const glm::vec2 min(position_->anchorMinX, position_->anchorMinY);
    const glm::vec2 max(position_->anchorMaxX, position_->anchorMaxY);
    auto& rect = *Object().Get<UiRect>();
    const glm::vec2 authored = rect.GetPlacement().sizeDelta;
    rect.SetAnchors(min, max);
    rect.SetAnchoredPosition({position_->x, position_->y});
    // Equal anchors leave no room to fill, so the authored size is scaled by at least 1: size 2
    // doubles it, size 0.5 leaves it as it is. Otherwise a zero delta makes the rectangle match
    // its anchors.
    rect.SetSizeDelta(min == max ? authored * std::max(position_->size, 1.0f) : glm::vec2(0));
}

void ButtonControlItem::OnDestroy() {
    if (entity_ && entity_->UltimateCharge) {
        entity_->UltimateCharge->Activated.Remove(
            Bind<&ButtonControlItem::OnUltimateActivated>(this));
    }
    entity_ = nullptr;
}

// The first slot in this order whose weapon the hero has wins; a weapon on hold alone yields None.
WeaponTypeAssignment ButtonControlItem::PrimaryWeapon() const {
    if (!hero_->Hero()) return WeaponTypeAssignment::None;
    for (const auto weapon : {config_->press, config_->tap, config_->release, config_->swipe}) {
        if (hero_->Has(weapon)) return weapon;
    }
    return WeaponTypeAssignment::None;
}

void ButtonControlItem::OnUpdate() {
    if (!Obeys()) return;
    // The flag is cleared as it is read, so one beginning counts once. A touch on a button with a
    // release weapon is then cancelled, and an aim taken before the ultimate does not fire on
    // lifting. The button that starts the ultimate keeps its touch, as it may go on to aim.
    const bool isOver = std::exchange(ultimateBegan_, false) && !StartsUltimate();
    if (isOver && hero_->Has(config_->release)) CancelTracking();
    if (config_->movement) TakeWaitingThumb();
    if (pointer_) {
        Track(GetEngine().input.PositionOf(*pointer_));
    } else if (TrackPlayer) {
        FollowHero();
    }
    if (debugTimings && features_->Instance.Controls_ShowTimings) {
        debugTimings->SetText("lastDuration = " + std::to_string(secondsBetweenTaps_));
    }
}

void ButtonControlItem::FollowHero() const {
    constexpr glm::vec3 kMiddle(0, 1, 0);
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    const glm::vec3 seen = camera->GetView().ToScreen(panel_->PlayerView()->Position() + kMiddle);
    Object().transform.SetPosition({glm::vec2(seen), 0});
}

// --- A touch, from beginning to end

// Touch buttons ignore the mouse, which aims by itself.
void ButtonControlItem::OnPress(const PointerEvent& event) {
    if (pointer_ || event.pointer <= Input::kMouse || !Obeys()) return;
    pointer_ = event.pointer;
    Begin(event.position);
}

void ButtonControlItem::OnRelease(const PointerEvent& event) {
    if (pointer_ != event.pointer) return;
    if (event.cancelled || !Obeys()) return CancelTracking();
    Lift(event.position);
}

// A thumb that lay there before the hero came walks like a key that is held. Nobody tells when it
// is lifted, as it has pressed something else, or nothing.
void ButtonControlItem::TakeWaitingThumb() {
    constexpr double kSeconds = 1;  // until what covered the hero has gone
    const auto& touches = GetEngine().input.Touches();
    if (pointer_) {
        if (std::ranges::find(touches, *pointer_, &Input::Touch::pointer) == touches.end()) {
            CancelTracking();
        }
        return;
    }
    if (Now() > shownAt_ + kSeconds || !stick_.touchVisibleArea) return;
    const auto waiting = std::ranges::find_if(touches, [&](const Input::Touch& touch) {
        const auto follows = [&](const auto* button) { return button->pointer_ == touch.pointer; };
        if (std::ranges::any_of(panel_->Buttons(), follows)) return false;  // it aims
        const Graphic* met = GetEngine().ui.Find(touch.position, true);
        return met && met->Object().IsWithin(Object());
    });
    if (waiting == touches.end()) return;
    pointer_ = waiting->pointer;
    const auto corners = stick_.touchVisibleArea->WorldCorners();
    // The base goes to the middle of the visible area instead of under the thumb. OnUpdate tracks
    // the real position right after, so a thumb well to the right of the middle walks right in the
    // same frame.
    Begin(glm::vec2(corners[0] + corners[2]) * 0.5f);
}

void ButtonControlItem::CancelTracking() {
    if (!pointer_) return;
    // Dragging back to the base gives distance 0. If the finger had gone beyond the drag threshold
    // without a swipe, this zeroes the aim and stops the walk. It comes before End, where a held
    // weapon is let go.
    if (Obeys()) Drag(base_);
    End(base_);
}

void ButtonControlItem::Begin(glm::vec2 point) {
    // With a fixed position, directions count from the resting stick, so a touch beside it already
    // points somewhere.
    if (position_->fixedPosition && stick_.alwaysVisibleArea) {
        point = stick_.alwaysVisibleArea->Object().transform.Position();
    }
    base_ = point;
    start_ = Now();
    furthest_ = 0;
    points_.clear();
    swiped_ = false;
    aimed_ = hero_->Has(config_->hold)      ? config_->hold
             : hero_->Has(config_->release) ? config_->release
                                            : WeaponTypeAssignment::None;
    const Entity& hero = *hero_->Hero();
    if (Aims()) hero_->StartAim(*this, aimed_);
    const GameFeatureConfig& features = features_->Instance;
    const bool mayRunOn = features.Controls_ReleaseAutoRun || features.Controls_SwipeToAutoRun;
    // A new touch on a walking button ends an auto-run left over from the last one.
    if (mayRunOn && CanRun()) hero_->Move({});
    stick_.ShowTouched(*position_, IsStick());
    Track(point);
    constexpr float kEarlySeconds = 0.3f;  // the other thumb may have shot just now
    Use(config_->press, {.triesFor = StartsUltimate() ? kEarlySeconds : 0});
    const EntityUltimateCharge* ultimate = hero.UltimateCharge;
    if (StartsUltimate() && ultimate && !ultimate->CanActivate()) CancelTracking();
}

void ButtonControlItem::Track(glm::vec2 point) {
    Remember(point);
    // The base moves first, because the stick, the drag and the swipe all measure from it.
    FollowFinger(point);
    if (IsStick()) ShowStick(point);
    if (Drag(point)) return End(point);
    if (!IsShort() && !swiped_) StartHolding();
}

// A longer touch shoots to where the finger was shortly before it was lifted. Others may aim
// meanwhile, but this one is about to shoot.
void ButtonControlItem::Lift(glm::vec2 lifted) {
    if (Aims()) hero_->StartAim(*this, aimed_);
    const bool isShort = IsShort();
    const glm::vec2 point = isShort || points_.empty() ? lifted : points_.front();
    const bool isCharged =  // a charged weapon fires when it is let go
        holding_ != WeaponTypeAssignment::None && holding_ == config_->release;
    // The order matters: Drag sets the aim from the earlier point, then Swipe judges the lifted
    // one. If any part is true, tap and release are not used as well.
    const bool isOver = Drag(point) || Swipe(lifted) || swiped_ || isCharged;
    // This precedes StopHolding because AimAhead reads holding_ for the range, and letting go is
    // what fires the weapon.
    if (isCharged && furthest_ <= Pixels(settings_->dragStartInches)) AimAhead();
    StopHolding();
    if (!isOver) {
        if (isShort && furthest_ < Pixels(settings_->tapInches)) {
            secondsBetweenTaps_ = Now() - std::exchange(lastTap_, Now());
            Use(config_->tap, {.triesFor = config_->tapAutoDurationSecs});
        } else if (hero_->Hero()->ControlInput->AimingDistance > 0) {
            Use(config_->release, {.isTold = true});
        }
    }
    End(point);
}

void ButtonControlItem::Use(WeaponTypeAssignment weapon, HeroActions::IfTooEarly otherwise) const {
    otherwise.waits = weapon == config_->queueAbilityForWeapon;
    hero_->TryUse(weapon, otherwise);
}

void ButtonControlItem::End(glm::vec2 point) {
    // Cleared first, so that a CancelTracking set off by the steps below returns at once.
    pointer_.reset();
    stick_.ShowAtRest(*position_);
    if (Obeys()) {
        StopHolding();
        StopMoving(point);
    }
    hero_->EndAim(*this);
    // A hero who goes on living behind a menu has let go, too, and shoots at nothing.
    if (entity_ && hero_->Hero() == entity_) StopHolding();
}

// A weapon that charges is held, whatever the button was made for.
void ButtonControlItem::StartHolding() {
    // Track calls this again while the finger stays down. A weapon already held must not be
    // started twice, but one that was refused is tried again.
    if (holding_ != WeaponTypeAssignment::None) return;
    const bool charges = !hero_->Has(config_->hold) && hero_->Charges(config_->release);
    const WeaponTypeAssignment weapon = charges ? config_->release : config_->hold;
    if (hero_->StartHolding(weapon)) holding_ = weapon;
}

void ButtonControlItem::StopHolding() {
    const auto weapon = std::exchange(holding_, WeaponTypeAssignment::None);
    if (weapon != WeaponTypeAssignment::None) hero_->StopHolding(weapon);
}

void ButtonControlItem::StopMoving(glm::vec2 point) {
    const GameFeatureConfig& features = features_->Instance;
    if (!config_->movement || (swiped_ && features.Controls_SwipeToAutoRun)) return;
    const auto way = WayTo(point);
    const bool runsOn = way && features.Controls_ReleaseAutoRun && CanRun() &&
                        glm::distance(base_, point) > Pixels(settings_->dragStartInches);
    // A vector 100 units long keeps him running when no finger gives directions any more; a zero
    // vector stops him.
    hero_->Move(runsOn ? way->Normalized() * kFarAhead : FVector(), runsOn);
}

void ButtonControlItem::Remember(glm::vec2 point) {
    points_.push_back(point);
    const float delta = GetEngine().time.delta;
    const float seconds = features_->Instance.Controls_TouchUpPositionRollBackSecs;
    // The rollback time becomes a number of frames, rounded up: 0.1 s at 0.03 s a frame is 3.3, so
    // 4 points stay. A time of 0 keeps none, and Lift then uses the lifted point; a delta of 0
    // keeps the latest.
    const float frames = delta > 0 ? std::ceil(seconds / delta) : 1;
    while (static_cast<float>(points_.size()) > frames) points_.erase(points_.begin());
}

// The stick follows the finger at a distance at which no aim gets shorter by that.
float ButtonControlItem::Leash() const {
    // At 160 dpi the two lengths make 28 pixels. With a reach of 100, the leash of an aiming
    // button is at least 128 pixels, where AimAlong gets (128 - 28) / 100 = 1, the full range.
    const float least = Aims() ? kDeadInches + kFirstInches : 0;
    return Reach() + Pixels(std::max(settings_->dragStartFollowInches, least));
}

void ButtonControlItem::FollowFinger(glm::vec2 point) {
    const float longest = Leash();
    const glm::vec2 back = base_ - point;
    const float length = glm::length(back);
    if (length < longest || length == 0) return;
    const float part = std::min(1.0f, GetEngine().time.delta);
    // The base goes toward the point at leash length from the finger, by delta as a share of the
    // way. With a leash of 100, a finger 150 away and a frame of 0.02 s, it moves 1 of 50 pixels.
    base_ = glm::mix(base_, point + back * (longest / length), part);
}

void ButtonControlItem::ShowStick(glm::vec2 point) const {
    constexpr float kTooFarInches = 0.3f;
    const glm::vec2 way = point - base_;
    const float length = glm::length(way);
    const float longest = Leash() + Pixels(kTooFarInches);
    stick_.MoveBase(base_, length >= longest);
    // The knob stays within Reach() of the base even when the finger is farther away; without a
    // reach it sits under the finger.
    stick_.MoveKnob(Reach() > 0 && length > Reach() ? base_ + way * (Reach() / length) : point);
    stick_.Point(base_, length > Pixels(settings_->dragStartInches) ? way : glm::vec2(0));
}

// --- Gestures

bool ButtonControlItem::Drag(glm::vec2 point) {
    const float distance = glm::distance(point, base_);
    furthest_ = std::max(furthest_, distance);
    const float dragStarts = Pixels(settings_->dragStartInches);
    // furthest_ only grows during a touch, so a finger once past the threshold still counts as
    // dragging when it returns, and AimAlong can call off the shot.
    if (furthest_ <= dragStarts || swiped_) return false;
    const auto way = WayTo(point);
    if (!way) return false;
    if (Aims()) AimAlong(*way, distance);
    if (Swipe(point)) return true;
    // Swipe can return false and yet have set swiped_ for an auto-run; moving here would overwrite
    // that run.
    if (config_->movement && !swiped_) {
        hero_->Move(distance > dragStarts ? way->Normalized() : FVector());
    }
    return false;
}

// A finger that is back where the touch began calls the shot off.
void ButtonControlItem::AimAlong(FVector way, float distance) {
    constexpr FixedNumber kShortest = FixedNumber::FromTwoDecimal(1);
    if (distance < Pixels(kDeadInches)) return hero_->Aim(*this, {}, FixedNumber::Zero);
    // With 160 dpi and a reach of 100, a finger 78 pixels away gives (78 - 28) / 100 = 0.5, half
    // the range. Between 20 and 28 pixels the result is negative and clamped to 0, and kShortest
    // then keeps the aim above zero, so that lifting still shoots.
    const float part = (distance - Pixels(kDeadInches + kFirstInches)) / std::max(Reach(), 1.0f);
    const auto share = FixedNumber::FromUnreliable(std::clamp(part, 0.0f, 1.0f));
    const auto weapon = hero_->Has(config_->release) ? config_->release : config_->hold;
    hero_->Aim(*this, way, hero_->RangeOf(weapon) * std::max(share, kShortest));
}

// A button that was only held calls nothing off, and shoots ahead.
void ButtonControlItem::AimAhead() {
    const glm::vec3 ahead = panel_->PlayerView()->Object().transform.Forward();
    hero_->Aim(*this, WorldViewUtils::ToVectorXZ(ahead), hero_->RangeOf(holding_));
}

bool ButtonControlItem::Swipe(glm::vec2 point) {
    constexpr float kMoreSeconds = 0.1f;
    const bool runsOn = features_->Instance.Controls_SwipeToAutoRun && CanRun();
    // A flick may take a little longer than a tap: with tapSeconds of 0.2, it counts until 0.3 s
    // after the start.
    const auto latest = static_cast<double>(settings_->tapSeconds + kMoreSeconds);
    if (swiped_ || Now() > start_ + latest ||
        glm::distance(point, base_) <= Pixels(settings_->swipeInches)) {
        return false;
    }
    const auto way = WayTo(point);
    if (!way || !way->HasMagnitude()) return false;
    const Entity& hero = *hero_->Hero();
    const AbilityTemplate* ability = hero.Gear->GetBaseWeaponAbility(config_->swipe);
    const AbilityState* state = ability ? hero.Abilities->TryGetState(*ability) : nullptr;
    // An ability without a state counts as ready; only one that is cooling down is held back.
    if (ability && !(state && state->CoolingDown())) {
        swiped_ = true;
        hero_->StartAim(*this, config_->swipe);
        hero_->Aim(*this, *way, hero_->RangeOf(config_->swipe));
        panel_->PlayerView()->Object().transform.SetRotation(WorldViewUtils::ToRotationY(*way));
        Use(config_->swipe, {.isTold = true});
        return true;
    }
    // Without a ready weapon the flick becomes an auto-run where that is enabled. Otherwise
    // swiped_ stays false and the touch goes on as a drag. Returning false keeps the touch alive
    // in both cases.
    swiped_ = runsOn;
    if (runsOn) hero_->Move(way->Normalized() * kFarAhead, true);
    return false;
}

// --- Measures

bool ButtonControlItem::Obeys() const {
    // A match with entity_ also proves that there is a hero, which lets the gestures use him
    // without a further test.
    return entity_ && hero_->Hero() == entity_ && panel_->PlayerView();
}

bool ButtonControlItem::CanRun() const {
    return config_->movement && hero_->Hero()->Positioning->CanMove();
}

std::optional<FVector> ButtonControlItem::WayTo(glm::vec2 point) const {
    const auto way = panel_->GetWorldVectorFromScreenPositions(base_, point);
    // There is no way without a camera or where a point does not meet the ground; Drag then leaves
    // aim and walk as they were.
    if (!way) return {};
    return WorldViewUtils::ToVectorXZ(*way);
}

// The reach of the stick in pixels: a unit of the HUD is so many of them large.
float ButtonControlItem::Reach() const {
    return position_->stickRadius * Object().transform.Scale().x;
}

float ButtonControlItem::Pixels(float inches) const {
    // Gesture limits are in inches, so they cover the same finger travel at any pixel density:
    // 0.125 inch is 20 pixels at 160 dpi.
    return inches * GetEngine().stage.screen.dpi;
}

double ButtonControlItem::Now() const {
    return GetEngine().time.game;
}

bool ButtonControlItem::IsShort() const {
    return Now() < start_ + static_cast<double>(settings_->tapSeconds);
}

}  // namespace grindle
