#pragma once

#include <algorithm>

namespace grindle {

// How well words over a hero are seen that give way to what matters more. They stay away for a
// while, or heroes who run side by side would make them flicker.
class ShyWords {
  public:
    void Step(bool areInTheWay, float seconds) {
        constexpr float kAway = 0.4f;
        constexpr float kPerSecond = 6;
        away_ = areInTheWay ? kAway : std::max(0.0f, away_ - seconds);
        const float step = kPerSecond * seconds;
        shown_ = std::clamp(shown_ + (away_ > 0 ? -step : step), 0.0f, 1.0f);
    }
    float Shown() const { return shown_; }

  private:
    float away_ = 0;
    float shown_ = 1;
};

}  // namespace grindle
