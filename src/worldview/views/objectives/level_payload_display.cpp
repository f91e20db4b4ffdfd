/*
 * Picks a colour from the state of the cart's zone each update and hands it on only when it
 * changes. PostInjectUpdate looks up the zone and forgets the last colour; without a zone nothing
 * is painted.
 */
#include "worldview/views/objectives/level_payload_display.h"

#include "engine/container/container.h"
#include "simulation/core/world.h"
#include "simulation/level/level_payload_manager.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void LevelPayloadDisplay::Inject(Container& scope) {
    scope.Get(world_, hooks_);
}

void LevelPayloadDisplay::PostInjectUpdate() {
    const auto* manager = world_->FindComponent<LevelPayloadManager>();
    zone_ = manager ? &manager->KartControlZone() : nullptr;
    shown_.reset();
}

Colour LevelPayloadDisplay::ColourNow() const {
    // A contest goes before any team's presence, and presence before ownership.
    if (zone_->Contested()) return contestedColor;
    const int there = zone_->LargestTeamThisFrame();
    if (there > 0) return hooks_->GetTeamColor(there);
    return zone_->OwningTeam() > 0 ? noMoreWinningEntitiesColor : neutralizedColor;
}

void LevelPayloadDisplay::OnUpdate() {
    if (!zone_ || !teamColor) return;
    const Colour colour = ColourNow();
    const std::optional<Colour> before = std::exchange(shown_, colour);
    // The first colour is set at once, since there is none to blend from.
    if (!before) {
        teamColor->Show(colour);
    } else if (before != colour) {
        teamColor->LerpToColorViaAlpha(colour, duration);
    }
}

}  // namespace grindle
