#pragma once

namespace grindle {

class Engine;

// How long somebody has been holding the upper left corner of the screen, with a finger or the mouse.
class HeldCorner {
  public:
    // At least as large as that, and half an inch.
    explicit HeldCorner(float pixels) : pixels_(pixels) {}

    // Once a frame; true when it has been a second.
    bool Check(const Engine& engine);

  private:
    const float pixels_;
    float secsPressed_ = 0;
};

}  // namespace grindle
