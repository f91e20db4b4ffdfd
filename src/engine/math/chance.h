#pragma once

#include <cmath>
#include <cstdint>
#include <glm/gtc/constants.hpp>
#include <glm/vec2.hpp>
#include <random>

namespace grindle {

// Random numbers for what is only seen and heard; a match has its own. Different in each run unless
// a seed says otherwise.
class Chance {
  public:
    Chance() : Chance(std::random_device()()) {}
    explicit Chance(uint32_t seed) : random_(seed) {}

    // A whole number from the first up to, but not including, the second.
    int Range(int from, int below) {
        return below <= from ? from : std::uniform_int_distribution(from, below - 1)(random_);
    }
    float Range(float from, float to) {
        return from + (to - from) * std::uniform_real_distribution<float>(0, 1)(random_);
    }
    // A point within a distance of 1 from the middle, everywhere equally likely.
    glm::vec2 InsideCircle() {
        const float angle = Range(0.0f, glm::two_pi<float>());
        return std::sqrt(Range(0.0f, 1.0f)) * glm::vec2(std::cos(angle), std::sin(angle));
    }

  private:
    std::mt19937 random_;
};

}  // namespace grindle
