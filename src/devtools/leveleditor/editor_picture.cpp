/*
 * Draws the picture of a level script through Gizmos. DrawNodes gives each node the drawing of its
 * style, a disc and a label, and DrawSelection adds handles around the chosen object. Both set the
 * shared gizmo colour before they draw and leave it changed, so whoever draws next must set its
 * own.
 */
#include "devtools/leveleditor/editor_picture.h"

#include <algorithm>

#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/level_editor_node.h"
#include "devtools/leveleditor/level_editor_node_style.h"
#include "devtools/leveleditor/level_editor_shapes.h"
#include "devtools/leveleditor/old_level_editor_nodes.h"
#include "devtools/leveleditor/physics_tests.h"
#include "engine/objects/scene_object.h"

namespace grindle {

namespace {

// Draws a line on the floor, with the corners that bend inwards.
void DrawOutline(const ILevelEditorLine& line, Colour colour, Gizmos& gizmos) {
    std::vector<glm::vec2> corners;
    for (const glm::vec3 point : line.Points()) corners.emplace_back(point.x, point.z);
    std::ranges::reverse(corners);  // the loops of levels run the other way round
    PhysicsTestUtils::DrawPolyGizmos(corners, colour, gizmos);
}

}  // namespace

// Names of nodes at one place are listed behind each other.
void DrawNodes(const LevelEditorRoot& root, const SceneObject* selected, Gizmos& gizmos) {
    // Each place with the number of labels already put there.
    std::vector<std::pair<glm::vec3, int>> places;
    for (ILevelEditorNode* each : root.AllNodes()) {
        const SceneObject& object = each->Part().Object();
        const bool isSelected = selected == &object;
        auto* node = dynamic_cast<LevelEditorNode*>(each);
        const LvlNodeTemplate* record = node ? node->TypedItem() : nullptr;
        // Nodes that are no LevelEditorNode have no record and are looked up with null; the checks
        // on node below keep the drawing functions of the style from them.
        const LevelEditorNodeStyle& style = LevelEditorNodeMapping::GetNodeStyle(record);
        if (node && style.DrawGizmos) style.DrawGizmos(*node, gizmos);
        if (node && isSelected && style.DrawGizmosSelected) style.DrawGizmosSelected(*node, gizmos);
        const auto* older = dynamic_cast<const OldBaseLevelEditorNode*>(each);
        const std::optional<LabelIcon> label = older ? older->Label() : style.LabelIcon;

        const glm::vec3 place = object.transform.Position();
        // Places are compared exactly, so nodes that are only close to each other do not share a
        // stack.
        auto stack = std::ranges::find(places, place, &std::pair<glm::vec3, int>::first);
        if (stack == places.end()) stack = places.insert(stack, {place, 0});
        // The count goes up after use: labels at one place stand 0.3, 1.4 and 2.5 behind it along
        // z.
        const float behind = 0.3f + 1.1f * static_cast<float>(stack->second++);
        gizmos.colour = ColourOf(label.value_or(LabelIcon::Gray));
        gizmos.Sphere(place, 0.3f);
        // Set after the disc, which keeps the colour of its icon; only the label turns white.
        if (isSelected) gizmos.colour = {1, 1, 1};
        const std::string spawns = record ? DescribeSpawn(*record) : "";
        gizmos.Text(place + glm::vec3(0, 0.1f, behind),
                    object.name + (spawns.empty() ? "" : ": " + spawns), 0.9f);
    }
}

void DrawSelection(const SceneObject& selected, Gizmos& gizmos) {
    constexpr Colour kChosen{1, 0.85f, 0.1f};
    constexpr float kAround = 0.15f;
    constexpr float kNodeSize = 0.7f;
    // Holds for a line and for its points, so selecting one point still shows the handles of all,
    // with that one in white.
    if (const ILevelEditorLine* line = ILevelEditorLine::Find(&selected)) {
        const glm::vec3 top(0, line->Height(), 0);
        for (const SceneObject* point : line->PointObjects()) {
            const glm::vec3 place = point->transform.Position();
            gizmos.colour = point == &selected ? Colour{1, 1, 1} : kChosen;
            gizmos.Text(place + top, "o", 1.2f);
            // The ring has the radius within which FindThingsAt picks the point.
            gizmos.WireSphere(place, ILevelEditorLine::kPointSize);
        }
        if (line->IsClosed()) DrawOutline(*line, kChosen, gizmos);
        return;
    }
    gizmos.colour = kChosen;
    const auto* circle = selected.Get<OldLevelEditorCircle>();
    const glm::vec3 place = selected.transform.Position();
    // A circle gets a ring just outside its own edge, at 2.15 for a radius of 2.
    gizmos.WireSphere(place, circle ? circle->radius + kAround : kNodeSize);
    gizmos.Line(place, place + selected.transform.Forward());
}

}  // namespace grindle
