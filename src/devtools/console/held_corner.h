#pragma once

namespace grindle {

class Engine;

// How long somebody has held the upper left corner of the screen, by finger or mouse.
class HeldCorner {
  public:
    // The corner is at least as large as that, and half an inch.
    explicit HeldCorner(float pixels) : pixels_(pixels) {}

    // To be called once a frame; true when the corner has been held for a second.
    bool Check(const Engine& engine);

  private:
    const float pixels_;
    float secsPressed_ = 0;
};

}  // namespace grindle
