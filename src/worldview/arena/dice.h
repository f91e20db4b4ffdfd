#pragma once

#include <iterator>
#include <random>

namespace grindle {

// Chance for what an arena looks like: the same arena looks the same every time.
class Dice {
  public:
    explicit Dice(unsigned seed) : random_(seed) {}

    float Between(float least, float most) {
        return least + (most - least) * static_cast<float>(random_() % 1000) / 1000;
    }
    template <class Kinds>
    const auto& OneOf(const Kinds& kinds) {
        return kinds[random_() % std::size(kinds)];
    }

  private:
    std::minstd_rand random_;
};

}  // namespace grindle
