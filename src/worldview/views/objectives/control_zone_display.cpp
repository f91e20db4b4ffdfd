/*
 * Polls a zone each update and copies its state to whichever parts are set, while signals of the
 * zone are only noted and played in the next update. Init binds the display to a zone, and CleanUp
 * undoes this; between the two OnUpdate does nothing. Inject has to run before Init, which already
 * asks the hooks for colours and ends with a first update.
 */
#include "worldview/views/objectives/control_zone_display.h"

#include <utility>

#include "engine/container/container.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// With five marks and an amount of 2, the first two are on and the rest off. An amount above the
// number of marks turns on all of them.
void ShowPlayersInZone(const std::vector<SceneObject*>& marks, int amount) {
    for (size_t i = 0; i < marks.size(); ++i) {
        SetActiveIfExists(marks[i], static_cast<int>(i) < amount);
    }
}

}  // namespace

void ControlZoneDisplay::Inject(Container& scope) {
    scope.Get(world_, hooks_);
    // Read before any update, since OnUpdate overwrites the alpha with 1 while a team is shown as
    // owner.
    if (team0Enabled) neutralAlpha_ = team0Enabled->alpha;
    if (handleSounds) calls_.Inject(scope);
}

void ControlZoneDisplay::Init(const Entity& entity) {
    // Lets go of the former zone, so Init may be called again without leaving old connections
    // behind.
    CleanUp();
    if (!entity.ControlZone) throw Error("Using ControlZoneDisplay where there is no zone");
    EntityControlZone& zone = *entity.ControlZone;
    controlZone_ = &zone;
    entered_ = Connection(zone.PlayerEntered, Bind<&ControlZoneDisplay::OnPlayerEnteredZone>(this));
    if (handleSounds) {
        captured_ = Connection(zone.Captured, Bind<&ControlZoneDisplay::OnCaptured>(this));
        neutralized_ = Connection(zone.Neutralized, Bind<&ControlZoneDisplay::OnNeutralized>(this));
    }
    if (zoneRangeScale) {
        // The radius scales width and depth alone: a radius of 3 gives 3, 1, 3.
        const float range = zone.ZoneRadius().FloatValue();
        zoneRangeScale->transform.SetLocalScale({range, 1, range});
    }
    for (Label* label : nameTxts) label->SetText(zone.zoneName);
    if (visualSequencer) InitSequencer();
    // The bursts stay off until somebody enters.
    for (const TintParticle* burst : whenPlayerEnters) burst->Object().SetActive(false);
    OnUpdate();
}

void ControlZoneDisplay::CleanUp() {
    entered_.Disconnect();
    captured_.Disconnect();
    neutralized_.Disconnect();
    calls_.Forget();
    enteredTeams_.clear();
    // No count is -1, so the next update sets the marks even if the zone is empty.
    yourLastPlayersInZone_ = theirLastPlayersInZone_ = -1;
    controlZone_ = nullptr;
}

void ControlZoneDisplay::OnUpdate() {
    if (!controlZone_) return;
    const EntityControlZone& zone = *controlZone_;
    if (progressImage) {
        progressImage->SetFillAmount(zone.Progress().FloatValue());
        progressImage->SetColour(hooks_->GetTeamColor(zone.CurrentlyWinningTeam()));
    }
    // A contested zone that pauses is shown as nobody's: with team 2 as owner the colouring gets
    // team 0 and the group its faint alpha, until the contest ends.
    const int shownTeam = zone.PauseWhileContested && zone.Contested() ? 0 : zone.OwningTeam();
    if (teamColoring) teamColoring->Team = shownTeam;
    if (team0Enabled) team0Enabled->alpha = shownTeam != 0 ? 1 : neutralAlpha_;
    if (visualSequencer) UpdateSequencer();
    SetAllActive(!zone.Enabled(), zoneDisabledDisplay);
    SetAllActive(zone.Enabled(), zoneEnabledDisplay);
    SetAllActive(zone.Contested(), zoneContestedDisplay);
    UpdatePlayersInZone();
    // The list is emptied as it is taken, so each entry is shown once.
    for (const int team : std::exchange(enteredTeams_, {})) ShowEntered(team);
    calls_.Make();
}

// --- The prop

void ControlZoneDisplay::InitSequencer() {
    // The prop paints itself from colours and ownership in the last call here, so these are set
    // before it. The team and the enabled state are remembered for UpdateSequencer to compare
    // with.
    userTeam_ = hooks_->UserTeam();
    lastZoneEnabled_ = controlZone_->Enabled();
    visualSequencer->SetTeamColors({hooks_->GetTeamColor(1), hooks_->GetTeamColor(2)});
    visualSequencer->SetTextString(controlZone_->zoneName);
    visualSequencer->SetTeamOwnership(controlZone_->CurrentlyWinningTeam(),
                                      controlZone_->Progress().FloatValue());
    visualSequencer->SetEnabledStateImmediate(lastZoneEnabled_, controlZone_->OwningTeam());
}

void ControlZoneDisplay::UpdateSequencer() {
    if (userTeam_ != hooks_->UserTeam()) return InitSequencer();  // the colours of teams differ now
    visualSequencer->SetTeamOwnership(controlZone_->CurrentlyWinningTeam(),
                                      controlZone_->Progress().FloatValue());
    const bool enabled = controlZone_->Enabled();
    // The animation starts only when the state flips; calling it every update would restart it
    // each time.
    if (std::exchange(lastZoneEnabled_, enabled) != enabled) {
        visualSequencer->SetEnabledState(enabled);
    }
}

// --- Who is in it

void ControlZoneDisplay::UpdatePlayersInZone() {
    // The sides are relative to the user's team, and the marks are touched only when a count
    // differs from the last one shown.
    const int team = hooks_->UserTeam();
    const int yours = controlZone_->GetTeamEntitiesCount(team);
    const int theirs = controlZone_->GetTeamEntitiesCount(WorldPlayers::GetInvertedTeam(team));
    if (std::exchange(yourLastPlayersInZone_, yours) != yours) {
        ShowPlayersInZone(yourPlayersInZoneDisplay, yours);
    }
    if (std::exchange(theirLastPlayersInZone_, theirs) != theirs) {
        ShowPlayersInZone(theirPlayersInZoneDisplay, theirs);
    }
}

void ControlZoneDisplay::OnPlayerEnteredZone(int team) {
    // Entries replayed while the world catches up are dropped; otherwise they would all burst at
    // once when it is live.
    if (world_->IO->CaughtUpToLive()) enteredTeams_.push_back(team);
}

void ControlZoneDisplay::ShowEntered(int team) const {
    for (TintParticle* burst : whenPlayerEnters) {
        // Switching off and on again restarts a burst that is still playing. If both teams entered
        // since the last update, the later entry decides the colour.
        burst->Object().SetActive(false);
        burst->SetColour(hooks_->GetTeamColor(team), true);
        burst->Object().SetActive(true);
    }
}

void ControlZoneDisplay::OnCaptured(EntityControlZone& zone, int team) {
    // The note takes the name along, so the call doesn't need the zone later.
    if (world_->IO->CaughtUpToLive()) calls_.Add({zone.zoneName, team, true});
}

void ControlZoneDisplay::OnNeutralized(EntityControlZone& zone, int team, int) {
    if (world_->IO->CaughtUpToLive()) calls_.Add({zone.zoneName, team, false});
}

}  // namespace grindle
