/*
 * Keeps the record of a node and its object in the scene in step. Loading copies the record and
 * sets name, parent and pose from it; saving reads these back from the object first and then hands
 * out a copy.
 */
#include "devtools/leveleditor/level_editor_node.h"

#include <cmath>

#include "devtools/leveleditor/level_editor_node_style.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

LevelEditorRoot* LevelEditorNode::Root() const {
    return GetComponentInParents<LevelEditorRoot>(Object(), true);
}

void LevelEditorNode::SetUid(int uid) {
    uid_ = uid;
    if (LvlNodeTemplate* record = TypedItem()) record->uid = uid;
}

Box<LvlNodeTemplate> LevelEditorNode::GetNodeTemplate(LevelEditorSaveContext&) {
    UpdateNodeTemplate();
    const LvlNodeTemplate* record = TypedItem();
    if (!record) return {};
    // Copied by the function of its own type, so that the fields of the derived record come along.
    Box<LvlNodeTemplate> copy(AnyBox(record->Type().functions.copy(*record)));
    // A name that goes without saying is not written down.
    if (isNamedByKind_ && copy->name == LevelEditorNodeStyle::GetDefaultNameFor(copy->Type())) {
        copy->name.clear();
    }
    return copy;
}

void LevelEditorNode::UpdateNodeTemplate() {
    LvlNodeTemplate* record = TypedItem();
    if (!record) return;
    const SceneObject* above = Object().Parent();
    // The search begins above the object, so that the node does not find itself.
    const auto* parent = above ? GetComponentInParents<ILevelEditorNode>(*above, true) : nullptr;
    record->parent = parent ? parent->Uid() : 0;
    record->uid = uid_;
    const glm::vec3 place = Object().transform.Position();
    record->x2dp = WorldViewUtils::FloatToTwoDecimal(place.x);
    record->y2dp = WorldViewUtils::FloatToTwoDecimal(place.z);
    const float heading = ToEuler(Object().transform.Rotation()).y;
    // In tenths of a degree, rounded: 90.04 gives 900, and a full turn of 3600 becomes 0. Negative
    // headings stay negative.
    record->rotation1dp = static_cast<int>(std::lrint(heading * 10)) % 3600;
    record->name = Object().name;
}

void LevelEditorNode::SetNodeTemplate(const LvlNodeTemplate& node,
                                      LevelEditorLoadContext& context) {
    SaveToJsonBlob(AnyBox(node.Type().functions.copy(node)));
    SetUid(node.uid);
    Object().name = node.name;
    ILevelEditorNode* parent = node.parent != 0 ? context.FindNodeFromId(node.parent) : nullptr;
    // The parent comes before the pose, which is set last and so holds whatever the node hangs
    // from.
    SetParentLocal(Object(), parent ? parent->Part().Object() : context.ScenoWorld.Object());
    Object().transform.SetPose(WorldViewUtils::TwoDecimalToVector3(node.x2dp, node.y2dp),
                               FromEuler({0, static_cast<float>(node.rotation1dp) / 10, 0}));
    isNamedByKind_ = node.name.empty();
    ApplyStyle();
}

void LevelEditorNode::ApplyStyle() {
    LevelEditorNodeMapping::GetNodeStyle(TypedItem()).ApplyStyle(*this);
}

}  // namespace grindle
