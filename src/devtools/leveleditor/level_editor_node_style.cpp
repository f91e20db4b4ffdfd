/*
 * Decides how each kind of script node looks in the level editor and puts that look onto the
 * node's object. A table keyed by the static type of a record gives a label colour, functions that
 * draw links and the class of a body part; it is built on the first lookup and shared from then
 * on. Drawing goes from the uids in a record through the root's index to the objects they stand
 * for, so links follow nodes that move. ApplyStyle settles the name first, then leaves at most one
 * body part and tells it to read the record.
 */
#include "devtools/leveleditor/level_editor_node_style.h"

#include <algorithm>
#include <cctype>
#include <map>

#include "config/gameplay/entities.h"
#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_nodes_modes.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "config/gameplay/level_nodes_triggers.h"
#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/level_editor_node.h"
#include "devtools/leveleditor/level_editor_props.h"

namespace grindle {
namespace {

constexpr Colour kRed{1, 0, 0};
constexpr Colour kGreen{0, 1, 0};
constexpr Colour kBlue{0.25f, 0.5f, 1};
constexpr Colour kCyan{0, 1, 1};

// Gives null both when the node has no root and when the root knows no such uid; callers treat the
// two alike, as a missing target.
const SceneObject* FindTarget(const LevelEditorNode& node, int uid) {
    LevelEditorRoot* root = node.Root();
    ILevelEditorNode* target = root ? root->GetNode(uid) : nullptr;
    return target ? &target->Part().Object() : nullptr;
}

// A large dot at a node that names what is not there.
void DrawPoints(const LevelEditorNode& node, const List<int32_t>& ids, Gizmos& gizmos,
                const Colour& colour) {
    const glm::vec3 from = node.Object().transform.Position();
    bool isMissing = false;
    gizmos.colour = colour;
    for (const int uid : ids) {
        const SceneObject* target = FindTarget(node, uid);
        if (target) gizmos.Arrow(from, target->transform.Position());
        // Only noted here, so that several missing uids still give a single dot, drawn after the
        // arrows because it changes the colour.
        isMissing |= !target;
    }
    if (!isMissing) return;
    gizmos.colour = kRed.WithAlpha(0.5f);
    gizmos.Sphere(from, 3);
}
void DrawPoints(const LevelEditorNode& node, const Box<LvlOnEventActionTemplate>& action,
                Gizmos& gizmos, const Colour& colour) {
    // A node without an action draws nothing, not even the dot for a missing target.
    if (action) DrawPoints(node, action->triggers, gizmos, colour);
}

// Draws arrows from one node to the next.
void DrawChain(const LevelEditorNode& node, const List<int32_t>& ids, Gizmos& gizmos,
               const Colour& colour) {
    glm::vec3 from = node.Object().transform.Position();
    bool isMissing = false;
    gizmos.colour = colour;
    for (const int uid : ids) {
        const SceneObject* target = FindTarget(node, uid);
        isMissing |= !target;
        // A missing uid is left out and the chain closes over the gap: for {4, 9, 6} without a
        // node 9, lines go from the node to 4 and from 4 to 6. As "from" has moved on by then, the
        // dot ends up at 6, the last point reached.
        if (!target) continue;
        gizmos.Line(from, target->transform.Position());
        from = target->transform.Position();
    }
    if (!isMissing) return;
    gizmos.colour = kRed.WithAlpha(0.5f);
    gizmos.Sphere(from, 1);
}

// Draws with the record of the node, which is of that kind.
template <class T, class Action>
LevelEditorNodeStyle::Draw With(Action action) {
    // Keeps its own copy of the action, as the function outlives this call in the table. The test
    // of the type lets the action rely on the fields of T.
    return [action](LevelEditorNode& node, Gizmos& gizmos) {
        if (const auto* record = As<T>(node.TypedItem())) action(node, *record, gizmos);
    };
}

using Styles = std::map<const RecordType*, LevelEditorNodeStyle>;

Styles RegisterStyles() {
    using Node = const LevelEditorNode&;
    // The address of a kType is the key, so a style holds for that very type and not for types
    // derived from it. Fields that are not named keep their defaults: no icon, an empty function,
    // no part.
    Styles styles;
    styles[&LvlShapeCircleTemplate::kType] = {.PropComponent =
                                                  &kComponentClass<LevelEditorPropCircleShape>};
    styles[&LvlShapeLineTemplate::kType] = {.PropComponent =
                                                &kComponentClass<LevelEditorPropLineShape>};
    styles[&LvlOnEnterAreaTemplate::kType] = {
        .LabelIcon = LabelIcon::Green,
        .DrawGizmosSelected =
            With<LvlOnEnterAreaTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                DrawPoints(node, record.areas, gizmos, kBlue);
                DrawPoints(node, record.action, gizmos, kGreen);
            })};
    styles[&LvlActAreaEffectTemplate::kType] = {
        .DrawGizmosSelected =
            With<LvlActAreaEffectTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                DrawPoints(node, record.areas, gizmos, kBlue);
            })};
    styles[&LvlOnControlZoneTemplate::kType] = {
        .DrawGizmos =
            With<LvlOnControlZoneTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                gizmos.colour = kBlue;
                // The record counts in hundredths: 250 gives a radius of 2.5. The cast comes
                // before the division, or the decimals would be lost.
                gizmos.WireSphere(node.Object().transform.Position(),
                                  static_cast<float>(record.radius2dp) / 100);
            })};
    styles[&LvlWithinAreaTemplate::kType] = {
        .DrawGizmos =
            With<LvlWithinAreaTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                // The single area is put into a list to share the arrows and the dot for missing
                // targets; an area of 0 gets the dot, as the root gives out uids from 1 up.
                DrawPoints(node, List<int32_t>{record.area}, gizmos, kBlue);
                DrawPoints(node, record.action, gizmos, kBlue);
            })};
    styles[&LvlObjectiveTemplate::kType] = {.LabelIcon = LabelIcon::Green};
    styles[&LvlActSpawnEntityTemplate::kType] = {
        .DrawGizmosSelected =
            With<LvlActSpawnEntityTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                DrawPoints(node, record.spawnPoints, gizmos, kBlue);
                DrawChain(node, record.wayPoints, gizmos, kGreen);
            }),
        .PropComponent = &kComponentClass<LevelEditorPropSpawnEntity>};
    styles[&LvlScoreStatTemplate::kType] = {
        .LabelIcon = LabelIcon::Green,
        .DrawGizmosSelected =
            With<LvlScoreStatTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                DrawPoints(node, record.triggers, gizmos, kBlue);
            })};
    styles[&LvlActSpawnPrototypeTemplate::kType] = {
        .PropComponent = &kComponentClass<LevelEditorPropSpawnPrototype>};
    styles[&LvlStoreValueTemplate::kType] = {
        .DrawGizmos =
            With<LvlStoreValueTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                DrawPoints(node, record.triggerStartsPerTeam, gizmos, kGreen);
                DrawPoints(node, record.scoreAction, gizmos, kBlue);
            })};
    // One generic function serves several kinds: With calls it with the type of each, which needs
    // no more than an "action" that DrawPoints takes.
    const auto drawAction = [](Node node, const auto& record, Gizmos& gizmos) {
        DrawPoints(node, record.action, gizmos, kBlue);
    };
    styles[&LvlOnInitTemplate::kType] = {.DrawGizmos = With<LvlOnInitTemplate>(drawAction)};
    styles[&LvlActWaitTemplate::kType] = {.DrawGizmos = With<LvlActWaitTemplate>(drawAction)};
    styles[&LvlOnEntityAbilityTemplate::kType] = {.DrawGizmos =
                                                      With<LvlOnEntityAbilityTemplate>(drawAction)};
    styles[&LvlPickupFlagSpawnTemplate::kType] = {
        .DrawGizmos =
            With<LvlPickupFlagSpawnTemplate>([](Node node, const auto& record, Gizmos& gizmos) {
                DrawPoints(node, record.actionsOnDropScore, gizmos, kBlue);
                for (const int trigger : {record.spawnTrigger, record.spawnCloneFlagTrigger}) {
                    // Here 0 stands for "no trigger". Without this test each unset trigger would
                    // look like a missing target and get a red dot.
                    if (trigger != 0) DrawPoints(node, List<int32_t>{trigger}, gizmos, kBlue);
                }
            })};
    styles[&LvlActEnableDisableNodeTemplate::kType] = {
        .DrawGizmos = With<LvlActEnableDisableNodeTemplate>(
            [](Node node, const auto& record, Gizmos& gizmos) {
                DrawPoints(node, record.enables, gizmos, kCyan);
                DrawPoints(node, record.disables, gizmos, kRed);
            })};
    return styles;
}

