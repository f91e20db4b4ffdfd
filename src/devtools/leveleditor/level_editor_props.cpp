/*
 * Gives bodies to script nodes that are shapes, read from the record of the node on the same
 * object. A circle is drawn straight from its record. A line goes both ways: NodeDataChanged turns
 * the record's points into child objects, and each late update writes the places of those children
 * back. The record therefore has to be loaded into children before the first late update, and
 * later changes to its points need NodeDataChanged, or the children overwrite them.
 */
#include "devtools/leveleditor/level_editor_props.h"

#include <algorithm>
#include <iterator>

#include "config/gameplay/layout.h"
#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/level_editor_shapes.h"
#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// The height of a shape: triggers of scripts are lower than those of the level.
float HeightOf(const SceneObject& object, PhysicsLayer layer) {
    const float height = layer == PhysicsLayer::Trigger ? 0.3f : GetHeight(layer);
    return GetHeight(GetComponentInParents<LevelEditorRoot>(object, true),
                     LevelEditorRoot::ColourOf(layer, true), height);
}

// Whether a child is a point of the line: other nodes may hang from this one, too.
bool IsPoint(const SceneObject* object) {
    return !object->Get<LevelEditorNode>();
}

}  // namespace

void LevelEditorPropCircleShape::Draw(DrawList& list) {
    const auto* record = NodeTemplate();
    if (!record) return;
    const float radius = WorldViewUtils::TwoDecimalToFloat(record->radius2dp);
    const glm::vec3 place = Object().transform.Position();
    // A circle without a radius would be invisible, so it gets a red ball to be found by.
    if (radius > 0) {
        return DrawPillar(list, place, radius, HeightOf(Object(), record->layer),
                          LevelEditorRoot::ColourOf(record->layer, true));
    }
    Gizmos gizmos(list);
    gizmos.colour = {1, 0, 0};
    gizmos.Sphere(place, 0.5f);
}

void LevelEditorPropLineShape::RedrawViewFromData() {
    // A copy, as destroying a child changes the list that is gone through.
    const std::vector<SceneObject*> old(Object().Children().begin(), Object().Children().end());
    for (SceneObject* child : old) {
        if (IsPoint(child)) child->DestroyNow();
    }
    const auto* record = NodeTemplate();
    if (!record) return;
    for (const auto& edge : record->points) {
        SceneObject& point =
            GetEngine().Create(std::to_string(Object().Children().size()), &Object());
        point.transform.SetPosition(WorldViewUtils::TwoDecimalToVector3(edge->x2dp, edge->y2dp));
    }
}

std::vector<SceneObject*> LevelEditorPropLineShape::PointObjects() const {
    std::vector<SceneObject*> points;
    // Keeps the order of the children, which is the order of the points along the line.
    std::ranges::copy_if(Object().Children(), std::back_inserter(points), &IsPoint);
    return points;
}

bool LevelEditorPropLineShape::IsClosed() const {
    const auto* record = NodeTemplate();
    return record && record->closed;
}

float LevelEditorPropLineShape::HalfWidth() const {
    const auto* record = NodeTemplate();
    return record ? WorldViewUtils::TwoDecimalToFloat(record->radius2dp) : 0;
}

float LevelEditorPropLineShape::Height() const {
    const auto* record = NodeTemplate();
    return record ? HeightOf(Object(), record->layer) : 0;
}

void LevelEditorPropLineShape::SaveDataFromView() {
    auto* record = NodeTemplate();
    if (!record) return;
    const std::vector<glm::vec3> points = Points();
    // Follows the scene in both directions: points that were added or deleted there change the
    // length of the record, too.
    record->points.resize(points.size());
    for (size_t i = 0; i < points.size(); ++i) {
        PhysicsLineEdge& edge = record->points[i].Make();
        edge.x2dp = WorldViewUtils::FloatToTwoDecimal(points[i].x);
        // The level is flat: y in the record is z in the scene, and the height of a point is
        // dropped.
        edge.y2dp = WorldViewUtils::FloatToTwoDecimal(points[i].z);
    }
}

void LevelEditorPropLineShape::Draw(DrawList& list) {
    const auto* record = NodeTemplate();
    if (!record) return;
    DrawLine(list, Points(), record->closed, HalfWidth(), Height(),
             LevelEditorRoot::ColourOf(record->layer, true));
}

}  // namespace grindle
