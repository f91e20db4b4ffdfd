/*
 * Holds what the shapes of a level are used for, and the index from uids to nodes. The index fills
 * itself on the first lookup; after that, nodes enter it through GetOrAssignId, which also settles
 * who keeps a uid that two of them claim. It holds each node's part weakly, so entries of deleted
 * nodes read as missing and their uids can be claimed again. Uses of shapes are plain uids, with 0
 * for none.
 */
#include "devtools/leveleditor/level_editor_root.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "foundation/utils/lists.h"
#include "match/level_scene.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

// Goes by the uids that the nodes carry now, not by the root's index. The first of several equal
// ones wins.
ILevelEditorNode* LevelEditorLoadContext::FindNodeFromId(int uid) const {
    const auto found = std::ranges::find(AllNodes, uid, &ILevelEditorNode::Uid);
    return found == AllNodes.end() ? nullptr : *found;
}

bool LevelEditorRoot::IsTriggerUsed(int shape) const {
    const auto isIn = [&](const ShapeIds& list) { return Contains(list, shape); };
    return isIn(TeamSpawnPoints) || isIn(Powerups) || isIn(ControlZones) || isIn(TeamAreas) ||
           RoundEndPosePosition == shape || TugOfWarPath == shape ||
           std::ranges::any_of(TeamSpawnPointsByTeamId, isIn, &TeamSpawnPointByTeamId::spawnPoints);
}

void LevelEditorRoot::Forget(int shape) {
    for (ShapeIds* list : {&TeamSpawnPoints, &Powerups, &ControlZones, &TeamAreas}) {
        std::erase(*list, shape);
    }
    // Teams without spawn points are left out: with an empty list they would come from nowhere, and
    // not from where all do.
    std::erase_if(TeamSpawnPointsByTeamId, [&](TeamSpawnPointByTeamId& team) {
        // Erases first and looks second: a team goes only if this shape was its last spawn point.
        return std::erase(team.spawnPoints, shape) > 0 && team.spawnPoints.empty();
    });
    if (RoundEndPosePosition == shape) RoundEndPosePosition = 0;
    if (TugOfWarPath == shape) TugOfWarPath = 0;
}

std::vector<ILevelEditorNode*> LevelEditorRoot::AllNodes() const {
    std::vector<ILevelEditorNode*> nodes;
    Object().FindAll(nodes, SceneObject::Search::All);
    return nodes;
}

int LevelEditorRoot::GetOrAssignId(ILevelEditorNode& node) {
    const int uid = node.Uid();
    const auto known = nodesById_.find(uid);
    // The uid is free, or its holder is gone. The weak part is asked before the plain node pointer
    // is used, which may no longer point to anything.
    if (uid > 0 && (known == nodesById_.end() || !known->second.part)) {
        nodesById_[uid] = {&node, &node.Part()};
        return uid;
    }
    if (uid > 0 && known->second.node == &node) return uid;
    // A conflict: the node that came first keeps the uid, and the other is logged and given a new
    // one. With two nodes of uid 5 and 9 as the highest known, the second becomes 10.
    if (uid > 0) {
        const auto pathOf = [](const Component& part) {
            return GetHierarchicalPath(part.Object());
        };
        Logger::Error(Logger::CreateErrorHash("Uid conflict found"),
                      "Uid conflict found, Uid:", uid, ">", pathOf(*known->second.part.Get()), "VS",
                      pathOf(node.Part()));
    }
    const int next = FindNextUid();
    nodesById_[next] = {&node, &node.Part()};
    node.SetUid(next);
    return next;
}

void LevelEditorRoot::ValidateAllIds() {
    for (ILevelEditorNode* node : AllNodes()) GetOrAssignId(*node);
}

void LevelEditorRoot::FullRebuildIds() {
    // The next uid is not reset, so numbers given out before are not handed to new nodes.
    nodesById_.clear();
    ValidateAllIds();
}

int LevelEditorRoot::FindNextUid() {
    // The map is sorted, so its last key is the highest: 3 and 8 give 9. Nothing is reserved;
    // until the result is entered, another call gives the same.
    if (!nodesById_.empty()) nextId_ = std::max(nextId_, nodesById_.rbegin()->first + 1);
    return nextId_;
}

ILevelEditorNode* LevelEditorRoot::GetNode(int id) {
    if (nodesById_.empty()) ValidateAllIds();
    const auto found = nodesById_.find(id);
    return found != nodesById_.end() && found->second.part ? found->second.node : nullptr;
}

Colour LevelEditorRoot::ColourOf(PhysicsLayer layer, bool isUsed) {
    switch (layer) {
        case PhysicsLayer::Wall:
            return Colour::Hex(0xE8DCC0);
        case PhysicsLayer::ImpassableWall:
        case PhysicsLayer::HighWall:
            return Colour::Hex(0x6B5B95);
        case PhysicsLayer::Fall:
            return Colour::Hex(0x101828, 0.85f);
        case PhysicsLayer::Trigger:
            // Only triggers heed isUsed: one that the level does nothing with stands out in the
            // colour for invalid things.
            return isUsed ? Colour::Hex(0x3FA7F5, 0.5f) : kInvalid;
        case PhysicsLayer::TeamArea:
            return Colour::Hex(0xF5E13F, 0.35f);
        default:
            return Colour::Hex(0xC98F3C);
    }
}

void LevelEditorRoot::OnStart() {
    if (!RenderInGame && GetEngine().scenes.FindFirst<LevelScene>()) Object().SetActive(false);
}

void LevelEditorRoot::OnUpdate() {
    // Shapes and nodes hang below this object, so moving it would shift the whole level.
    Object().transform.SetPosition({0, 0, 0});
}

}  // namespace grindle
