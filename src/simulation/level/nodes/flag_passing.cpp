/*
 * Makes throwing the flag stand in for the carrier's primary weapon. SetEntity moves the hooks
 * from the old carrier to the new one, and while they are in place a use of that weapon ends in
 * UseAbility, which starts the pass and sets used_. OnProducedAbility then waits for the tagged
 * output and tells the flag node who got the flag or where it fell. The weapon methods read
 * carrier_ unchecked, so they may run only between Attach and Detach.
 */
#include "simulation/level/nodes/flag_passing.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/level_nodes_modes.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {
constexpr auto kWeapon = WeaponTypeAssignment::Primary;
}

// Detaching first keeps the hooks single, even when the same entity is set again.
void EntityFlagPassing::SetEntity(Entity* newEntity) {
    Detach();
    if (newEntity) Attach(*newEntity);
}

void EntityFlagPassing::Detach() {
    const Ref<Entity> carrier = std::exchange(carrier_, nullptr);
    // A pass still under way from the old carrier must not count for the next one.
    used_ = false;
    if (!carrier) return;
    EntityAbilities& abilities = *carrier->Abilities;
    abilities.ProducedAbility.Remove(Bind<&EntityFlagPassing::OnProducedAbility>(this));
    abilities.ChildProducedAbility.Remove(Bind<&EntityFlagPassing::OnProducedAbility>(this));
    abilities.UnRegisterWeaponPlugin(*this);
    if (carrier->Ai) carrier->Ai->ForceSetObjectiveOnlyMode(false);
}

void EntityFlagPassing::Attach(Entity& carrier) {
    carrier_ = carrier;
    EntityAbilities& abilities = *carrier.Abilities;
    abilities.ProducedAbility.Add(Bind<&EntityFlagPassing::OnProducedAbility>(this));
    abilities.ChildProducedAbility.Add(Bind<&EntityFlagPassing::OnProducedAbility>(this));
    abilities.RegisterWeaponPlugin(*this, nullptr, false);
    if (carrier.Ai) carrier.Ai->ForceSetObjectiveOnlyMode(true);
    for (WorldPlayer* player : carrier.World->Players->ActivePlayers()) {
        // Only bots of other teams get the target, and only those active at this moment.
        if (player->Team != carrier.Team() && player->HasActiveAi()) {
            player->Ai()->ForceSetTarget(&carrier);
        }
    }
}

bool EntityFlagPassing::GetSwappedWeaponAbility(WeaponTypeAssignment weapon,
                                                const AbilityTemplate*& ability) {
    if (weapon != kWeapon) return false;
    ability = rules_.passFlagAbility();
    return true;
}
YesNoAuto EntityFlagPassing::CanUseWeapon(WeaponTypeAssignment weapon) {
    return weapon == kWeapon ? YesNoAuto::Yes : YesNoAuto::Auto;
}
bool EntityFlagPassing::UseWeapon(WeaponTypeAssignment weapon, FVector target, int) {
    if (weapon == kWeapon) UseAbility(target);
    return weapon == kWeapon;
}
bool EntityFlagPassing::StartUsingWeapon(WeaponTypeAssignment weapon) {
    // There is no aim point here, so it throws straight ahead: from (3, 5) facing (0, 1) the
    // target is (3, 6).
    if (weapon == kWeapon) UseAbility(carrier_->Position() + carrier_->Facing());
    return weapon == kWeapon;
}
bool EntityFlagPassing::StopUsingWeapon(WeaponTypeAssignment weapon) {
    return weapon == kWeapon;
}

// A pass that came to nothing does not keep the next one back: the ability's own timers do.
void EntityFlagPassing::UseAbility(FVector target) {
    const AbilityTemplate& pass = *rules_.passFlagAbility();
    EntityAbilities& abilities = *carrier_->Abilities;
    if (!abilities.CanStartAbility(&pass)) return;
    // Set before the start, so that an output produced within StartAbility itself is already taken
    // for the pass.
    used_ = true;
    if (!abilities.StartAbility(pass, target, *carrier_->Modifiers, 0)) used_ = false;
}

void EntityFlagPassing::OnProducedAbility(CastData& cast) {
    // Everything the carrier or its child abilities produce comes through here; used_ and the tag
    // pick out the pass.
    if (!used_ || !cast.Output || rules_.passFlagOutputTag.empty()) return;
    const auto& tags = cast.Output->eventTags;
    if (std::find(tags.begin(), tags.end(), rules_.passFlagOutputTag) == tags.end()) return;
    used_ = false;
    Entity* target = cast.FirstTarget();
    // A pass whose first target is the carrier itself counts as failed.
    if (target && target != carrier_) {
        node_.OnFlagPassSuccess(*target);
    } else {
        node_.OnFlagPassFailed(cast.Producer->Position());
    }
}

}  // namespace grindle
