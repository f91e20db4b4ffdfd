/*
 * Remembers who lately hurt, healed, buffed or debuffed an entity, and hands out assists when it
 * is killed or kills. Damage and effect signals feed one list, which holds one entry per stat and
 * producer with a time at which it expires. On a killing blow the victim's tracker first lets the
 * killer's tracker reward the killer's helpers, then rewards those who helped against the victim.
 * Entries hold ids, not entities, so a contributor that can no longer be found is skipped.
 */
#include "simulation/combat/entity_assist_tracker.h"

#include <algorithm>
#include <climits>

#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"

namespace grindle {

void EntityAssistTracker::SetParent(Entity&) {
    entity->Abilities->PostReceiveDamage.Add(Bind<&EntityAssistTracker::OnPostReceiveDamage>(this));
    entity->Effects->Added.Add(Bind<&EntityAssistTracker::OnEffectAdded>(this));
}

// The counts of recent kills and assists fall by themselves after some seconds.
void EntityAssistTracker::Tick() {
    // An entry expires without a signal, so the counts are sent again once every DEFAULT_FPS
    // ticks.
    if (++framesSinceRefresh_ < WorldSetup::DEFAULT_FPS) return;
    framesSinceRefresh_ = 0;
    UpdateRecent(PlayerStatKey::RecentKills);
    UpdateRecent(PlayerStatKey::RecentKillDmgAssists);
}

void EntityAssistTracker::Record(PlayerStatKey stat, const Entity& producer, FixedNumber value) {
    const FixedNumber now = World->Time();
    const FixedNumber expireTime =
        now + FixedNumber::FromTwoDecimal(Setup->Gameplay.assistCounterLifetimeSecs2dp);
    for (Contribution& known : contributions_) {
        if (known.stat != stat || known.producerUid != producer.Uid) continue;
        // A live entry adds up and an expired one starts over: 25 on top of 40 gives 65 in time,
        // but 25 after the expiry. Either way its lifetime begins anew.
        known.value = now <= known.expireTime ? known.value + value : value;
        known.expireTime = expireTime;
        return;
    }
    contributions_.push_back({stat, producer.Uid, value, expireTime});
}

void EntityAssistTracker::RemoveEntity(PlayerStatKey stat, const Entity& producer) {
    std::erase_if(contributions_, [&](const Contribution& known) {
        return known.stat == stat && known.producerUid == producer.Uid;
    });
}

// Counts entities, not events: killing the same victim twice in time raises one entry to 2, which
// still counts as one.
int EntityAssistTracker::FindRecentsCount(PlayerStatKey stat, FixedNumber minValue,
                                          int maxCount) const {
    const auto counts =
        std::count_if(contributions_.begin(), contributions_.end(), [&](const Contribution& known) {
            return known.stat == stat && World->Time() <= known.expireTime &&
                   known.value >= minValue;
        });
    return std::min(static_cast<int>(counts), maxCount);
}

void EntityAssistTracker::OnPostReceiveDamage(CastData& cast, CastDataTarget& target) {
    // The root parent gets the credit, so hits by what an entity spawned add up under that entity.
    Entity& contributor = cast.Producer->GetRootParent();
    if (target.ReceivedDamage < 0) Record(PlayerStatKey::HealAssist, contributor, FixedNumber::One);
    if (target.ReceivedDamage <= 0 || &contributor == entity) return;
    // Works because this signal comes before the health is lowered; afterwards the comparison
    // would be against what is left.
    if (target.QualifiesAsKillingBlowNow()) {
        OnKilledBy(contributor);
    } else {
        Record(PlayerStatKey::KillDamageAssist, contributor, target.ReceivedDamage);
    }
}

void EntityAssistTracker::OnKilledBy(Entity& killer) {
    // The killer's own entries go first, or it would also get an assist for its own kill.
    RemoveEntity(PlayerStatKey::KillDamageAssist, killer);
    RemoveEntity(PlayerStatKey::DebuffAssist, killer);
    if (killer.AssistTracking) killer.AssistTracking->ProcessKillingTarget(*entity);
    DispatchAssists(PlayerStatKey::KillDamageAssist,
                    FixedNumber::FromTwoDecimal(Setup->Gameplay.killAssistMinDamage2dp));
    DispatchAssists(PlayerStatKey::DebuffAssist, FixedNumber::One);
}

void EntityAssistTracker::OnEffectAdded(EffectGroup& group) {
    if (!group.EffectGiver) return;
    const Entity& giver = group.EffectGiver->GetRootParent();
    if (&giver == entity) return;
    // An effect counts as 1 whatever its strength. The team alone decides between buff and debuff.
    Record(giver.Team() == entity->Team() ? PlayerStatKey::BuffAssist : PlayerStatKey::DebuffAssist,
           giver, FixedNumber::One);
}

// Runs on the killer's tracker, so the entries rewarded here belong to those who healed or buffed
// the killer, not to the victim's helpers.
void EntityAssistTracker::ProcessKillingTarget(const Entity& victim) {
    Record(PlayerStatKey::RecentKills, victim, FixedNumber::One);
    UpdateRecent(PlayerStatKey::RecentKills);
    DispatchAssists(PlayerStatKey::HealAssist, FixedNumber::One);
    DispatchAssists(PlayerStatKey::BuffAssist, FixedNumber::One);
}

void EntityAssistTracker::DispatchAssists(PlayerStatKey stat, FixedNumber minValue) {
    for (size_t i = 0; i < contributions_.size(); ++i) {
        // A copy, and a loop by index, because the listeners and Record below may change a list of
        // entries while this runs; a reference into it could then dangle.
        const Contribution known = contributions_[i];
        if (known.stat != stat || World->Time() > known.expireTime || known.value < minValue) {
            continue;
        }
        const Entity* contributor = World->Entities->Get(known.producerUid);
        EntityAssistTracker* tracker = contributor ? contributor->AssistTracking : nullptr;
        if (!tracker) continue;
        LogVerbose("Give ", TypeOf(stat).NameOf(static_cast<int>(stat)), " stat to ", *contributor,
                   "  (from ", *entity, ")");
        tracker->StatAdded.TryDispatch(stat, FixedNumber::One);
        // Assists by damage also feed the contributor's recent count, with the victim as the
        // entry's producer. The other kinds end here.
        if (stat != PlayerStatKey::KillDamageAssist) continue;
        tracker->Record(PlayerStatKey::RecentKillDmgAssists, *entity, FixedNumber::One);
        tracker->UpdateRecent(PlayerStatKey::RecentKillDmgAssists);
        tracker->KillAssisted.TryDispatch(*entity);
    }
}

void EntityAssistTracker::UpdateRecent(PlayerStatKey stat) {
    // Sends the whole count as the new value, while StatAdded above sends a step of one. Repeating
    // it therefore does no harm.
    StatSet.TryDispatch(stat,
                        FixedNumber::FromInt(FindRecentsCount(stat, FixedNumber::One, INT_MAX)));
}

// Gives nothing for victims that do not count: those of team 0, without an owner's name or without
// threat.
std::optional<EntityPair> GetVictimAndKiller(Entity& victim) {
    if (victim.Team() == 0 || victim.Owner.Name().empty() ||
        victim.TemplateClass().threat2dp <= 0) {
        return {};
    }
    Entity* attacker = victim.Abilities->TryGetRecentAttacker(FixedNumber::Half);
    // With no attacker in the last half second, the victim's own root counts as the killer. A
    // victim without a parent is then paired with itself.
    Entity& killer = (attacker ? attacker : &victim)->GetRootParent();
    // What is destroyed by the hero who put it into the arena is no kill.
    for (const Entity* parent = victim.Parent(); parent; parent = parent->Parent()) {
        if (parent == &killer) return {};
    }
    return EntityPair{&victim, &killer};
}

}  // namespace grindle