// Cuts the part off the start or the end of the name, whatever its case, and tells whether it was
// there. A name without it stays as it is.
bool TakeAway(std::string& name, std::string_view part, bool atEnd) {
    // Has to come first: for a shorter name the subtraction below would wrap around to a huge
    // position.
    if (name.size() < part.size()) return false;
    const size_t begin = atEnd ? name.size() - part.size() : 0;
    const bool fits =
        std::ranges::equal(std::string_view(name).substr(begin, part.size()), part,
                           [](char a, char b) { return std::tolower(a) == std::tolower(b); });
    if (fits) name.erase(begin, part.size());
    return fits;
}

}  // namespace

Colour ColourOf(LabelIcon icon) {
    // In the order of LabelIcon, whose value is the index: Green is 3 and gives 0x70E060. An icon
    // that is added or moved there needs the same change here.
    constexpr uint32_t kColours[] = {0xB8BCC8, 0x5AA0FF, 0x38D0C0, 0x70E060,
                                     0xFFE040, 0xFFA030, 0xFF6060, 0xC080FF};
    return Colour::Hex(kColours[static_cast<size_t>(icon)]);
}

std::string LevelEditorNodeStyle::GetDefaultNameFor(const RecordType& type) {
    std::string name(type.name);
    TakeAway(name, "lvl", false);
    TakeAway(name, "template", true);
    return name;
}

