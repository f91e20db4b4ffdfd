/*
 * Carries out the actions of a level script: reporting, counting, switching nodes, ending or
 * resetting the level, scoring, waiting and giving effects. Each node does its work when
 * TriggerNode is called, with its settings taken from NodeTemplate. Waiting and resetting start a
 * routine on World->Tasks that can go on over later frames, and the effect node remembers what it
 * gave so that other nodes can end it.
 */
#include "simulation/level/nodes/action_nodes.h"

#include <algorithm>

#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/core/world_tasks.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_reset.h"
#include "simulation/level/level_scores.h"

namespace grindle {

void LvlActAnalyticNode::TriggerNode(const TriggerContext&) {
    if (!Setup->AnalyticsHandler || NodeTemplate.eventName.empty()) return;
    Setup->AnalyticsHandler(NodeTemplate.eventName,
                            PopulateDictionary(NodeTemplate, Setup->Level.id));
}

// Leaves out a parameter whose name or value is empty. A name that comes again keeps its place in
// the list but takes the later value, so the template's own parameters, which are set last, can
// replace the tutorial attributes.
LvlActAnalyticNode::Parameters LvlActAnalyticNode::PopulateDictionary(
    const LvlActAnalyticTemplate& event, const std::string& fallbackTutorialFlowName) {
    Parameters parameters;
    const auto set = [&](const std::string& name, const std::string& value) {
        if (name.empty() || value.empty()) return;
        const auto known = std::find_if(parameters.begin(), parameters.end(),
                                        [&](const auto& entry) { return entry.first == name; });
        if (known != parameters.end()) {
            known->second = value;
        } else {
            parameters.emplace_back(name, value);
        }
    };
    set("attributes:tutorial_flow",
        event.tutorialFlow.empty() ? fallbackTutorialFlowName : event.tutorialFlow);
    set("attributes:tutorial_phase_id", event.tutorialPhaseId);
    set("attributes:tutorial_phase_name", event.tutorialPhaseName);
    for (const auto& parameter : event.analyticParams) {
        if (parameter) set(parameter->name, parameter->value);
    }
    return parameters;
}

void LvlActCounterNode::TriggerNode(const TriggerContext&) {
    // The count goes up before the rows are looked at, so the first trigger is number 1. The local
    // copy keeps the number fixed for the whole loop, even if an action leads back to this node.
    // Both ends of a row count: rows 1 to 3 and 3 to 5 both fire at 3.
    const int count = ++count_;
    for (const auto& row : NodeTemplate.countActions) {
        if (row->min <= count && count <= row->max) TriggerAction(row->action.Get(), nullptr);
    }
}

// The nodes are switched one by one, and each change takes effect before the next.
void LvlActEnableDisableNode::TriggerNode(const TriggerContext&) {
    const auto find = [&](const List<int>& uids) {
        return NodesContext->FindFromIds<LevelNode>(uids);
    };
    // The order decides for a node in several lists: one in both enables and disables ends up off,
    // and one in all three is switched on, off and on again.
    for (LevelNode* node : find(NodeTemplate.enables)) node->SetEnabled(true);
    for (LevelNode* node : find(NodeTemplate.disables)) node->SetEnabled(false);
    for (LevelNode* node : find(NodeTemplate.toggles)) node->SetEnabled(!node->Enabled());
}

void LvlActEndLevelNode::TriggerNode(const TriggerContext&) {
    World->End();
}

void LvlActResetLevelNode::TriggerNode(const TriggerContext&) {
    World->Tasks->Start(ResetLevel(*World, FixedNumber::FromTwoDecimal(NodeTemplate.resetAfter2dp)),
                        nullptr);
}

void LvlActTeamScoreNode::TriggerNode(const TriggerContext&) {
    if (NodeTemplate.setTo) {
        World->Scores->SetTeamScore(NodeTemplate.team, NodeTemplate.score);
    } else {
        World->Scores->AddTeamScore(NodeTemplate.team, NodeTemplate.score);
    }
}

// Each trigger waits on its own. A script that starts them faster than they end is at fault.
void LvlActWaitNode::TriggerNode(const TriggerContext&) {
    constexpr int kMostAtOnce = 100;
    if (waiting_ < kMostAtOnce) World->Tasks->Start(WaitAndTrigger(), nullptr);
}

// Wraps the real work so that waiting_ goes down again both after the last repeat and after an
// early co_return.
Routine LvlActWaitNode::WaitAndTrigger() {
    ++waiting_;
    co_await WaitAndTriggerEach();
    --waiting_;
}

Routine LvlActWaitNode::WaitAndTriggerEach() {
    const FixedNumber seconds = FixedNumber::FromTwoDecimal(NodeTemplate.seconds2dp);
    const bool endless = NodeTemplate.count < 0;
    int left = NodeTemplate.count == 0 ? 1 : NodeTemplate.count;
    while (endless || left-- > 0) {
        FixedNumber secondsLeft = seconds;
        while (secondsLeft > 0) {
            // The state is asked in each frame of the pause. A routine that finds the node
            // disabled ends for good, and enabling the node later does not bring its repeats back.
            if (!Enabled()) co_return;
            secondsLeft -= World->TickDeltaTime();
            co_await NextFrame{};
        }
        if (Enabled()) TriggerAction(NodeTemplate.action.Get(), nullptr);
        if (endless && seconds <= 0) {  // without a pause it would never let go of the frame
            co_await NextFrame{};
            if (!Enabled()) co_return;
        }
    }
}

// --- Effects

void LvlActGiveEffectNode::OnEnable() {
    for (LevelNode* node : NodesContext->FindFromIds<LevelNode>(NodeTemplate.removeOn)) {
        node->Triggered.AddUnique(Bind<&LvlActGiveEffectNode::OnRemoveOnTriggered>(this));
    }
}

void LvlActGiveEffectNode::OnDisable() {
    // Effects already given outlast this. They stay in given_, and a removeOn node can end them
    // only once this node listens again.
    for (LevelNode* node : NodesContext->FindFromIds<LevelNode>(NodeTemplate.removeOn)) {
        node->Triggered.Remove(Bind<&LvlActGiveEffectNode::OnRemoveOnTriggered>(this));
    }
}

void LvlActGiveEffectNode::TriggerNode(const TriggerContext&) {
    if (!NodeTemplate.who || !NodeTemplate.effect()) return;
    World->Entities->ForEachTargetable([&](Entity& entity) {
        if (entity.Team() == 0 || !entity.MatchesFilter(NodeTemplate.who.Get())) return true;
        EffectGroup* group =
            entity.Effects->Add(*NodeTemplate.effect(), &entity, entity.Modifiers.Get(), nullptr);
        // Without a removeOn node nothing would empty given_, and it would grow with each trigger.
        if (group && !NodeTemplate.removeOn.empty()) given_.emplace_back(group);
        return true;
    });
}

void LvlActGiveEffectNode::OnRemoveOnTriggered(LevelNode&, const TriggerContext*) {
    // The list is emptied before the first End, so that an End which leads back to this node
    // cannot change the list being walked.
    for (const Ref<EffectGroup>& group : std::exchange(given_, {})) group->End();
}

}  // namespace grindle
