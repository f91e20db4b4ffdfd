/*
 * Ties nodes that show something to the nodes whose triggering removes them: both Start methods
 * subscribe to the removeOn nodes. The prototype node also keeps a spawn state, and SpawnChanged
 * reports each change of it.
 */
#include "simulation/level/nodes/view_nodes.h"

namespace grindle {

void LvlActTextDialogNode::Start() {
    LevelNode::Start();
    for (LevelNode* node : NodesContext->FindFromIds<LevelNode>(NodeTemplate.removeOn)) {
        node->Triggered.Add(Bind<&LvlActTextDialogNode::OnRemoveOnTriggered>(this));
    }
}

void LvlActSpawnPrototypeNode::Start() {
    LevelNode::Start();
    for (LevelNode* node : NodesContext->FindFromIds<LevelNode>(NodeTemplate.removeOn)) {
        node->Triggered.Add(Bind<&LvlActSpawnPrototypeNode::OnRemoveOnTriggered>(this));
    }
    // Set last, so that an OnEnable during the start above spawns nothing.
    canSpawnOnEnable_ = true;
}

void LvlActSpawnPrototypeNode::OnEnable() {
    if (canSpawnOnEnable_) Spawn();
}

void LvlActSpawnPrototypeNode::Spawn() {
    if (hasSpawned_) return;
    hasSpawned_ = true;
    HasRemoved = false;
    SpawnChanged.Dispatch(*this);
}

void LvlActSpawnPrototypeNode::Despawn() {
    if (!std::exchange(hasSpawned_, false)) return;
    SpawnChanged.Dispatch(*this);
}

void LvlActSpawnPrototypeNode::Remove() {
    // Set before Despawn, so that listeners of SpawnChanged can tell a removal from hiding.
    HasRemoved = true;
    Despawn();
}

}  // namespace grindle
