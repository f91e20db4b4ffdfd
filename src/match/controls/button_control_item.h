#pragma once

#include <optional>
#include <vector>

#include "config/gameplay/controls.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/label.h"
#include "foundation/core/ref.h"
#include "match/controls/hero_actions.h"
#include "match/controls/touch_stick.h"
#include "simulation/entities/entity.h"

namespace grindle {

class ButtonsControlUI;
struct GameFeatures;

// One touch control of the user's hero. It follows one finger and tells gestures apart:
//
//   press    at once                              tap      short, and hardly moved
//   hold     longer than a tap                    swipe    a quick long flick
//   release  lifted with an aim; back to where it began, the shot is called off
//
// A movement button is a stick as well. Where the finger goes too far, the stick comes after it.
class ButtonControlItem : public Component, public PressHandler {
  public:
    Label* debugTimings = nullptr;
    bool TrackPlayer = false;  // the button stays where the hero is seen

    void Init(const ButtonsControlUI& panel, const ButtonControlConfig& config);
    // The weapon that the button uses first of all, or None.
    WeaponTypeAssignment PrimaryWeapon() const;
    bool IsForWalking() const { return config_->movement; }
    // Ends the touch without using a weapon.
    void CancelTracking();

    void Inject(Container& scope) override;
    void OnPress(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnUpdate() override;
    void OnDisable() override { CancelTracking(); }
    void OnDestroy() override;

    static constexpr auto Fields() {
        using T = TouchStick;
        return FieldsOf<&ButtonControlItem::debugTimings>(
            FieldsOfPart<&ButtonControlItem::stick_, &T::touchRadius, &T::touchRadiusSizeAdd,
                         &T::touchPressed, &T::touchStick, &T::touchStickRotation, &T::touchArea,
                         &T::touchVisibleArea, &T::alwaysVisibleArea>());
    }

  private:
    void OnUltimateActivated(Entity&, bool begins) { ultimateBegan_ |= begins; }
    void Place() const;
    void FollowHero() const;

    // A touch, from beginning to end.
    void TakeWaitingThumb();
    void Begin(glm::vec2 point);
    void Track(glm::vec2 point);
    void Lift(glm::vec2 lifted);
    void Use(WeaponTypeAssignment weapon, HeroActions::IfTooEarly otherwise) const;
    void End(glm::vec2 point);
    void StartHolding();
    void StopHolding();
    void StopMoving(glm::vec2 point);
    void Remember(glm::vec2 point);
    void FollowFinger(glm::vec2 point);
    void ShowStick(glm::vec2 point) const;

    // True when the drag was a swipe, which ends the touch.
    bool Drag(glm::vec2 point);
    bool Swipe(glm::vec2 point);
    void AimAlong(FVector way, float distance);
    void AimAhead();

    bool Aims() const { return aimed_ != WeaponTypeAssignment::None; }
    bool IsStick() const { return config_->movement || Aims(); }
    bool StartsUltimate() const { return config_->press == WeaponTypeAssignment::StartUltimate; }
    bool Obeys() const;  // its hero, who is there and seen
    bool CanRun() const;
    std::optional<FVector> WayTo(glm::vec2 point) const;  // from the base, over the ground
    float Reach() const;
    float Leash() const;  // the longest way from the finger to the stick's base, in pixels
    float Pixels(float inches) const;
    double Now() const;
    bool IsShort() const;

    TouchStick stick_;
    HeroActions* hero_ = nullptr;
    GameFeatures* features_ = nullptr;

    const ButtonsControlUI* panel_ = nullptr;
    const ButtonControlConfig* config_ = nullptr;
    const ButtonControlPositionTemplate* position_ = nullptr;
    const GeneralTouchControlSettings* settings_ = nullptr;
    Ref<Entity> entity_;
    bool ultimateBegan_ = false;  // heard in the middle of a frame of the match

    double shownAt_ = 0;
    std::optional<int> pointer_;
    double start_ = 0;
    glm::vec2 base_{0};
    float furthest_ = 0;             // farthest way of the finger from the base
    std::vector<glm::vec2> points_;  // where the finger was lately
    WeaponTypeAssignment aimed_ = WeaponTypeAssignment::None;
    bool swiped_ = false;
    WeaponTypeAssignment holding_ = WeaponTypeAssignment::None;
    double lastTap_ = 0;
    double secondsBetweenTaps_ = 0;
};

}  // namespace grindle
