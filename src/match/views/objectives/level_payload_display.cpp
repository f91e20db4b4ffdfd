/*
 * Turns the state of the payload's control zone into fades of the road's colour. The zone's
 * signals overwrite one note, and OnUpdate takes that note and starts a single fade from it.
 * PostInjectUpdate needs the world that Inject sets, and CleanUp undoes its connections.
 */
#include "match/views/objectives/level_payload_display.h"

#include <utility>

#include "engine/container/container.h"
#include "simulation/core/world.h"
#include "simulation/level/level_payload_manager.h"

namespace grindle {

void LevelPayloadDisplay::Inject(Container& scope) {
    scope.Get(world_);
}

void LevelPayloadDisplay::PostInjectUpdate() {
    const auto* manager = world_->FindComponent<LevelPayloadManager>();
    if (!manager) return;
    EntityControlZone& zone = manager->KartControlZone();
    zone_ = &zone;
    using L = LevelPayloadDisplay;
    captured_ = Connection(zone.Captured, Bind<&L::OnCapture>(this));
    neutralized_ = Connection(zone.Neutralized, Bind<&L::OnNeutralize>(this));
    contested_ = Connection(zone.ContestedChanged, Bind<&L::OnContestedChanged>(this));
    left_ = Connection(zone.NoMoreEntitiesOnWinning, Bind<&L::OnNoMoreWinningEntities>(this));
    // The signals tell of changes only, so the present state is read once here. A contest outranks
    // a winning team, and team 0 means nobody: uncontested with team 2 winning gives Taken for 2.
    const int team = zone.CurrentlyWinningTeam();
    next_ = zone.Contested() ? Next{Change::Contested}
            : team != 0      ? Next{Change::Taken, team}
                             : Next{Change::Neutral};
}

void LevelPayloadDisplay::CleanUp() {
    // The signals go first, since OnContestedChanged follows zone_.
    for (Connection* each : {&captured_, &neutralized_, &contested_, &left_}) each->Disconnect();
    zone_ = nullptr;
    next_ = {};
}

void LevelPayloadDisplay::OnContestedChanged(bool contested) {
    next_ = contested ? Next{Change::Contested} : Next{Change::Taken, zone_->CurrentlyWinningTeam()};
}

void LevelPayloadDisplay::OnUpdate() {
    // Taking the note leaves None behind, so a fade is not started again in the next frame.
    const auto [change, team] = std::exchange(next_, {});
    if (change == Change::None || !teamColor) return;
    if (change == Change::Taken) return teamColor->LerpToColorViaAlpha(team, duration);
    teamColor->LerpToColorViaAlpha(change == Change::Contested ? contestedColor
                                   : change == Change::Neutral ? neutralizedColor
                                                               : noMoreWinningEntitiesColor,
                                   duration);
}

}  // namespace grindle
