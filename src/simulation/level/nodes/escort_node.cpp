/*
 * Sends waves of entities along the lines of their teams. RunWaves goes through the spawn sequence
 * and starts one Escort routine for each team that a step names; Escort spawns the entity, leads
 * it from point to point and scores when it arrives. The routines share one Wave list, which the
 * Escorts fill and on which RunWaves waits before it begins the next step. All of this runs on
 * World->Tasks, spread over many frames.
 */
#include "simulation/level/nodes/escort_node.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/shape_nodes.h"
#include "simulation/players/world_players.h"
#include "simulation/spatial/physics_layers.h"

namespace grindle {

void LvlModesEscortNode::Start() {
    LevelNode::Start();
    ways_ = NodesContext->FindFromIds<LvlShapeLineNode>(NodeTemplate.wayPointsPerTeam);
    if (NodeTemplate.entity()) World->Tasks->Start(RunWaves(), nullptr);
}

Routine LvlModesEscortNode::RunWaves() {
    while (World->Rules->TimeSinceStart() <= 0) co_await NextFrame{};
    const auto wave = std::make_shared<Wave>();
    for (const auto& step : NodeTemplate.spawnSequence) {
        // The wait begins when the previous wave is gone, not when it was sent.
        co_await FixedNumber::FromTwoDecimal(step->waitSeconds2dp);
        auto* messaging = World->FindComponent<LevelRuleMessaging>();
        if (step->message && messaging) messaging->MessageTriggered.Dispatch(*step->message);
        for (int team = 1; team <= World->Rules->NumberOfTeams(); ++team) {
            // Bit 0 stands for team 1, so a mask of 5, binary 101, sends teams 1 and 3.
            if ((step->teamsMask >> (team - 1)) & 1) {
                World->Tasks->Start(Escort(*step, team, wave), nullptr);
            }
        }
        // The Escorts add their entities from their own routines. An empty list would pass for a
        // finished wave, so they get two frames to fill it.
        co_await NextFrame{};
        co_await NextFrame{};
        const auto isActive = [](const Ref<Entity>& entity) { return entity->IsActive(); };
        while (std::any_of(wave->begin(), wave->end(), isActive)) co_await NextFrame{};
        wave->clear();
    }
}

// The wave is passed by value, so the list lives for as long as any routine still holds it.
Routine LvlModesEscortNode::Escort(const LvlModesEscortStep& step, int team,
                                   std::shared_ptr<Wave> wave) {
    WorldPlayer* owner = World->Players->GetNpcPlayerForTeam(team);
    if (!owner) co_return;
    // Team 2 uses ways_[1]. A team beyond the end of the list gets the error below and no entity.
    const LvlShapeLineNode* way =
        team <= static_cast<int>(ways_.size()) ? ways_[static_cast<size_t>(team - 1)] : nullptr;
    const auto* line = way ? static_cast<const LineShape*>(way->GetShape()) : nullptr;
    if (!line) {
        Error("Escort has no way for team ", team);
        co_return;
    }
    const Ref<Entity> entity = SpawnFor(*owner, line->Points().front());
    wave->push_back(entity);
    for (const FVector point : line->Points()) {
        if (!entity->IsActive()) co_return;
        // The entity rests for half a second before each point, the first included.
        co_await FixedNumber::Half;
        do {
            // The target is set again in each frame, which overrides whatever else may have
            // changed it. Coming within 1 of the point is enough.
            entity->SetTargetPosition(point);
            co_await NextFrame{};
        } while (entity->IsActive() && !entity->Position().InRange(point, FixedNumber::One));
    }
    // The loop also ends when the entity is lost on the way to the last point, and only an arrival
    // may score.
    if (!entity->IsActive()) co_return;
    World->Scores->AddTeamScore(team, step.givePoints);
    // RunWaves waits while entities of the wave are active, so one that has arrived must go, or
    // the next step would not begin.
    entity->MarkForRemoval();
}

Entity& LvlModesEscortNode::SpawnFor(WorldPlayer& owner, FVector position) const {
    Entity& entity = World->entityFactory->Create(NodeTemplate.entity(), owner);
    entity.SetPosition(position);
    // With its target on its own position the entity has nowhere to go until Escort names a point.
    entity.SetTargetPosition(position);
    entity.SetFacing(FVector());
    entity.name.clear();
    World->Entities->Add(entity);
    if (NodeTemplate.disableTeamsCollision) {
        EntityPosition& positioning = *entity.Positioning;
        // Only the team bits are cleared; the rest of the mask stays in force.
        positioning.SetWalkCollisionMask(positioning.WalkCollisionMask() &
                                         ~PhysicsUtils::AllTeamEntitiesCollisionMask);
    }
    return entity;
}

}  // namespace grindle
