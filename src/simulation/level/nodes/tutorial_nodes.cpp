/*
 * Runs the tutorials of the modes as routines that Start() hands to the world's tasks. Each waits
 * for the user and, where a mode is taught, shows markers and keeps enemy bots still until the
 * step is done: a zone captured, the flag taken, the kart reached. In the zone and flag tutorials
 * the node itself stands in the list of objectives, so that friendly bots follow the user instead
 * of solving the task for him. What was locked or replaced for a step is given back when it ends.
 */
#include "simulation/level/nodes/tutorial_nodes.h"

#include <algorithm>

#include "config/gameplay/bots.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/core/world.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/level/level_control_zone_rules.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_zone_control.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {

// A level that has a mode's tutorial but not the mode cannot be played.
template <class T>
T& Require(const GameWorld& world, const char* typeName) {
    if (T* component = world.FindComponent<T>()) return *component;
    throw InvalidOperationError(std::string(typeName) + " not found");
}

}  // namespace

// --- Hero choice

void LvlTutorialWaitForUserHeroChoiceNode::Start() {
    World->Tasks->Start(Run(), nullptr);
}

Routine LvlTutorialWaitForUserHeroChoiceNode::Run() {
    auto* bots = World->FindComponent<LevelAiManager>();
    if (!bots) co_return;
    // Held while the user chooses, so that filler bots are neither added nor removed meanwhile.
    // Without a bot manager there is nothing to hold back, and the routine ends before it waits.
    LockToken lock = bots->AddOrRemoveFillerAisLock.Lock();
    co_await WaitForPlayerToChoose(nullptr);
    lock.Release();
}

// --- Control zones

void LvlTutorialControlZonesNode::Start() {
    // Comes first, since InitControlZones() uses the same component without a check.
    auto& rules = Require<LevelControlZoneRules>(*World, "KavoEngine.LevelControlZoneRules");
    InitControlZones();
    rules.DisableForTutorial();
    if (auto* scoring = World->FindComponent<LevelZoneControl>()) {
        scoring->DisableForTutorial(
            FixedNumber::FromTwoDecimal(NodeTemplate.zoneScorePerSecondOverride2dp));
    }
    // Without any zone the routine does not start and the node does not become an objective; both
    // would use CurrentControlZone, which is null then.
    if (FirstControlZone) World->Tasks->Start(Run(), nullptr);
}

// The tutorial uses the two zones that are nearest to where team 1 comes in.
void LvlTutorialControlZonesNode::InitControlZones() {
    const CircleShape* spawn = World->Layout->GetTeamSpawnPoint(1, false);
    // Without a spawn point, distances are measured from the origin.
    const FVector from = spawn ? spawn->Position : FVector();
    const auto distance = [&](const EntityControlZone* zone) {
        return (zone->Position() - from).SqrMagnitude();
    };
    auto zones = World->FindComponent<LevelControlZoneRules>()->GetControlZones();
    // Squared distances of 400, 100 and 900 make the second zone the first to capture and the
    // first zone the next one. Stable sorting keeps the given order for equal distances, so the
    // choice does not vary.
    std::stable_sort(zones.begin(), zones.end(),
                     [&](const auto* a, const auto* b) { return distance(a) < distance(b); });
    if (!zones.empty()) FirstControlZone = zones[0];
    if (zones.size() > 1) SecondControlZone = zones[1];
    CurrentControlZone = FirstControlZone;
}

Routine LvlTutorialControlZonesNode::Run() {
    // From here on bots can ask this node for Position(), even before the user is found, which is
    // why that method falls back to the zone.
    World->Layout->ObjectiveInterests.push_back(this);
    FirstControlZone->HighPriorityForAIOverride = false;
    FirstControlZone->SetEnabled(true);
    if (SecondControlZone) {
        SecondControlZone->HighPriorityForAIOverride = false;
        SecondControlZone->SetEnabled(false);
    }
    // Must finish before the loop below, which reads user_ without a check.
    co_await WaitForPlayerToChoose(NodeTemplate.aiTemplate());
    co_await TriggerActionAndWait(NodeTemplate.friendlyMarkerAction.Get(), 1);
    TriggerAction(NodeTemplate.controlZoneMarkerAction.Get(), nullptr);

    // Ends when the user's team owns the zone, whoever of the team captured it. Enemies are
    // stopped anew in each frame, as some may come in later.
    while (CurrentControlZone->OwningTeam() != user_->Team) {
        EnsureAiEnemiesAreStopped();
        co_await NextFrame{};
        HoldRound();
    }
    StartSecondPhase();
    // With one zone the tutorial is over here, and userBeenTo2ndCz_ stays false;
    // IsHighPriorityFor() therefore checks for a second zone as well.
    if (!SecondControlZone) co_return;
    while (!UserHero() || !CurrentControlZone->WithinZoneRadius(*UserHero())) co_await NextFrame{};
    userBeenTo2ndCz_ = true;
}

