/*
 * Builds the nodes of all the level's scenes, then starts, ticks and triggers them. SetParent
 * creates them all before OnComponentsInstalled starts the first, so a Start can already find
 * nodes that come later in the list. Each layout gets its own context, within which uids are
 * looked up. Trigger counts firings per frame through MayFire, and a player's touch is checked by
 * MayBeTouched.
 */
#include "simulation/level/nodes/world_nodes.h"

#include <algorithm>

#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/levels.h"
#include "foundation/utils/lists.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void WorldNodes::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    std::vector<const LevelSceneTemplate*> scenes{Setup->Level.scene()};
    const auto& more = Setup->Level.additiveScenes();
    scenes.insert(scenes.end(), more.begin(), more.end());
    for (const LevelSceneTemplate* scene : scenes) {
        if (const auto* layout = GameWorldUtils::GetLayout(scene)) AddNodes(layout->nodes);
    }
}

void WorldNodes::AddNodes(const List<Box<LvlNodeTemplate>>& nodes) {
    // Held by pointer, so the address that the nodes keep stays valid when contexts_ grows.
    contexts_.push_back(std::make_unique<LevelNodesContext>());
    for (const auto& node : nodes) {
        if (node) AddNodeTo(*contexts_.back(), *node);
    }
}

LevelNode& WorldNodes::AddNodeTo(LevelNodesContext& context, const LvlNodeTemplate& nodeTemplate) {
    nodes_.push_back(CreateLevelNode(nodeTemplate));
    LevelNode& node = *nodes_.back();
    node.SetParent(*World);
    node.Nodes = this;
    node.NodesContext = &context;
    context.AllNodes.push_back(&node);
    return node;
}

void WorldNodes::OnComponentsInstalled() {
    // A Start may add nodes, which can reallocate the vector, hence the fixed count and the access
    // by index. If there are 10 nodes and one adds 2, this loop still starts only indexes 0 to 9;
    // whoever added the others starts them.
    const size_t count = nodes_.size();
    for (size_t i = 0; i < count; ++i) nodes_[i]->Start();
}

void WorldNodes::Tick() {
    const size_t count = nodes_.size();
    for (size_t i = 0; i < count; ++i) {
        if (nodes_[i]->Enabled()) nodes_[i]->Tick();
    }
}

void WorldNodes::Trigger(TriggableNode& node, const TriggerContext& context) {
    // Enabled is tested first, so a disabled node uses up none of the frame's firings.
    if (!node.Enabled() || !MayFire(node)) return;
    TriggeredNode.TryDispatch(node);
    node.TriggerNode(context);
}

bool WorldNodes::MayFire(const LevelNode& node) {
    constexpr int kMaxFirings = 500;
    // The exchange stores the current frame and returns the previous one, so the first firing in a
    // new frame resets the count.
    if (std::exchange(firingsFrame_, World->Frame()) != World->Frame()) firings_ = 0;
    // Equality logs the error once per frame: firing 500 passes, 501 is refused with an error, 502
    // is refused silently.
    if (++firings_ == kMaxFirings + 1) {
        Logger::Error(WorldErrorCodes::LevelRules,
                      "Level nodes trigger each other for ever:", node.Uid());
    }
    return firings_ <= kMaxFirings;
}

// Scenes number their nodes on their own, so several may have that uid: the first that is shown.
void WorldNodes::OnPlayerInteraction(int nodeUid, int playerId) {
    for (const auto& node : nodes_) {
        if (node->Uid() != nodeUid) continue;
        auto* touched = dynamic_cast<TriggableNode*>(node.get());
        if (!touched || !MayBeTouched(*touched)) continue;
        return touched->TriggerNode({.TriggeredPlayerId = playerId});
    }
}

bool WorldNodes::MayBeTouched(const LevelNode& node) const {
    if (As<LvlActEndLevelTemplate>(&node.BaseTemplate)) {
        const auto& players = World->Players->ActivePlayers();
        return std::count_if(players.begin(), players.end(),
                             [](const WorldPlayer* player) { return player->Uid() > 0; }) == 1;
    }
    // Uids repeat between scenes, so a spawner counts only if it shares the node's context.
    return std::any_of(nodes_.begin(), nodes_.end(), [&](const auto& other) {
        const auto* spawner = As<LvlActSpawnPrototypeTemplate>(&other->BaseTemplate);
        if (!spawner || !spawner->actionOnRemove || other->NodesContext != node.NodesContext) {
            return false;
        }
        const auto& triggers = spawner->actionOnRemove->triggers;
        return Contains(triggers, node.Uid());
    });
}

}  // namespace grindle
