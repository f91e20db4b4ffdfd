// Which node is made for which template.
#include "foundation/core/errors.h"
#include "simulation/level/nodes/action_nodes.h"
#include "simulation/level/nodes/area_nodes.h"
#include "simulation/level/nodes/escort_node.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/objective_nodes.h"
#include "simulation/level/nodes/shape_nodes.h"
#include "simulation/level/nodes/spawn_entity_node.h"
#include "simulation/level/nodes/trigger_nodes.h"
#include "simulation/level/nodes/tutorial_nodes.h"
#include "simulation/level/nodes/view_nodes.h"
#include "simulation/level/nodes/world_nodes.h"

namespace grindle {
namespace {

// Ties a template's record type to the function that makes its node. Both members are plain
// pointers, which lets the whole table be constexpr.
struct Kind {
    // Compared by address, not by name, so a type must be represented by one single object.
    const RecordType* type;
    std::unique_ptr<LevelNode> (*make)(const LvlNodeTemplate& node);
};
// One entry for each pair of node and template. The lambda captures nothing and so converts to the
// plain function pointer in make. Node needs a constructor that accepts a const Template&.
template <class Node, class Template>
constexpr Kind KindOf{
    &Template::kType, [](const LvlNodeTemplate& node) {
        // The cast is unchecked. It holds because CreateLevelNode calls make only after the record
        // type has matched.
        return std::unique_ptr<LevelNode>(new Node(static_cast<const Template&>(node)));
    }};

// A new kind of node needs a line here, or CreateLevelNode throws for its template. The names need
// not agree: LvlOnEntityRemovedTemplate makes a LvlOnEntityDeathNode. If a type were listed twice,
// the first entry would win.
constexpr Kind kKinds[] = {
    KindOf<LvlBasicNode, LvlBasicNodeTemplate>,
    KindOf<LvlObjectiveNode, LvlObjectiveTemplate>,
    KindOf<LvlShapeCircleNode, LvlShapeCircleTemplate>,
    KindOf<LvlShapeLineNode, LvlShapeLineTemplate>,
    KindOf<LvlOnInitNode, LvlOnInitTemplate>,
    KindOf<LvlOnEntityCreateNode, LvlOnEntityCreateTemplate>,
    KindOf<LvlOnEntityDeathNode, LvlOnEntityRemovedTemplate>,
    KindOf<LvlOnEntityAbilityNode, LvlOnEntityAbilityTemplate>,
    KindOf<LvlOnEnterAreaNode, LvlOnEnterAreaTemplate>,
    KindOf<LvlOnControlZoneNode, LvlOnControlZoneTemplate>,
    KindOf<LvlWithinAreaNode, LvlWithinAreaTemplate>,
    KindOf<LvlActSpawnEntityNode, LvlActSpawnEntityTemplate>,
    KindOf<LvlActSpawnPrototypeNode, LvlActSpawnPrototypeTemplate>,
    KindOf<LvlActTextDialogNode, LvlActTextDialogTemplate>,
    KindOf<LvlActWaitNode, LvlActWaitTemplate>,
    KindOf<LvlActGiveEffectNode, LvlActGiveEffectTemplate>,
    KindOf<LvlActEndLevelNode, LvlActEndLevelTemplate>,
    KindOf<LvlActTeamScoreNode, LvlActTeamScoreTemplate>,
    KindOf<LvlActEnableDisableNode, LvlActEnableDisableNodeTemplate>,
    KindOf<LvlActAnalyticNode, LvlActAnalyticTemplate>,
    KindOf<LvlActCounterNode, LvlActCounterTemplate>,
    KindOf<LvlActSoundNode, LvlActSoundTemplate>,
    KindOf<LvlActPrototypeMessageNode, LvlActPrototypeMessageTemplate>,
    KindOf<LvlActSpeechBubbleNode, LvlActSpeechBubbleTemplate>,
    KindOf<LvlActAreaEffectNode, LvlActAreaEffectTemplate>,
    KindOf<LvlActFullTextUINode, LvlActFullTextUITemplate>,
    KindOf<LvlActResetLevelNode, LvlActResetLevelTemplate>,
    KindOf<LvlPickupFlagSpawnNode, LvlPickupFlagSpawnTemplate>,
    KindOf<LvlTutorialPayloadNode, LvlTutorialPayLoadTemplate>,
    KindOf<LvlTutorialDeathmatchFlagNode, LvlTutorialDeathmatchTemplate>,
    KindOf<LvlTutorialWaitForUserHeroChoiceNode, LvlTutorialWaitForUserHeroChoiceTemplate>,
    KindOf<LvlTutorialControlZonesNode, LvlTutorialControlZonesTemplate>,
    KindOf<LvlAiObjectiveLocationNode, LvlAiObjectiveLocationTemplate>,
    KindOf<LvlScoreStatNode, LvlScoreStatTemplate>,
    KindOf<LvlStoreValueNode, LvlStoreValueTemplate>,
    KindOf<LvlModesEscortNode, LvlModesEscortTemplate>,
};

}  // namespace

// The caller owns the node, but the node keeps a reference to its template, which therefore has to
// outlive it.
std::unique_ptr<LevelNode> CreateLevelNode(const LvlNodeTemplate& node) {
    for (const Kind& kind : kKinds) {
        // The match is exact, so a template is not made into the node of a base type. An
        // LvlOnInitTemplate passes four entries and stops at the fifth.
        if (kind.type == &node.Type()) return kind.make(node);
    }
    // Throwing here means that an unlisted type stops the creation instead of giving the caller a
    // null node.
    throw ArgumentError("Unknown node type " + node.Type().FullName());
}

}  // namespace grindle