// CurrentControlZone moves on before the goals are reset, so that bots that choose again already
// find the second zone. With a single zone this just sets the enemies free.
void LvlTutorialControlZonesNode::StartSecondPhase() {
    if (SecondControlZone) {
        FirstControlZone->HighPriorityForAIOverride = false;
        SecondControlZone->SetEnabled(true);
        SecondControlZone->HighPriorityForAIOverride = true;
        CurrentControlZone = SecondControlZone;
    }
    StopAiEnemiesFromStoping();
    ResetAiGoals();
}

FVector LvlTutorialControlZonesNode::Position() const {
    return UserHero() ? WhereFriendsGo() : CurrentControlZone->Position();
}

bool LvlTutorialControlZonesNode::IsHighPriorityFor(const Entity& entity) const {
    // After the first phase the node keeps its priority only until the user has been to the second
    // zone, so that his friends do not run ahead of him. Without a second zone it ends with the
    // first phase.
    if (!IsInFirstControlZonePhase() && (!SecondControlZone || userBeenTo2ndCz_)) return false;
    // UserHero() also guards user_, which is null until the user is found. Enemies get no priority
    // from this node.
    return UserHero() && entity.Team() == user_->Team;
}

// --- Flag

void LvlTutorialDeathmatchFlagNode::Start() {
    World->Tasks->Start(Run(), nullptr);
}

Routine LvlTutorialDeathmatchFlagNode::Run() {
    co_await WaitForPlayerToChoose(NodeTemplate.aiTemplate());
    // A routine of its own, because the marker below has to appear at its time whether or not the
    // flag has been taken.
    World->Tasks->Start(WaitForUserToGetToFlag(), nullptr);
    co_await TriggerActionAndWait(NodeTemplate.friendlyMarkerAction.Get(),
                                  NodeTemplate.flagMarkerStartTime);
    TriggerAction(NodeTemplate.flagMarkerAction.Get(), nullptr);
}

// Until somebody has taken the flag, bots go where the user is, and know nothing of it.
Routine LvlTutorialDeathmatchFlagNode::WaitForUserToGetToFlag() {
    while (World->Rules->TimeSinceStart() < 0) co_await NextFrame{};
    flagNode_ = Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    if (!flagNode_) co_return;
    flagNode_->HighPriorityForAi = false;
    auto& goals = World->Layout->ObjectiveInterests;
    // The node takes the flag's place in the list, so bots that look for objectives find the user
    // instead. The same exchange the other way round follows once the flag is taken.
    std::ranges::replace(goals, flagNode_, this);
    while (flagNode_->IsFlagOnGround()) {
        EnsureAiEnemiesAreStopped();
        co_await NextFrame{};
        HoldRound();
    }
    // All three steps belong together: enemies move again, the flag gets its priority back, and
    // the list points to it once more.
    StopAiEnemiesFromStoping();
    flagNode_->HighPriorityForAi = true;
    std::ranges::replace(goals, this, flagNode_);
}

FVector LvlTutorialDeathmatchFlagNode::Position() const {
    return WhereFriendsGo();
}

bool LvlTutorialDeathmatchFlagNode::IsHighPriorityFor(const Entity&) const {
    // The opposite of the flag's own priority, so that just one of the two is urgent. Before the
    // flag node is looked up, this one is.
    return !flagNode_ || !flagNode_->HighPriorityForAi;
}

// --- Payload

void LvlTutorialPayloadNode::Start() {
    World->Tasks->Start(Run(), nullptr);
    // Require() throws rather than leave this null, and Tick() and the kart routine use it without
    // a check.
    payload_ = &Require<LevelPayloadManager>(*World, "KavoEngine.LevelPayloadManager");
}

Routine LvlTutorialPayloadNode::Run() {
    co_await WaitForPlayerToChoose(NodeTemplate.aiTemplate());
    World->Tasks->Start(WaitForUserToGetToKart(), nullptr);
    co_await TriggerActionAndWait(NodeTemplate.friendlyMarkerAction.Get(),
                                  NodeTemplate.payloadMarkerStartTime);
    TriggerAction(NodeTemplate.payloadMarkerAction.Get(), nullptr);
}

Routine LvlTutorialPayloadNode::WaitForUserToGetToKart() {
    // A factor of 0 keeps the kart in place until the user reaches it; the token has to live as
    // long as the loop.
    LockToken kart = payload_->SpeedMultiplier.Multiply(FixedNumber::Zero);
    const EntityControlZone& zone = payload_->KartControlZone();
    // The enemies are stopped at least once, even if the user already stands at the kart. While
    // his hero is not active the wait goes on.
    do {
        EnsureAiEnemiesAreStopped();
        co_await NextFrame{};
        HoldRound();
    } while (!UserHero() || !zone.WithinZoneRadius(*UserHero()));
    StopAiEnemiesFromStoping();
    kart.Release();
}

void LvlTutorialPayloadNode::Tick() {
    // The kart runs at half speed while team 2 is winning its zone, and at its usual speed again
    // as soon as that changes.
    if (payload_->KartControlZone().CurrentlyWinningTeam() != 2) {
        slowed_.Release();
    } else if (slowed_.IsReleased()) {
        slowed_ = payload_->SpeedMultiplier.Multiply(FixedNumber::Half);
    }
}

}  // namespace grindle
