/*
 * Copies the fields of the older node kinds into level records, and plain fields back out of them.
 * The shared Save and Load handle what all nodes have, and each kind adds a pair of functions for
 * its own fields. Links to other nodes are held as scene objects but written as uids, so the uids
 * must be settled before anything is saved. Entity filters go through a small struct of their own
 * that several kinds share.
 */
#include "devtools/leveleditor/old_level_editor_nodes.h"

#include "config/gameplay/entities.h"
#include "engine/objects/scene_object.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// The uids of the nodes that are there.
List<int32_t> GetIds(const std::vector<SceneObject*>& objects) {
    List<int32_t> ids;
    for (const SceneObject* object : objects) {
        // A null entry or an object without a node is dropped, so the result can be shorter than
        // the input; the order of the rest stays.
        const auto* node = object ? object->Get<ILevelEditorNode>() : nullptr;
        if (node) ids.push_back(node->Uid());
    }
    return ids;
}

[[noreturn]] void RefuseLinks() {
    throw Error("The method or operation is not implemented.");
}

}  // namespace

void OldBaseLevelEditorNode::Save(LvlNodeTemplate& record) const {
    const glm::vec3 place = Object().transform.Position();
    const SceneObject* above = Object().Parent();
    // The search starts at the object above, so a node cannot become its own parent. Without a
    // node up there the record gets 0.
    const auto* parent = above ? GetComponentInParents<ILevelEditorNode>(*above, true) : nullptr;
    record.uid = uid;
    record.x2dp = WorldViewUtils::FloatToTwoDecimal(place.x);
    // The floor is spanned by x and z, so z becomes the record's y, and the height is not written.
    record.y2dp = WorldViewUtils::FloatToTwoDecimal(place.z);
    record.parent = parent ? parent->Uid() : 0;
    record.name = Object().name;
}

void OldBaseLevelEditorNode::Load(const LvlNodeTemplate& record) {
    // Only the uid and the place are taken over here; the record's parent and name are not read.
    uid = record.uid;
    Object().transform.SetPosition(WorldViewUtils::TwoDecimalToVector3(record.x2dp, record.y2dp));
}

Box<EntityFilterConditionTemplate> OldLvlFilterEntitySerialized::CreateTemplate() const {
    EntityFilterConditionTemplate filter;
    filter.team = Team;
    // Whatever a new template starts with is dropped. Then 0 leaves the list empty, while 7 gives
    // a list of just 7.
    filter.entityTemplates_id.clear();
    if (entityTemplateId != 0) filter.entityTemplates_id.push_back(entityTemplateId);
    return filter;
}

void OldLvlFilterEntitySerialized::PopulateFromTemplate(
    const EntityFilterConditionTemplate& filter) {
    Team = filter.team;
    // There is room for one id: from 7 and 9 only 7 is kept, and an empty list becomes 0.
    entityTemplateId = filter.entityTemplates_id.empty() ? 0 : filter.entityTemplates_id[0];
}

void OldLvlObjective::SaveToNodeTemplate(LvlObjectiveTemplate& record) const {
    record.objectiveName = Name;
    record.objectiveTip = Tip;
    record.count = Count;
    record.forWho = forWho.CreateTemplate();
}

void OldLvlObjective::PopulateFromNodeTemplate(const LvlObjectiveTemplate& record) {
    Name = record.objectiveName;
    Tip = record.objectiveTip;
    Count = record.count;
    // A record without a filter leaves the node's own as it was.
    if (record.forWho) forWho.PopulateFromTemplate(*record.forWho);
}

void OldLvlOnEntityAbility::SaveToNodeTemplate(LvlOnEntityAbilityTemplate& record) const {
    record.who = who.CreateTemplate();
    record.action.Make().triggers = GetIds(action);
    record.onProduceAbility_id = onProduceAbility;
    record.onProduceOutputTag = onProduceOutputTag;
    record.onProduceUltimateTier = onProduceUltimateTier;
    record.minTargets = minTargets;
    record.maxTargets = maxTargets;
}

void OldLvlOnEntityAbility::PopulateFromNodeTemplate(const LvlOnEntityAbilityTemplate& record) {
    if (record.who) who.PopulateFromTemplate(*record.who);
    RefuseLinks();
}

void OldLvlSpawnEntity::SaveToNodeTemplate(LvlActSpawnEntityTemplate& record) const {
    record.entity_id = Entity;
    record.team = Team;
    record.spawnPoints = GetIds(spawnPoints);
    record.respawnAfterSeconds = RespawnAfterSeconds;
    record.wayPoints = GetIds(wayPoints);
}

void OldLvlSpawnEntity::PopulateFromNodeTemplate(const LvlActSpawnEntityTemplate& record) {
    // A record without an entity gives 0, the same as a node that was never filled in.
    Entity = record.entity_id.value_or(0);
    Team = record.team;
    RespawnAfterSeconds = record.respawnAfterSeconds;
    RefuseLinks();
}

}  // namespace grindle