void LevelEditorNodeStyle::ApplyStyle(LevelEditorNode& node) const {
    SceneObject& object = node.Object();
    LvlNodeTemplate* record = node.TypedItem();
    // The name goes into the record and not only onto the object, so from here on the record
    // carries it like one that was typed in.
    if (record && record->name.empty()) record->name = GetDefaultNameFor(record->Type());
    object.name = record ? record->name : "-Empty Node-";
    // One part of the right kind stays, and all others go.
    ILevelEditorNodeProp* kept = nullptr;
    // A copy, because removing parts changes the object's own list while the loop goes through it.
    const std::vector<Component*> parts(object.Components().begin(), object.Components().end());
    for (Component* part : parts) {
        auto* prop = dynamic_cast<ILevelEditorNodeProp*>(part);
        if (!prop) continue;
        // Compares the exact class. A second part of the right class goes as well, and a style
        // without a part matches none, so that all props go.
        if (!kept && &part->Class() == PropComponent) {
            kept = prop;
        } else {
            part->Remove();
        }
    }
    if (!kept && PropComponent)
        kept = dynamic_cast<ILevelEditorNodeProp*>(&object.Add(*PropComponent));
    // Both a kept and a new part are told. A line builds its points only now; before that it has
    // none, and its next late update would write an empty line into the record.
    if (kept) kept->NodeDataChanged();
}

const LevelEditorNodeStyle& LevelEditorNodeMapping::GetNodeStyle(const LvlNodeTemplate* node) {
    // These live until the program ends, so callers may hold on to the reference they get.
    static const LevelEditorNodeStyle nullStyle{.LabelIcon = LabelIcon::Yellow};
    static const LevelEditorNodeStyle defaultStyle{.LabelIcon = LabelIcon::Gray};
    static const Styles styles = RegisterStyles();
    // Must stay ahead of the lookup, which asks the node for its type.
    if (!node) return nullStyle;
    const auto found = styles.find(&node->Type());
    return found == styles.end() ? defaultStyle : found->second;
}

std::string DescribeSpawn(const LvlNodeTemplate& node) {
    if (const auto* spawn = As<LvlActSpawnEntityTemplate>(&node)) {
        // An entity that can't be found reads "nobody"; kinds that spawn nothing give an empty
        // text at the end.
        return spawn->entity() ? spawn->entity()->idLabel : "nobody";
    }
    if (const auto* spawn = As<LvlActSpawnPrototypeTemplate>(&node)) return spawn->prototype_id;
    return {};
}

}  // namespace grindle
