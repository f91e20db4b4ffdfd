/*
 * Turns a few points into a smooth curve that is followed by length. The constructor samples a
 * spline into short straight pieces and sums up their lengths. At looks up the piece for a covered
 * length, and Along wraps that as a property.
 */
#include "engine/tweens/path.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/gtx/spline.hpp>

namespace grindle {

Path::Path(std::vector<glm::vec3> points) {
    constexpr int kPieces = 10;  // between two points
    const int last = static_cast<int>(points.size()) - 1;
    // Past either end the end point counts again, which gives the outer stretches their four
    // points.
    const auto point = [&](int i) { return points[std::clamp(i, 0, last)]; };
    for (int i = 0; i < last; ++i) {
        for (int piece = 0; piece < kPieces; ++piece) {
            const float t = static_cast<float>(piece) / kPieces;
            line_.push_back(glm::catmullRom(point(i - 1), point(i), point(i + 1), point(i + 2), t));
        }
    }
    line_.push_back(points.back());
    float distance = 0;
    for (size_t i = 0; i < line_.size(); ++i) {
        if (i > 0) distance += glm::distance(line_[i - 1], line_[i]);
        distances_.push_back(distance);
    }
}

glm::vec3 Path::At(float part) const {
    const float distance = part * distances_.back();
    // The first greater distance ensures that piece is above 0, even where points coincide. With
    // distances 0, 2 and 5, part 0.5 gives distance 2.5, so i is 2 and the mix 0.5 / 3.
    const auto next = std::upper_bound(distances_.begin(), distances_.end(), distance);
    if (next == distances_.begin()) return line_.front();
    if (next == distances_.end()) return line_.back();
    const size_t i = static_cast<size_t>(next - distances_.begin());
    const float piece = distances_[i] - distances_[i - 1];
    return glm::mix(line_[i - 1], line_[i], (distance - distances_[i - 1]) / piece);
}

Property<float> Along(Property<glm::vec3> place, std::vector<glm::vec3> points) {
    return {place.owner, [] { return 0.0f; },
            [set = std::move(place.set), path = Path(std::move(points))](float part) {
                set(path.At(part));
            }};
}

}  // namespace grindle
