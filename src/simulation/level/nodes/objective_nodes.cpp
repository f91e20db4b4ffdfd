/*
 * Counts progress and turns it into score, and offers bots places to go. Objectives count
 * triggers, a stored value grows over time for the active team, and kills of the triggering player
 * become points for that player's team. The stored value and kill nodes listen to the Triggered
 * signals of nodes looked up in Start, so those nodes must be in the scene by then. Bot places are
 * listed in the world layout while enabled.
 */
#include "simulation/level/nodes/objective_nodes.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/tutorial_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

// --- Objectives

bool LvlObjectiveNode::Active() const {
    // With a filter the objective follows the user's own hero, so it is inactive while there is
    // none.
    if (NodeTemplate.forWho) {
        const Entity* hero = World->Players->UserEntity();
        if (!hero || !hero->MatchesFilter(NodeTemplate.forWho.Get())) return false;
    }
    // An objective under an inactive objective is inactive too. The climb ends at the first parent
    // that is not an objective.
    const auto* parent = dynamic_cast<const LvlObjectiveNode*>(ParentNode);
    return !parent || parent->Active();
}

void LvlObjectiveNode::TriggerNode(const TriggerContext&) {
    // Triggers past the target, or while inactive, are dropped without a signal.
    if (count_ >= TargetCount() || !Active()) return;
    ++count_;
    Changed.Dispatch(*this);
    Nodes->ObjectiveNodeChanged.TryDispatch(*this);
}

// --- Stored value

void LvlStoreValueNode::Start() {
    LevelNode::Start();
    starts_ = NodesContext->FindFromIds<LevelNode>(NodeTemplate.triggerStartsPerTeam);
    stops_ = NodesContext->FindFromIds<LevelNode>(NodeTemplate.triggerStopsPerTeam);
    for (LevelNode* node : starts_) {
        node->Triggered.Add(Bind<&LvlStoreValueNode::OnStartTrigger>(this));
    }
    for (LevelNode* node : stops_) {
        node->Triggered.Add(Bind<&LvlStoreValueNode::OnStopTrigger>(this));
    }
}

// Disabling ends the triggers for good: enabled again, the node only lets its value grow.
void LvlStoreValueNode::OnDisable() {
    for (LevelNode* node : starts_) {
        node->Triggered.Remove(Bind<&LvlStoreValueNode::OnStartTrigger>(this));
    }
    for (LevelNode* node : stops_) {
        node->Triggered.Remove(Bind<&LvlStoreValueNode::OnStopTrigger>(this));
    }
}

void LvlStoreValueNode::OnStartTrigger(LevelNode& node, const TriggerContext*) {
    const auto at = std::find(starts_.begin(), starts_.end(), &node);
    // Teams count from 1: the second node in starts_ has index 1 and activates team 2.
    SetTeamActive(static_cast<int>(at - starts_.begin()) + 1);
}

void LvlStoreValueNode::SetTeamActive(int team) {
    teamActive_ = team;
    TeamChanged.Dispatch();
}

FixedNumber LvlStoreValueNode::GetPercent() const {
    return value_ / FixedNumber::FromTwoDecimal(NodeTemplate.scoreWhenReachValue2dp);
}

// A full value goes wholly to the team that is active then.
void LvlStoreValueNode::Tick() {
    // With a negative team the value stands still, but is not reset.
    if (teamActive_ < 0) return;
    const FixedNumber duration = FixedNumber::FromTwoDecimal(NodeTemplate.durationForOneValue2dp);
    // With a duration of 200 (2.00) each unit of time adds 0.5, so a goal of 1000 (10.00) is
    // reached after 20.
    value_ += World->TickDeltaTime() * (FixedNumber::One / duration);
    if (value_ < FixedNumber::FromTwoDecimal(NodeTemplate.scoreWhenReachValue2dp)) return;
    // What went over the goal is dropped, not carried into the next round.
    value_ = FixedNumber::Zero;
    World->Scores->AddTeamScore(teamActive_, NodeTemplate.scoreForReachingValue);
    // Comes after the score is added, so what it triggers finds the new score.
    TriggerAction(NodeTemplate.scoreAction.Get(), nullptr);
}

// --- Kills to score

void LvlScoreStatNode::Start() {
    LevelNode::Start();
    triggers_ = NodesContext->FindFromIds<LevelNode>(NodeTemplate.triggers);
    for (LevelNode* node : triggers_) {
        node->Triggered.Add(Bind<&LvlScoreStatNode::OnTriggered>(this));
    }
}

void LvlScoreStatNode::OnDisable() {
    for (LevelNode* node : triggers_) {
        node->Triggered.Remove(Bind<&LvlScoreStatNode::OnTriggered>(this));
    }
}

void LvlScoreStatNode::OnTriggered(LevelNode&, const TriggerContext* context) {
    // Without a context there is nobody to credit, and the firing is ignored.
    WorldPlayer* player =
        context ? World->Players->FindActive(context->TriggeredPlayerId) : nullptr;
    if (!player) return;
    EntityStatsTracker& tracker = player->StatsTracker;
    int kills = 0;
    // -1 cashes in all kills of this spawn and resets them, so that they are not scored twice. A
    // positive number scores what the tracker returns for it, and 0 scores nothing.
    if (NodeTemplate.killsThiSpawnToScore == -1) {
        kills = tracker.GetKillsThisSpawn();
        tracker.ResetKillsThisSpawn(false);
    } else if (NodeTemplate.killsThiSpawnToScore > 0) {
        kills = tracker.RemoveKillsThisSpawn(NodeTemplate.killsThiSpawnToScore, false);
    }
    if (kills > 0) World->Scores->AddTeamScore(player->Team, kills);
}

// --- Places for bots

FVector LvlAiObjectiveLocationNode::PlaceFor(const Entity& entity) const {
    // Only a level with a tutorial node spreads its bots; otherwise all of them get the same
    // point.
    const auto* lesson = World->Nodes->FindNodeType<TutorialNode>();
    return lesson ? lesson->PlaceAmongFriends(entity, Position()) : Position();
}
bool LvlAiObjectiveLocationNode::IsHighPriorityFor(const Entity& entity) const {
    return entity.MatchesFilter(NodeTemplate.forWho.Get());
}
// The list holds a bare pointer to this node, which OnDisable has to take out again.
void LvlAiObjectiveLocationNode::OnEnable() {
    World->Layout->ObjectiveInterests.push_back(this);
}
void LvlAiObjectiveLocationNode::OnDisable() {
    std::erase(World->Layout->ObjectiveInterests, this);
}

}  // namespace grindle
