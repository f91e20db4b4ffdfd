/*
 * Turns a layout into objects below a root, and those objects back into a layout. Loading makes
 * the shapes, hands the lists of ids to the root and sets up the nodes in two passes, so that
 * links and parents can be found whatever the order of the records. Saving starts from a copy of
 * the earlier layout and writes over it, matching by uid, which keeps the order and whatever the
 * objects do not carry. A field that the editor is to change has to be handled in both directions,
 * or saving gives back its earlier value.
 */
#include "devtools/leveleditor/level_editor_layout.h"

#include <algorithm>
#include <numeric>

#include "devtools/leveleditor/level_editor_node.h"
#include "devtools/leveleditor/level_editor_shapes.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

template <class Shape, class Record>
void LoadShapes(LevelEditorRoot& root, const List<Box<Record>>& records, PhysicsLayer layer,
                const char* name) {
    for (const auto& record : records) {
        SceneObject& object =
            root.GetEngine().Create(record->name.empty() ? name : record->name, &root.Object());
        object.Add<Shape>().SetShape(*record, layer);
    }
}

// Works in three steps: drops the records whose shape is gone, writes over those that are known,
// appends the new ones. Records 1, 2, 3 and shapes 7, 3, 1 give 1, 3, 7.
template <class Shape, class Record>
void SaveShapes(const std::vector<OldLevelEditorShape*>& shapes, PhysicsLayer layer,
                List<Box<Record>>& records) {
    const auto find = [&](int uid) -> const Shape* {
        for (OldLevelEditorShape* shape : shapes) {
            // The layer has to match as well: a shape that changed its layer is dropped from the
            // old list and appended to that of the new one.
            if (shape->Uid == uid && shape->Layer == layer)
                return dynamic_cast<const Shape*>(shape);
        }
        return nullptr;
    };
    // Must come first, as the next line uses what find returns without asking for null.
    std::erase_if(records, [&](const auto& record) { return !find(record->uid); });
    for (auto& record : records) find(record->uid)->Save(*record);
    for (OldLevelEditorShape* shape : shapes) {
        const auto* typed = dynamic_cast<const Shape*>(shape);
        const bool isKnown = std::ranges::any_of(
            records, [&](const auto& record) { return record->uid == shape->Uid; });
        if (!typed || shape->Layer != layer || isKnown) continue;
        Record record;
        typed->Save(record);
        records.emplace_back(std::move(record));
    }
}

void SaveNodes(LevelEditorRoot& root, WorldLayoutTemplate& layout) {
    LevelEditorSaveContext context{root, layout};
    std::vector<ILevelEditorNode*> nodes = root.AllNodes();
    // A node without a record yet gets the place behind the last one. With 5 and 9 on record, the
    // nodes 9, 12, 5 are saved as 5, 9, 12; the stable sort keeps several new ones in the order
    // they came.
    const auto placeOf = [&](const ILevelEditorNode* node) {
        return std::ranges::find(layout.nodes, node->Uid(), [](const auto& n) { return n->uid; }) -
               layout.nodes.begin();
    };
    std::ranges::stable_sort(nodes, {}, placeOf);
    List<Box<LvlNodeTemplate>> saved;
    for (ILevelEditorNode* node : nodes) {
        if (auto record = node->GetNodeTemplate(context)) saved.push_back(std::move(record));
    }
    // Replaced only at the end, because placeOf searches the earlier nodes during the sort.
    layout.nodes = std::move(saved);
}

// Nodes with those first that others hang from: whoever is moved takes along what hangs from him.
std::vector<size_t> ListParentsFirst(const List<Box<LvlNodeTemplate>>& nodes) {
    // Counts the steps up to a node whose parent is not in the list. For uid 1 without a parent, 2
    // below 3, and 3 below 1, the depths are 1, 3, 2 and the order is 1, 3, 2.
    const auto depthOf = [&](size_t i) {
        // The limit ends the walk where parents form a ring: such nodes get a depth of one more
        // than the number of nodes and come last.
        size_t depth = 0;
        for (auto node = nodes.begin() + static_cast<ptrdiff_t>(i);
             node != nodes.end() && depth <= nodes.size(); ++depth) {
            const int parent = (*node)->parent;
            node = std::ranges::find(nodes, parent, [](const auto& each) { return each->uid; });
        }
        return depth;
    };
    std::vector<size_t> order(nodes.size());
    std::iota(order.begin(), order.end(), size_t{0});
    std::ranges::stable_sort(order, {}, depthOf);
    return order;
}

