/*
 * Keeps a list of elements that pointers must not cover, and finds the nearest place beside them.
 * KeepsPointersOff enters its element when enabled and takes it out when disabled. KeepClear turns
 * each element into an area barred to the pointer's position, then tries the edges of these areas.
 */
#include "worldview/overlays/taken_room.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <limits>

#include "engine/container/container.h"
#include "engine/objects/scene_object.h"

namespace grindle {
namespace {

Rect AreaIn(const SceneObject& space, const UiRect& element) {
    const auto corners = element.WorldCorners();
    const glm::vec2 first(space.transform.PointToLocal(corners[0]));
    // Opposite corners are enough, and min and max put them in order if the transform flips them.
    const glm::vec2 last(space.transform.PointToLocal(corners[2]));
    return {glm::min(first, last), glm::max(first, last)};
}

}  // namespace

// A free place is beside one of the taken ones, where none of the others is.
glm::vec2 TakenRoom::KeepClear(const UiRect& pointer, glm::vec2 position,
                               const Rect& limits) const {
    constexpr float kMargin = 4;
    const UiRect* parent = pointer.Parent();
    if (!parent) return position;
    // Where the position of the pointer must not be.
    std::vector<Rect> barred;
    const Rect own = pointer.Area().Grown(kMargin);
    const glm::vec2 middle = parent->Area().Centre();
    for (const UiRect* element : taken_) {
        const Rect area = AreaIn(parent->Object(), *element);
        // The element grows by the pointer's own size, so that a single point can be tested. An
        // element from 100 to 140 and a pointer from -24 to 24, margin included, bar 76 to 164.
        barred.push_back({area.min - middle - own.max, area.max - middle - own.min});
    }
    const auto isFree = [&](glm::vec2 place) {
        return std::ranges::none_of(barred, [&](const Rect& area) {
            // The comparisons are strict because the places tried below lie right on the edges,
            // which must count as free.
            return place.x > area.min.x && place.x < area.max.x && place.y > area.min.y &&
                   place.y < area.max.y;
        });
    };
    if (isFree(position)) return position;
    // Each x is paired with each y, so three elements give 7 by 7 places, each tested against all
    // barred areas.
    std::vector<float> ways[2] = {{position.x}, {position.y}};
    for (const Rect& area : barred) {
        for (int axis = 0; axis < 2; ++axis) {
            ways[axis].insert(ways[axis].end(), {area.min[axis], area.max[axis]});
        }
    }
    // If no place within the limits is free, the pointer stays where it was.
    glm::vec2 best = position;
    float least = std::numeric_limits<float>::max();
    for (const float x : ways[0]) {
        for (const float y : ways[1]) {
            const glm::vec2 place(x, y);
            const float length = glm::distance(place, position);
            const bool isInside = glm::clamp(place, limits.min, limits.max) == place;
            if (length >= least || !isInside || !isFree(place)) continue;
            best = place;
            least = length;
        }
    }
    return best;
}

void KeepsPointersOff::Inject(Container& scope) {
    scope.Find(room_);
}

void KeepsPointersOff::OnEnable() {
    if (room_) room_->Add(*Object().Get<UiRect>());
}

void KeepsPointersOff::OnDisable() {
    // The room holds bare pointers, so an element must leave it before it is destroyed.
    if (room_) room_->Remove(*Object().Get<UiRect>());
}

}  // namespace grindle
