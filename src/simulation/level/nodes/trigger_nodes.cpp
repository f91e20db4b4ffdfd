/*
 * Listens to signals of the world and fires the node's configured action when an event passes its
 * filter. Nodes subscribe in OnEnable() and unsubscribe in OnDisable(), so a disabled node hears
 * nothing. The control zone node differs in that it first creates the entity it listens to, and
 * removes it again when disabled. It also passes on who captured the zone, where the others give
 * no context.
 */
#include "simulation/level/nodes/trigger_nodes.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_players.h"

namespace grindle {

// --- Coming and going

void LvlOnEntityCreateNode::OnEnable() {
    // AddUnique keeps a second OnEnable() from subscribing twice, which would fire the action
    // twice for one entity. Remove() must be given the same binding.
    World->Entities->Added.AddUnique(Bind<&LvlOnEntityCreateNode::OnEntityAdded>(this));
}
void LvlOnEntityCreateNode::OnDisable() {
    World->Entities->Added.Remove(Bind<&LvlOnEntityCreateNode::OnEntityAdded>(this));
}
void LvlOnEntityCreateNode::OnEntityAdded(Entity& entity) {
    if (entity.MatchesFilter(NodeTemplate.who.Get())) {
        TriggerAction(NodeTemplate.action.Get(), nullptr);
    }
}

void LvlOnEntityDeathNode::OnEnable() {
    World->Entities->Removed.AddUnique(Bind<&LvlOnEntityDeathNode::OnEntityRemoved>(this));
}
void LvlOnEntityDeathNode::OnDisable() {
    World->Entities->Removed.Remove(Bind<&LvlOnEntityDeathNode::OnEntityRemoved>(this));
}
// Nothing here asks why the entity went, so one that is taken out alive fires the action like one
// that died.
void LvlOnEntityDeathNode::OnEntityRemoved(Entity& entity) {
    if (entity.MatchesFilter(NodeTemplate.who.Get())) {
        TriggerAction(NodeTemplate.action.Get(), nullptr);
    }
}

// --- Abilities

void LvlOnEntityAbilityNode::OnEnable() {
    World->AbilityOutputs->ProducedAbility.AddUnique(
        Bind<&LvlOnEntityAbilityNode::OnProducedAbility>(this));
    // At 0 the node does not listen for ultimates at all. OnProducedUltimate() relies on this,
    // since its test would let 0 pass as any tier.
    if (NodeTemplate.onProduceUltimateTier != 0) {
        World->Entities->ProducedUltimate.AddUnique(
            Bind<&LvlOnEntityAbilityNode::OnProducedUltimate>(this));
    }
}

void LvlOnEntityAbilityNode::OnDisable() {
    World->AbilityOutputs->ProducedAbility.Remove(
        Bind<&LvlOnEntityAbilityNode::OnProducedAbility>(this));
    World->Entities->ProducedUltimate.Remove(
        Bind<&LvlOnEntityAbilityNode::OnProducedUltimate>(this));
}

// Accepts null, so callers can hand over a producer or target without checking it.
void LvlOnEntityAbilityNode::FireFor(Entity* entity) {
    if (entity && entity->MatchesFilter(NodeTemplate.who.Get())) {
        TriggerAction(NodeTemplate.action.Get(), nullptr);
    }
}

bool LvlOnEntityAbilityNode::MatchesTargetsCount(const CastData& cast) const {
    const int count = static_cast<int>(cast.Targets.size());
    const int most = NodeTemplate.maxTargets;
    // A negative maxTargets means no upper limit: with 1 and -1 a cast at one target or at ten
    // passes, while with 0 and 0 only a cast without targets does.
    return count >= NodeTemplate.minTargets && (most < 0 || count <= most);
}

void LvlOnEntityAbilityNode::OnProducedAbility(CastData& cast) {
    // The count applies to all the ways of firing below, not just to hits.
    if (!MatchesTargetsCount(cast)) return;
    const AbilityTemplate* produced = NodeTemplate.onProduceAbility();
    // This test and the one for the tag are independent: a cast of the configured ability whose
    // output also carries the tag fires twice for its producer.
    if (produced && produced == cast.Ability) FireFor(cast.Producer);

    const std::string& tag = NodeTemplate.onProduceOutputTag;
    if (!tag.empty() && cast.Output) {
        const auto& tags = cast.Output->eventTags;
        if (std::find(tags.begin(), tags.end(), tag) != tags.end()) FireFor(cast.Producer);
    }

    // A hit fires the node as well, by any ability but the configured one.
    const AbilityTemplate* received = NodeTemplate.onReceiveAbility();
    if (!received || received == cast.Ability) return;
    for (size_t i = 0; i < cast.Targets.size(); ++i) FireFor(cast.Targets[i].Target);
}

void LvlOnEntityAbilityNode::OnProducedUltimate(Entity& entity, int tier) {
    const int wanted = NodeTemplate.onProduceUltimateTier;  // from 1 on; negative: any
    // The template counts tiers from 1 and the signal from 0, so a wanted 2 matches tier 1.
    if (wanted < 1 || wanted - 1 == tier) FireFor(&entity);
}

// --- Control zone

void LvlOnControlZoneNode::OnEnable() {
    // A zone that is still active is kept as it is. Otherwise OnDisable() first drops what is left
    // of the old one, so that zone_ and the binding to Captured belong to one entity at a time.
    if (zone_ && zone_->IsActive()) return;
    OnDisable();
    if (!NodeTemplate.controlZoneEntity()) return;
    Entity& made =
        World->entityFactory->Create(NodeTemplate.controlZoneEntity(), World->Players->Neutral());
    made.SetPosition(Position);
    World->Entities->Add(made);
    EntityControlZone* zone = made.ControlZone;
    if (!zone) return Error("Entity does not have EntityControlZone.");
    const LevelRuleTemplate& rule = World->Rules->Rule();
    zone->SetTimings(FixedNumber::FromTwoDecimal(rule.zoneCaptureSeconds2dp),
                     FixedNumber::FromTwoDecimal(rule.zoneDecaptureSeconds2dp),
                     FixedNumber::FromTwoDecimal(rule.zoneInactiveDecaySeconds2dp));
    zone->PauseWhileContested = true;
    zone->Captured.Add(Bind<&LvlOnControlZoneNode::OnZoneCapture>(this));
    World->Layout->ObjectiveInterests.push_back(zone);
    // Set only when the entity has a ControlZone, because OnDisable() uses that component without
    // a check.
    zone_ = made;
}

void LvlOnControlZoneNode::OnDisable() {
    if (!zone_) return;
    zone_->MarkForRemoval();
    zone_->ControlZone->Captured.Remove(Bind<&LvlOnControlZoneNode::OnZoneCapture>(this));
    zone_ = nullptr;
}

void LvlOnControlZoneNode::OnZoneCapture(EntityControlZone& zone, int team) {
    // Teams count from 1, so a zone that falls to no team fires nothing. The capturer may be null
    // if FindCapturer() sees nobody of the owning team.
    if (team > 0) TriggerAction(NodeTemplate.capturedAction, FindCapturer(zone), nullptr);
}

// The zone's capturer is the nearest entity of the team that owns it now.
Entity* LvlOnControlZoneNode::FindCapturer(const EntityControlZone& zone) const {
    Entity* nearest = nullptr;
    FixedNumber best;
    World->Entities->ForEachTargetable([&](Entity& entity) {
        // The first test leaves out entities without a team, which would otherwise match a zone
        // that nobody owns.
        if (entity.Team() < 1 || entity.Team() != zone.OwningTeam()) return true;
        // Squares are enough to compare: offsets of (3, 4) and (0, 6) give 25 and 36, so the first
        // is nearer. At equal distance the one seen first stays.
        const FixedNumber distance = (entity.Position() - zone.Position()).SqrMagnitude();
        if (!nearest || distance < best) {
            nearest = &entity;
            best = distance;
        }
        // Goes on even after a find, since a later entity may be nearer.
        return true;
    });
    return nearest;
}

}  // namespace grindle
