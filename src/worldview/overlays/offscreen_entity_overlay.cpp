/*
 * Shows a bubble at the edge of the screen while the followed view is out of sight, with its
 * health, team colour and an arrow towards it. Populate ties a pooled bubble to a view, and each
 * late update then refreshes health and colour before the place. The place is first held within
 * the limits, then moved off taken room, and last pushed inwards by other bubbles. When the view
 * goes, Ended tells the owner, and CleanUp cuts all ties.
 */
#include "worldview/overlays/offscreen_entity_overlay.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/game_root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/entities/entity_control_zone.h"
#include "worldview/overlays/screen_edge.h"
#include "worldview/overlays/taken_room.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void OffscreenEntityOverlay::Inject(Container& scope) {
    scope.Get(rootUi_, worldHooks_, taken_);
}

void OffscreenEntityOverlay::Populate(EntityView& view, const Overlays& allOverlays) {
    view_ = &view;
    removed_ = Connection(view.Removed, Bind<&OffscreenEntityOverlay::OnEntityRemoved>(this));
    allOverlays_ = &allOverlays;
    if (entityPortrait) entityPortrait->Populate(view.GetEntity()->Template, false);
    UpdateColor();
    isOnScreen_ = false;
    decollision_ = 0;
}

void OffscreenEntityOverlay::End() {
    Ended.Dispatch(*this);
    CleanUp();
}

void OffscreenEntityOverlay::CleanUp() {
    // The owner adds its handler each time it takes a bubble from the pool, so handlers left over
    // here would be called again in the next use.
    Ended.RemoveAll();
    removed_.Disconnect();
    view_ = nullptr;
}

// --- Each picture

void OffscreenEntityOverlay::OnLateUpdate() {
    if (!view_) return End();
    UpdateHealth();
    UpdateColor();
    UpdatePosition();
}

void OffscreenEntityOverlay::UpdateHealth() {
    const Entity& entity = *view_->GetEntity();
    if (!healthFillImg || !entity.HasBaseHealth()) return;
    healthFillImg->SetFillAmount((entity.HealthWithShield() / entity.MaxHealth()).FloatValue());
}

void OffscreenEntityOverlay::UpdateColor() {
    if (!teamColorImg) return;
    const Entity& entity = *view_->GetEntity();
    // A zone shows the colour of the team that owns it, which may differ from the team of its
    // entity.
    const int team = entity.ControlZone ? entity.ControlZone->OwningTeam() : entity.Team();
    teamColorImg->SetColour(worldHooks_->GetTeamColor(team));
}

// A closed zone is nowhere to go to.
bool OffscreenEntityOverlay::IsClosed() const {
    const EntityControlZone* zone = view_->GetEntity()->ControlZone;
    return zone && !zone->Enabled();
}

void OffscreenEntityOverlay::UpdatePosition() {
    constexpr glm::vec3 kDefaultWorldOffset(0, 1.5f, 0);
    const glm::vec2 seen = rootUi_->WorldToScreenAnchor(view_->Position() + kDefaultWorldOffset,
                                                        GetEngine().stage.MainCamera());
    const Rect canvas = rootUi_->CanvasRect().Area();
    // With a canvas from -400 to 400, a bubble from -30 to 30 and no bounds, outer runs from -430
    // to 430, while the limits in MoveToEdge run from -370 to 370.
    const Rect own = Object().Get<UiRect>()->Area();
    // A bubble comes only when there would be nothing left to see, so that none flickers.
    const Rect outer{canvas.min - own.max + minBound, canvas.max - own.min - maxBound};
    const bool wasOnScreen =
        std::exchange(isOnScreen_, IsClosed() || HoldInside(seen, outer).isInside);
    SetActiveIfExists(offScreenHolder, !isOnScreen_);
    if (isOnScreen_) return;
    if (auto* group = Object().Get<CanvasGroup>()) {
        constexpr float kFadeSpeed = 5;
        // The fade starts afresh only on the change from seen to unseen; at 5 per second it takes
        // 0.2 seconds.
        if (wasOnScreen) group->alpha = 0;
        group->alpha = std::min(1.0f, group->alpha + GetEngine().time.delta * kFadeSpeed);
    }
    MoveToEdge(seen, rootUi_->SafeArea());
}

void OffscreenEntityOverlay::MoveToEdge(glm::vec2 seen, const Rect& canvas) {
    auto& rect = *Object().Get<UiRect>();
    const Rect own = rect.Area();
    const Rect limits{canvas.min - own.min + minBound, canvas.max - own.max - maxBound};
    const EdgePlace place = HoldInside(seen, limits);
    PlaceArrow(arrow, place);
    anchoredPosition_ = taken_->KeepClear(rect, place.position, limits);
    // The share is capped at 1, so a long frame lands on the target and not beyond it.
    decollision_ = std::lerp(decollision_, Crowding(), std::min(1.0f, GetEngine().time.delta * 10));
    const float distance = glm::length(anchoredPosition_);
    const glm::vec2 outwards = distance > 0 ? anchoredPosition_ / distance : glm::vec2(0);
    // The push is left out of anchoredPosition_, so bubbles compare their unpushed places and do
    // not chase each other.
    rect.SetAnchoredPosition(anchoredPosition_ - outwards * collisionRadius * decollision_);
}

float OffscreenEntityOverlay::Crowding() const {
    // With a radius of 30 the room is 3600: a bubble 30 away adds 1 - 900 / 3600 = 0.75, and one
    // 60 away adds nothing.
    const float room = 4 * collisionRadius * collisionRadius;
    float sum = 0;
    for (auto other = allOverlays_->rbegin(); other != allOverlays_->rend(); ++other) {
        // The walk from the end stops at this bubble, so of two that are close only the one nearer
        // the front gives way.
        if (*other == this) break;
        if ((*other)->isOnScreen_) continue;
        const glm::vec2 between = (*other)->anchoredPosition_ - anchoredPosition_;
        sum += std::max(0.0f, 1 - glm::dot(between, between) / room);
    }
    return sum;
}

}  // namespace grindle
