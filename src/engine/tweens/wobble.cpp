/*
 * Swings a vector around the value it has when a pass begins. Punch and Shake work out all offsets
 * beforehand, each smaller than the last, and one tween then walks through them by the part of the
 * pass that is done. Both ends of that walk are the start value itself.
 */
#include "engine/tweens/wobble.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <random>

namespace grindle {

namespace {

// A wobble goes softly from one offset to the next, all equally long, and at last back to none.
class Wobble final : public Tween {
  public:
    Wobble(Property<glm::vec3> property, std::vector<glm::vec3> offsets, const TweenSettings& given)
        : Tween(property.owner, given),
          property_(std::move(property)),
          offsets_(std::move(offsets)) {}

  private:
    void Show(Moment moment, bool) override {
        const double part = std::clamp(WaysDone(moment) - WaysBefore(moment.pass), 0.0, 1.0);
        // The start is read again whenever no swing is under way, so a later pass swings around
        // where the value stands then.
        if (!swinging_) start_ = property_.get();
        swinging_ = part < 1;
        // One stretch more than offsets. With 2 offsets there are 3: part 0.5 gives 1.5, half way
        // from the first offset to the second. At part 1 the index is 3, both ends are none, and
        // the start is met exactly.
        const double swing = part * static_cast<double>(offsets_.size() + 1);
        const auto index = static_cast<size_t>(swing);
        const glm::vec3 from = index > 0 && index <= offsets_.size() ? offsets_[index - 1] : kNone;
        const glm::vec3 to = index < offsets_.size() ? offsets_[index] : kNone;
        const float t = static_cast<float>(swing - static_cast<double>(index));
        // The curve is flat at both ends of a stretch, so the value turns without a jerk.
        property_.set(start_ + glm::mix(from, to, t * t * (3 - 2 * t)));
    }
    void ShowUnbegun() override {
        if (swinging_) property_.set(start_);
        swinging_ = false;
    }

    static constexpr glm::vec3 kNone{0};
    Property<glm::vec3> property_;
    std::vector<glm::vec3> offsets_;
    glm::vec3 start_{0};
    bool swinging_ = false;
};

size_t Swings(int vibrato, double seconds) {
    // Fractions are dropped: 10 a second for 0.35 seconds make 3.
    return static_cast<size_t>(std::max(vibrato * seconds, 2.0));
}

glm::vec3 AnyDirection(std::minstd_rand& random) {
    std::uniform_real_distribution<float> around(-1, 1);
    // Points outside the ball are thrown away, or the corners of the cube would come up too often.
    // Those near its middle are too short to divide by well.
    while (true) {
        const glm::vec3 point(around(random), around(random), around(random));
        const float length = glm::length(point);
        if (length > 0.1f && length <= 1) return point / length;
    }
}

}  // namespace

TweenPtr Punch(Property<glm::vec3> property, glm::vec3 amount, int vibrato, float elasticity,
               const TweenSettings& settings) {
    std::vector<glm::vec3> offsets(Swings(vibrato, settings.seconds));
    for (size_t i = 0; i < offsets.size(); ++i) {
        const float left = 1 - static_cast<float>(i) / static_cast<float>(offsets.size());
        // Four swings with elasticity 0.5 go to 1, -0.375, 0.5 and -0.125 of the amount.
        offsets[i] = amount * (i % 2 == 0 ? left : -left * elasticity);
    }
    return std::make_shared<Wobble>(std::move(property), std::move(offsets), settings);
}

TweenPtr Shake(Property<glm::vec3> property, glm::vec3 strength, int vibrato, float randomness,
               const TweenSettings& settings) {
    // Starts from the same default seed each time, so equal arguments give equal shakes.
    std::minstd_rand random;
    std::vector<glm::vec3> offsets(Swings(vibrato, settings.seconds));
    glm::vec3 direction = AnyDirection(random);
    for (size_t i = 0; i < offsets.size(); ++i) {
        const float left = 1 - static_cast<float>(i) / static_cast<float>(offsets.size());
        offsets[i] = direction * strength * left;
        // At right angles to the last direction, so that mixing it in turns the way back aside.
        const glm::vec3 aside = glm::cross(direction, AnyDirection(random));
        const float miss =
            glm::radians(randomness) * std::uniform_real_distribution<float>(0, 1)(random);
        direction = glm::normalize(-direction * glm::cos(miss) +
                                   (aside + glm::vec3(1e-6f)) * glm::sin(miss));
    }
    return std::make_shared<Wobble>(std::move(property), std::move(offsets), settings);
}

}  // namespace grindle
