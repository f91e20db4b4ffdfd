/*
 * Turns what happens to a player's current entity into the player's Stats. SetPlayerEntity moves
 * the subscriptions from the old entity to the new one and opens a stay, which remembers the time
 * and the zone counter at its start. RecordPlayedTime closes the stay and adds the differences,
 * less the time under the AI. Death and the end of a round both lead there.
 */
#include "simulation/players/entity_stats_tracker.h"

#include <algorithm>

#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"

namespace grindle {

void EntityStatsTracker::SetPlayerEntity(Entity* newEntity) {
    // Must run while entity_ is still the old one, because the time in control zones is read from
    // it.
    RecordPlayedTime();
    if (entity_) Listen(*entity_, false);
    entity_ = newEntity;
    if (!entity_) return;
    stay_ = Stay{world_.Time(), entity_->SecondsInsideControlZone};
    Listen(*entity_, true);
    // The entity may already be under the AI when it arrives, before any signal could be heard, so
    // its AI time is started by hand.
    if (entity_->Owner.IsTakenOverByAi()) OnTakenOverByAi(false, true);
}

void EntityStatsTracker::Listen(Entity& entity, bool on) {
    const auto listen = [on](auto& signal, const auto& callback) {
        if (on) {
            signal.AddUnique(callback);
        } else {
            signal.Remove(callback);
        }
    };
    EntityAbilities& abilities = *entity.Abilities;
    const auto onProduced = Bind<&EntityStatsTracker::OnProducedDamage>(this);
    listen(entity.HealthChanged, Bind<&EntityStatsTracker::OnHealthChanged>(this));
    listen(abilities.ChildPostProducedDamage, onProduced);
    listen(abilities.PostProducedDamage, onProduced);
    listen(abilities.PostReceiveDamage, Bind<&EntityStatsTracker::OnReceivedDamage>(this));
    listen(entity.Owner.TakenOverByAi, Bind<&EntityStatsTracker::OnTakenOverByAi>(this));
    if (EntityAssistTracker* assists = entity.AssistTracking) {
        listen(assists->StatAdded, Bind<&EntityStatsTracker::OnStatAdded>(this));
        listen(assists->StatSet, Bind<&EntityStatsTracker::OnStatSet>(this));
    }
}

void EntityStatsTracker::RecordPlayedTime() {
    // Ends an AI span that is still running, so that its time is in takenOverDuration_ before the
    // subtraction below. A stay of 60 seconds with the AI in charge for the last 15 adds 60 - 15 =
    // 45. Without a running span this does nothing.
    OnTakenOverByAi(true, false);
    if (stay_) {
        const FixedNumber played = world_.Time() - stay_->startedTime;
        if (played > 0) Stats.Add(PlayerStatKey::SecondsPlayed, played - takenOverDuration_);
        // The entity's counter may not have started at zero, so only its growth counts: from 12 to
        // 20 adds 8.
        const FixedNumber inside =
            entity_->SecondsInsideControlZone - stay_->secondsInsideControlZone;
        if (inside > 0) Stats.Add(PlayerStatKey::SecondsInsideControl, inside);
    }
    // With the stay closed, a second call adds nothing, which lets EndRound record the time and
    // then call SetPlayerEntity.
    stay_.reset();
    takenOverDuration_ = FixedNumber::Zero;
}

void EntityStatsTracker::OnTakenOverByAi(bool before, bool now) {
    if (!entity_) return;
    if (!before && now) takenOverSince_ = world_.Time();
    if (before && !now && takenOverSince_) {
        takenOverDuration_ += world_.Time() - *takenOverSince_;
        takenOverSince_.reset();
    }
}

void EntityStatsTracker::EndRound(int team) {
    RecordPlayedTime();
    const int winner = world_.Scores->GetWinningTeam();
    // No winning team, a number below 1, counts as a draw. Time left on the clock is credited only
    // for a win.
    if (winner < 1) {
        Stats.AddOne(PlayerStatKey::RoundsDrew);
    } else if (winner == team) {
        Stats.AddOne(PlayerStatKey::RoundsWon);
        const FixedNumber left = world_.Rules->EndTime() - world_.Time();
        if (left > 0) Stats.Add(PlayerStatKey::SecondsLeft, left);
    } else {
        Stats.AddOne(PlayerStatKey::RoundsLost);
    }
    if (team > 0) {
        Stats.Add(PlayerStatKey::TeamScore,
                  FixedNumber::FromInt(world_.Scores->GetTeamScore(team)));
    }
    if (entity_ && entity_->IsAlive()) SetPlayerEntity(nullptr);
}

void EntityStatsTracker::OnHealthChanged(Entity& entity, FixedNumber) {
    if (entity.IsAlive()) return;
    Stats.AddOne(PlayerStatKey::Deaths);
    // Also ends the subscriptions, so later health changes of the dead entity do not count as
    // further deaths.
    SetPlayerEntity(nullptr);
    ResetKillsThisSpawn(true);
}

void EntityStatsTracker::OnProducedDamage(CastData&, CastDataTarget& target) {
    const FixedNumber damage = target.ReceivedDamage;
    // Healing arrives as negative damage: -30 adds 30 to Heals, whatever the target's team. Damage
    // counts only against another team, and only while there is an entity to compare with.
    if (damage < 0) Stats.Add(PlayerStatKey::Heals, -damage);
    if (damage <= 0 || !entity_ || target.Target->Team() == entity_->Team()) return;
    Stats.Add(PlayerStatKey::Damage, damage);
    if (target.QualifiesAsKillingBlowNow()) {
        Stats.AddOne(PlayerStatKey::KillingBlows);
        ++killsThisSpawn_;
    }
}

void EntityStatsTracker::OnReceivedDamage(CastData&, CastDataTarget& target) {
    if (target.ReceivedDamage > 0) Stats.Add(PlayerStatKey::DamageTaken, target.ReceivedDamage);
}

void EntityStatsTracker::OnStatSet(PlayerStatKey key, FixedNumber value) {
    Stats.Set(key, value);
    // RecentKills may drop again, while the best keeps its peak: 3 followed by 1 leaves 3.
    if (key == PlayerStatKey::RecentKills) Stats.SetIfMore(PlayerStatKey::BestRecentKills, value);
}

void EntityStatsTracker::ResetKillsThisSpawn(bool fromDeath) {
    // Dispatched before the reset, so listeners get the final count; a count of zero is not
    // reported.
    if (killsThisSpawn_ > 0) KillsThisSpawnChanged.TryDispatch(killsThisSpawn_, fromDeath);
    killsThisSpawn_ = 0;
}

int EntityStatsTracker::RemoveKillsThisSpawn(int amount, bool fromDeath) {
    // Takes no more than there are: with 2 kills, an amount of 5 returns 2 and leaves 0. A
    // negative amount leaves the count as it is.
    const int removed = std::min(killsThisSpawn_, amount);
    if (removed > 0) KillsThisSpawnChanged.TryDispatch(amount, fromDeath);
    killsThisSpawn_ -= std::max(removed, 0);
    return removed;
}

}  // namespace grindle
