/*
 * Applies the zone part of the level's rules. SetParent numbers the zones in the order of the
 * world's entities, gives them names and timings, and listens for the next step. Every step then
 * sends its message and switches zones by those numbers, which is why zones_ must keep its order
 * and its gaps may not be closed.
 */
#include "simulation/level/level_control_zone_rules.h"

#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"

namespace grindle {

void LevelControlZoneRules::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    world.Rules->NextStep.Add(Bind<&LevelControlZoneRules::OnNextRuleStep>(this));
    const LevelRuleTemplate& rule = world.Rules->Rule();
    for (const Ref<Entity>& entity : world.Entities->Entities()) {
        EntityControlZone* zone = entity->ControlZone;
        if (!zone) continue;
        // The size before the push is the zone's own number, counted from 0, as the steps' lists
        // use it.
        zone->zoneName = world.Rules->GetControlZoneName(zones_.size());
        zone->SetTimings(FixedNumber::FromTwoDecimal(rule.zoneCaptureSeconds2dp),
                         FixedNumber::FromTwoDecimal(rule.zoneDecaptureSeconds2dp),
                         FixedNumber::FromTwoDecimal(rule.zoneInactiveDecaySeconds2dp));
        zones_.push_back(entity);
    }
    // Applies the step that is current already, without waiting for the signal. The zones must be
    // collected and named by now, as the step refers to both.
    OnNextRuleStep();
}

List<EntityControlZone*> LevelControlZoneRules::GetControlZones() const {
    List<EntityControlZone*> zones;
    for (const Ref<Entity>& zone : zones_) zones.push_back(zone->ControlZone);
    return zones;
}

void LevelControlZoneRules::DisableForTutorial() {
    // Steps no longer switch zones after this, but EnableControlZone still works for direct calls.
    World->Rules->NextStep.Remove(Bind<&LevelControlZoneRules::OnNextRuleStep>(this));
}

void LevelControlZoneRules::EnableControlZone(int index, bool enable) {
    // A number without a zone is ignored, so a rule may name more zones than the level has.
    if (index >= 0 && index < static_cast<int>(zones_.size())) {
        zones_[static_cast<size_t>(index)]->ControlZone->SetEnabled(enable);
    }
}

// Zones are switched in this order, so one that is named twice ends as the last list says.
void LevelControlZoneRules::OnNextRuleStep() {
    const LevelRuleStepTemplate& step = World->Rules->CurrentStep();
    const std::string message = WithZoneNames(step.controlZoneChangeMessage);
    if (!message.empty()) {
        Message.Dispatch(message);
        Log("Message:", message);
    }
    EnableAll(step.controlZonesDeactivate, false, "Deactivating:");
    EnableSome(step.controlZonesActivateRandom, step.controlZonesRandomCount);
    EnableAll(step.controlZonesActivate, true, "Activating:");
}

void LevelControlZoneRules::EnableAll(const List<int>& indexes, bool enable, const char* what) {
    for (int index : indexes) {
        EnableControlZone(index, enable);
        Log(std::string(what), " ", index);
    }
}

// Takes the list by value, because drawn entries are erased and the rule's own list must stay
// whole. From 2, 5 and 7 with a count of 2, drawing position 1 enables zone 5 and leaves 2 and 7
// for the next draw. A count above the list's length enables them all.
void LevelControlZoneRules::EnableSome(List<int> indexes, int count) {
    for (; count > 0 && !indexes.empty(); --count) {
        const int chosen = World->Random->Range(0, static_cast<int>(indexes.size()));
        EnableControlZone(indexes[static_cast<size_t>(chosen)], true);
        Log("Activating random: ", indexes[static_cast<size_t>(chosen)]);
        indexes.erase(indexes.begin() + chosen);
    }
}

// In a text "[zoneName1]" stands for the name of the first zone.
std::string LevelControlZoneRules::WithZoneNames(std::string text) const {
    for (size_t i = 0; i < zones_.size(); ++i) {
        const std::string key = "[zoneName" + std::to_string(i + 1) + "]";
        // The search goes on behind the inserted name, so a name that contains its own key cannot
        // loop forever. The closing bracket keeps the key of zone 1 from matching that of zone 12.
        for (size_t at = text.find(key); at != std::string::npos; at = text.find(key, at)) {
            const std::string& name = zones_[i]->ControlZone->zoneName;
            text.replace(at, key.size(), name);
            at += name.size();
        }
    }
    return text;
}

}  // namespace grindle
