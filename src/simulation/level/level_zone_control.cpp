/*
 * Sets up one neutral control-zone entity at each circle that the layout names, then turns
 * captures, neutralizations and holding time into team scores. The zones' events add to a
 * fixed-point total per team at once, while Tick adds the holding time and hands the rounded
 * totals to World->Scores. The amounts are copied from the current rule step at the start and
 * again at each NextStep.
 */
#include "simulation/level/level_zone_control.h"

#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelZoneControl::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    world.Rules->NextStep.Add(Bind<&LevelZoneControl::UpdateScoringValues>(this));
    world.Entities->Died.Add(Bind<&LevelZoneControl::OnEntityDied>(this));
    // One slot more than there are teams lets a team number serve directly as index: two teams
    // give three slots, and Tick does not publish slot 0.
    scores_.resize(static_cast<size_t>(world.Rules->NumberOfTeams()) + 1);
    AddZones();
    UpdateScoringValues();
}

void LevelZoneControl::AddZones() {
    // The cast is unchecked, so this component belongs only in a level whose rule is a
    // LevelRuleControlZone.
    const auto& rule = static_cast<const LevelRuleControlZone&>(World->Rules->Rule());
    for (const CircleShape* place : World->Layout->ControlZones) {
        Entity& entity =
            World->entityFactory->Create(rule.controlZone(), World->Players->Neutral());
        entity.SetPosition(place->Position);
        World->Entities->Add(entity);
        // Such an entity stays in the world but is kept out of zones_, so the loops over zones_
        // can use ControlZone without a test.
        if (!entity.ControlZone) {
            Error("Entity does not have EntityControlZone.");
            continue;
        }
        World->Layout->ObjectiveInterests.push_back(entity.ControlZone);
        zones_.push_back(entity);
        entity.ControlZone->Captured.Add(Bind<&LevelZoneControl::OnZoneCapture>(this));
        entity.ControlZone->Neutralized.Add(Bind<&LevelZoneControl::OnZoneNeutralize>(this));
    }
}

void LevelZoneControl::UpdateScoringValues() {
    const LevelRuleStepTemplate& step = World->Rules->CurrentStep();
    neutralizeScore_ = step.zoneNeutralizeScore;
    captureScore_ = step.zoneCaptureScore;
    scoreForKill_ = step.zoneScoreAddedForKill;
    scorePerSecond_ = FixedNumber::FromTwoDecimal(step.zoneScorePerSecond2dp);
}

// With the handler gone, later rule steps no longer overwrite the amounts. Only the score per
// second can be replaced here; the others stay as last read.
void LevelZoneControl::DisableForTutorial(std::optional<FixedNumber> scorePerSecond) {
    World->Rules->NextStep.Remove(Bind<&LevelZoneControl::UpdateScoringValues>(this));
    if (scorePerSecond) scorePerSecond_ = *scorePerSecond;
}

void LevelZoneControl::OnZoneCapture(EntityControlZone&, int team) {
    ScoreOf(team) += captureScore_;
}
void LevelZoneControl::OnZoneNeutralize(EntityControlZone&, int team, int) {
    ScoreOf(team) += neutralizeScore_;
}

void LevelZoneControl::OnEntityDied(Entity& victim) {
    const int team = victim.Team();
    if (World->HasEnded() || team < 1 || team >= static_cast<int>(scores_.size()) ||
        !GetVictimAndKiller(victim)) {
        return;
    }
    for (const Ref<Entity>& zone : zones_) {
        if (zone->ControlZone->OwningTeam() == team) ScoreOf(team) += scoreForKill_;
    }
}

void LevelZoneControl::Tick() {
    // Inactive zones go first, so that they earn nothing in this frame.
    std::erase_if(zones_, [](const Ref<Entity>& zone) { return !zone->IsActive(); });
    for (const Ref<Entity>& zone : zones_) {
        const int owner = zone->ControlZone->OwningTeam();
        if (owner > 0) ScoreOf(owner) += World->TickDeltaTime() * scorePerSecond_;
    }
    // The first team to win ends the match, so the teams take turns at being asked first.
    const int teams = static_cast<int>(scores_.size()) - 1;
    for (int i = 1; i <= teams; ++i) {
        // With three teams an even frame goes 1, 2, 3 and an odd one 3, 2, 1, as 3 + 1 - i mirrors
        // the order.
        const int team = World->Frame() % 2 == 0 ? i : teams + 1 - i;
        // The stored total stays unrounded, so the small amounts of single frames add up.
        World->Scores->SetTeamScore(team, FixedMath::RoundToInt(ScoreOf(team)));
    }
}

}  // namespace grindle
