/*
 * Runs a zone that teams capture by having more heroes in it than any other team. Each Tick counts
 * the heroes per team, finds the leader and its margin, sends the signals and then moves one
 * shared timer. The timer rises for currentlyWinningTeam_ up to captureTime_, where that team
 * becomes owningTeam_, and has to drain to zero before another team can start. Teams are numbered
 * from 1, 0 means none, and teamCounts_ is indexed by team minus 1.
 */
#include "simulation/entities/entity_control_zone.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "foundation/utils/bit_mask.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/world_layout.h"

namespace grindle {

void EntityControlZone::SetParent(Entity&) {
    teamCounts_.resize(static_cast<size_t>(World->Rules->NumberOfTeams()));
    zoneRadius_ =
        FixedNumber::FromTwoDecimal(As<ControlZoneEntityTemplate>(&Template())->zoneRange2dp);
}

// The rates let a full timer drain in the given time: capture 10 and decapture 5 give rate 2, so
// 10 is gone after 5 seconds. A time of zero or less gives rate zero, and the timer does not drain
// at all.
void EntityControlZone::SetTimings(FixedNumber captureTime, FixedNumber decaptureTime,
                                   FixedNumber inactiveDecayTime) {
    captureTime_ = captureTime;
    const auto rateOf = [&](FixedNumber time) {
        if (time <= 0) return FixedNumber::Zero;
        return captureTime > 0 ? captureTime / time : FixedNumber::One;
    };
    decaptureRate_ = rateOf(decaptureTime);
    inactiveRate_ = rateOf(inactiveDecayTime);
}

void EntityControlZone::SetEnabled(bool enabled) {
    enabled_ = enabled;
    if (enabled) return;
    // Progress and ownership are dropped without sending any signal.
    owningTeam_ = currentlyWinningTeam_ = winningCount_ = 0;
    timer_ = FixedNumber::Zero;
    contested_ = false;
}

int EntityControlZone::GetTeamEntitiesCount(int team) const {
    return team < 1 || team > static_cast<int>(teamCounts_.size())
               ? 0
               : teamCounts_[static_cast<size_t>(team - 1)];
}

FVector EntityControlZone::Position() const {
    return entity->Position();
}

bool EntityControlZone::IsHighPriorityFor(const Entity& other) const {
    if (!enabled_) return false;
    // The override counts only while the zone is enabled.
    if (HighPriorityForAIOverride) return *HighPriorityForAIOverride;
    // Low priority is left for just one case: the other's team both leads and owns the zone, and
    // nobody contests it.
    return contested_ || currentlyWinningTeam_ != other.Team() || owningTeam_ != other.Team();
}

// The hero's body only has to touch the zone.
bool EntityControlZone::WithinZoneRadius(const Entity& other) const {
    return other.Position().InRange(entity->Position(),
                                    zoneRadius_ + other.Positioning->PhysicalRadius());
}

// Takes a team's running count after each added hero. Say team 1 leads with 2 and second is 0.
// Team 2's first hero makes second 1, its next one ties, so second is 2 and team -1, and a third
// makes team 2 the leader with 3 against 2.
void EntityControlZone::Lead::Count(int entityTeam, int entities) {
    if (entities > count) {
        if (team != entityTeam) second = count;
        count = entities;
        team = entityTeam;
    } else if (entities == count) {
        if (team != entityTeam) second = entities;
        team = -1;
    } else if (second < entities && team != entityTeam) {
        second = entities;
    }
}

// Expects teamCounts_ to be zeroed, as Tick does just before.
EntityControlZone::Lead EntityControlZone::CountHeroes() {
    Lead lead;
    World->Entities->ForEachTargetable([&](Entity& hero) {
        const int team = hero.Team();
        if (team < 1 || !hero.ControlInput || !WithinZoneRadius(hero)) return true;
        // A team number beyond the rules' teams is not counted, but its heroes still collect time
        // and are pushed out.
        if (team <= static_cast<int>(teamCounts_.size())) {
            lead.Count(team, ++teamCounts_[static_cast<size_t>(team - 1)]);
        }
        hero.SecondsInsideControlZone += World->TickDeltaTime();
        PushOut(hero);
        return true;
    });
    return lead;
}

// Keeps heroes out of the zone's solid body, if it has one. With radii 2 and 0.5 they touch at
// 2.5, so a hero at distance 2 is moved 0.5 outwards.
void EntityControlZone::PushOut(Entity& hero) const {
    const FixedNumber body = entity->Positioning->PhysicalRadius();
    const FixedNumber apart = body + hero.Positioning->PhysicalRadius();
    const FVector way = hero.Position() - entity->Position();
    if (body <= 0 || way.SqrMagnitude() >= apart * apart) return;
    const FixedNumber distance = FixedMath::Sqrt(way.SqrMagnitude());
    const FVector offset = way / distance * (apart - distance);
    EntityPosition& positioning = *hero.Positioning;
    positioning.SetPosition(positioning.Position() + offset);
    // Prediction and targets shift by the same offset, so that the hero's movement stays the same
    // relative to its new position.
    positioning.ViewPredictedPosition += offset;
    positioning.TargetPosition += offset;
    if (positioning.ViewPredictedTargetPosition) *positioning.ViewPredictedTargetPosition += offset;
}

void EntityControlZone::OnRemoved() {
    // The layout's list must not go on referring to a zone that has left.
    std::erase(World->Layout->ObjectiveInterests, this);
}

void EntityControlZone::Tick() {
    // Done even while disabled, so stale counts vanish. After enabling, heroes already inside are
    // reported as entering.
    previousCounts_ = teamCounts_;
    teamCounts_.assign(teamCounts_.size(), 0);
    if (!enabled_) return;
    const int countBefore = winningCount_;
    const Lead lead = CountHeroes();
    for (size_t i = 0; i < teamCounts_.size(); ++i) {
        // Compares totals: a hero leaving as a teammate enters goes unnoticed, and two entering
        // together give one signal.
        if (teamCounts_[i] > previousCounts_[i]) PlayerEntered.TryDispatch(static_cast<int>(i) + 1);
    }
    // A tie has team -1, which counts as no leader from here on.
    const int leader = std::max(lead.team, 0);
    largestTeam_ = lead.team;
    // The margin, not the head count: 3 against 1 gives 2.
    winningCount_ = leader > 0 ? lead.count - lead.second : 0;
    const bool contested = lead.count > 0 && lead.second > 0;
    if (std::exchange(contested_, contested) != contested) ContestedChanged.TryDispatch(contested);
    // Also fires when the lead is lost to a tie, and passes the margin of the tick before.
    if (countBefore > 0 && winningCount_ == 0) NoMoreEntitiesOnWinning.TryDispatch(countBefore);
    if (contested_ && PauseWhileContested) return;
    CountTime(leader);
    const auto mayHold = [&](int team) {
        // A mask of zero or less allows every team.
        return CapturableTeamsMask <= 0 || BitMaskUtils::Contains(CapturableTeamsMask, team);
    };
    // Runs after the time is counted. A team outside the mask loses the lead again each tick, so
    // it never gets to add time.
    if (!mayHold(currentlyWinningTeam_)) currentlyWinningTeam_ = 0;
    if (!mayHold(owningTeam_)) owningTeam_ = 0;
}

// From an idle zone, a new leader's first tick only makes it the winning team; its time adds up
// from the next tick. When another team takes the lead, the owner stays owner until the timer is
// drained.
void EntityControlZone::CountTime(int leader) {
    const FixedNumber deltaTime = World->TickDeltaTime();
    if (leader == 0) {
        // With no leader, progress decays, and an owner lost this way sends no Neutralized.
        timer_ -= deltaTime * inactiveRate_;
        CheckDeactivate(0);
    } else if (leader == currentlyWinningTeam_) {
        timer_ += deltaTime;
        if (timer_ < captureTime_) return;
        timer_ = captureTime_;
        // The exchange makes Captured go out once, not on every tick at the full timer.
        if (std::exchange(owningTeam_, leader) != leader) Captured.TryDispatch(*this, leader);
    } else {
        timer_ -= deltaTime * decaptureRate_;
        // Saved first because CheckDeactivate clears owningTeam_.
        const int owner = owningTeam_;
        if (CheckDeactivate(leader) && owner > 0) Neutralized.TryDispatch(*this, leader, owner);
    }
}

// Once the timer is used up, clears the owner and makes leader the winning team, 0 for none. True
// only if some team was winning before, so an idle zone gives false.
bool EntityControlZone::CheckDeactivate(int leader) {
    if (timer_ > 0) return false;
    timer_ = FixedNumber::Zero;
    owningTeam_ = 0;
    return std::exchange(currentlyWinningTeam_, leader) > 0;
}

}  // namespace grindle
