#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "config/gameplay/controls.h"
#include "engine/render/rect.h"
#include "match/controls/hero_actions.h"

namespace grindle {

struct FrameTime;

// What touches are measured with. Positions are in pixels.
struct TouchScale {
    const GeneralTouchControlSettings& settings;
    const FrameTime& time;
    float pixelsPerInch;
    float pixelsPerUnit;  // of the HUD
};

// One finger's way over the screen as a way over the ground.
using ToGround = std::function<FVector(glm::vec2 drag)>;

// One touch control of the hero. It follows one finger and tells gestures apart:
//
//   press    at once                              tap      short, and hardly moved
//   hold     longer than a tap                    swipe    a quick long flick
//   release  lifted with an aim; back to where it began, the shot is called off
//
// A movement button is a stick as well. Where the finger goes too far, the stick comes after it.
class TouchButton {
  public:
    TouchButton(const ButtonControlConfig& config, const ButtonControlPositionTemplate& position,
                HeroActions& hero);

    const ButtonControlConfig& config;
    const ButtonControlPositionTemplate& position;

    std::optional<int> Finger() const { return finger_; }
    glm::vec2 Base() const { return base_; }
    glm::vec2 Point() const { return points_.back(); }

    void Down(int finger, glm::vec2 point, const TouchScale& scale, const ToGround& toGround);
    void Track(glm::vec2 point, const TouchScale& scale, const ToGround& toGround);
    void Up(const TouchScale& scale, const ToGround& toGround);
    // Ends the touch without using a weapon.
    void Cancel();
    // Taps that came a little early are tried again.
    void Retry(double now);

  private:
    bool Aims() const;
    float Reach(const TouchScale& scale) const {
        return position.stickRadius * scale.pixelsPerUnit;
    }
    void Remember(glm::vec2 point, const TouchScale& scale);
    void FollowFinger(glm::vec2 point, const TouchScale& scale);
    // True when it was a swipe, which ends the touch.
    bool Drag(glm::vec2 point, const TouchScale& scale, const ToGround& toGround);
    bool Swipe(FVector way, float distance, const TouchScale& scale);
    void Tap(const TouchScale& scale);
    void End();

    HeroActions& hero_;
    std::optional<int> finger_;
    double start_ = 0;
    glm::vec2 base_{0};
    float furthest_ = 0;             // that the finger was from the base
    std::vector<glm::vec2> points_;  // where it was lately
    bool holding_ = false;
    double retryUntil_ = -1;
};

}  // namespace grindle
