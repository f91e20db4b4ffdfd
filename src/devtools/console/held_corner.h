#pragma once

namespace grindle {

class Engine;

// How long somebody has been holding an upper corner of the screen, with a finger or the mouse.
class HeldCorner {
  public:
    enum class Side { Left, Right };
    // At least as large as that, and half an inch.
    HeldCorner(Side side, float pixels) : side_(side), pixels_(pixels) {}

    // Once a frame; true when it has been a second.
    bool Check(const Engine& engine);

  private:
    const Side side_;
    const float pixels_;
    float secsPressed_ = 0;
};

}  // namespace grindle
