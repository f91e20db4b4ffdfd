#pragma once

#include <algorithm>

namespace grindle {

// Cuts time that passes bit by bit into equal intervals. What is left over counts with the next
// bit, so they keep their pace however long the bits are.
class Intervals {
  public:
    explicit Intervals(double seconds) : seconds_(seconds) {}

    // How many intervals have ended by now. Of a long standstill only so many are made up for.
    int Take(double passed, int most) {
        waited_ = std::min(waited_ + passed, most * seconds_);
        const int ended = static_cast<int>(waited_ / seconds_);
        waited_ -= ended * seconds_;
        return ended;
    }

  private:
    const double seconds_;
    double waited_ = 0;
};

}  // namespace grindle
