/*
 * Puts an interface element at the first of its places that nothing covers. Each late update tests
 * the current place and, if that is covered, the others in their order; if none is clear the
 * element stays where it is. IsClear compares rectangles on the screen: the place against the
 * user's hero, the taken elements and the active marks.
 */
#include "worldview/overlays/clear_place.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "worldview/overlays/taken_room.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

Rect OnScreen(const UiRect& element) {
    const auto corners = element.WorldCorners();
    return {glm::vec2(corners[0]), glm::vec2(corners[2])};
}

// The hero's place on the screen, from his feet to the name over his head.
Rect OnScreen(const EntityView& hero, const View& view) {
    constexpr float kWidth = 1.2f;
    constexpr glm::vec3 kTop(0, 3.2f, 0);
    const glm::vec2 feet(view.ToScreen(hero.Position()));
    const glm::vec2 head(view.ToScreen(hero.Position() + kTop));
    const glm::vec2 side(view.ToScreen(hero.Position() + view.Right() * (kWidth / 2)));
    // If the side is 30 pixels from the feet, the rectangle grows by 30 to the left and right and
    // by 15 above and below.
    const glm::vec2 half(glm::abs(side.x - feet.x), glm::abs(side.x - feet.x) / 2);
    return {glm::min(feet, head) - half, glm::max(feet, head) + half};
}

}  // namespace

void ClearPlace::Inject(Container& scope) {
    scope.Find(hooks_, taken_);
}

void ClearPlace::OnLateUpdate() {
    // The current place comes first, so the element does not hop back as soon as an earlier one is
    // clear. It is placed again even then, which lets it follow a place that moves. The size check
    // covers a list that is empty or has shrunk.
    if (place_ < places.size() && IsClear(*places[place_])) return MoveTo(place_);
    for (size_t i = 0; i < places.size(); ++i) {
        if (IsClear(*places[i])) return MoveTo(i);
    }
}

void ClearPlace::MoveTo(size_t place) {
    if (place >= places.size()) return;
    place_ = place;
    Object().Get<UiRect>()->Place(places[place]->GetPlacement());
}

bool ClearPlace::IsClear(const UiRect& place) const {
    const Rect area = OnScreen(place);
    const auto isFree = [&](const Rect& taken) { return area.Intersection(taken).Empty(); };
    // Without hooks, hero or camera there is no hero to keep clear of, and the other checks still
    // count.
    const EntityView* hero = hooks_ ? hooks_->UserEntityView() : nullptr;
    const Camera* camera = GetEngine().stage.MainCamera();
    if (hero && camera && !isFree(OnScreen(*hero, camera->GetView()))) return false;
    const auto isControl = [&](const UiRect* taken) { return !isFree(OnScreen(*taken)); };
    if (taken_ && std::ranges::any_of(taken_->Elements(), isControl)) return false;
    // Hidden marks cover nothing, and an empty list leaves the place clear.
    return std::ranges::all_of(marks, [&](const UiRect* mark) {
        return !mark->Object().Active() || isFree(OnScreen(*mark));
    });
}

}  // namespace grindle