ShapeIds Read(const List<int32_t>& ids) {
    return {ids.begin(), ids.end()};
}
List<int32_t> Write(const ShapeIds& ids) {
    return {ids.begin(), ids.end()};
}

}  // namespace

void LoadLayout(LevelEditorRoot& root, const WorldLayoutTemplate& layout) {
    for (const auto& layer : layout.layers) {
        LoadShapes<OldLevelEditorCircle>(root, layer->circles, layer->layer, "Circle");
        LoadShapes<OldLevelEditorLine>(root, layer->lines, layer->layer, "Line");
    }
    root.TeamSpawnPoints = Read(layout.teamSpawnPoints);
    root.TeamAreas = Read(layout.teamAreas);
    root.Powerups = Read(layout.powerUps);
    root.ControlZones = Read(layout.controlZones);
    root.TugOfWarPath = layout.tugOfWarPath;
    root.RoundEndPosePosition = layout.roundEndPosePosition;
    root.PathFindingTileSize = WorldViewUtils::TwoDecimalToFloat(layout.pathFindingGridSize2dp);
    // The list is appended to below, and the editor loads into the same root again at each step
    // back.
    root.TeamSpawnPointsByTeamId.clear();
    for (const auto& team : layout.teamSpawnPointsByTeamId) {
        root.TeamSpawnPointsByTeamId.push_back({team->identifierId, Read(team->nodeIds)});
    }
    LevelEditorLoadContext context{root, layout, root.AllNodes()};
    // A copy, since AllNodes grows in the loop while this one must hold only the nodes that were
    // there before.
    const std::vector<ILevelEditorNode*> older = context.AllNodes;
    std::vector<ILevelEditorNode*> nodes;
    for (const auto& record : layout.nodes) {
        const auto known = std::ranges::find(older, record->uid, &ILevelEditorNode::Uid);
        if (known != older.end()) {
            nodes.push_back(*known);
            continue;
        }
        // Every node exists with its uid before the first record is applied, so a link may point
        // to one further down. nodes[i] belongs to layout.nodes[i], which the second pass relies
        // on.
        auto& made = root.GetEngine().Create(record->name, &root.Object()).Add<LevelEditorNode>();
        made.SetUid(record->uid);
        nodes.push_back(&made);
        context.AllNodes.push_back(&made);
    }
    for (const size_t i : ListParentsFirst(layout.nodes)) {
        // A node whose record cannot be applied is logged, and the others are still loaded.
        try {
            nodes[i]->SetNodeTemplate(*layout.nodes[i], context);
        } catch (const Error& error) {
            Logger::InfoCh("editor", nodes[i]->Part().Object().name,
                           "keeps its links:", error.what());
        }
    }
    root.FullRebuildIds();
}

WorldLayoutTemplate SaveLayout(LevelEditorRoot& root, const WorldLayoutTemplate& before) {
    WorldLayoutTemplate layout = before;
    std::vector<OldLevelEditorShape*> shapes;
    root.Object().FindAll(shapes);
    std::erase_if(shapes, [](const OldLevelEditorShape* shape) {
        const auto* circle = dynamic_cast<const OldLevelEditorCircle*>(shape);
        // Such circles are left out before anything is matched, so they are never written to the
        // layout.
        return circle && circle->followsShape;  // that of a test
    });
    for (OldLevelEditorShape* shape : shapes) shape->Refresh();
    for (auto& layer : layout.layers) {
        SaveShapes<OldLevelEditorCircle>(shapes, layer->layer, layer->circles);
        SaveShapes<OldLevelEditorLine>(shapes, layer->layer, layer->lines);
    }
    SaveNodes(root, layout);
    layout.teamSpawnPoints = Write(root.TeamSpawnPoints);
    layout.teamAreas = Write(root.TeamAreas);
    layout.powerUps = Write(root.Powerups);
    layout.controlZones = Write(root.ControlZones);
    layout.tugOfWarPath = root.TugOfWarPath;
    layout.roundEndPosePosition = root.RoundEndPosePosition;
    layout.pathFindingGridSize2dp = WorldViewUtils::FloatToTwoDecimal(root.PathFindingTileSize);
    // Made anew from the root, unlike the shapes, whose records are matched and kept.
    layout.teamSpawnPointsByTeamId.clear();
    for (const TeamSpawnPointByTeamId& team : root.TeamSpawnPointsByTeamId) {
        LvlNodeIdListTemplate list;
        list.identifierId = team.teamId;
        list.nodeIds = Write(team.spawnPoints);
        layout.teamSpawnPointsByTeamId.emplace_back(std::move(list));
    }
    return layout;
}

}  // namespace grindle
