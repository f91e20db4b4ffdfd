/*
 * Runs path searches and test objects over the shapes of one scene. The toggles only flip state,
 * and the next Draw builds the grid if it is missing and either the grid or a path is wanted.
 * Adding a path end rebuilds the grid at once, and with two ends the path is searched anew. The
 * test circle and the capsule are objects below the root's own, held weakly here.
 */
#include "devtools/leveleditor/level_editor_tools.h"

#include "devtools/leveleditor/editor_drawing.h"
#include "devtools/leveleditor/level_editor_root.h"
#include "engine/frame/engine.h"
#include "foundation/utils/lists.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

// --- Where bots can walk

void LevelEditorTools::MakeGrid() {
    std::vector<FVector> starts;
    std::vector<OldLevelEditorShape*> shapes;
    root_.Object().FindAll(shapes);
    for (OldLevelEditorShape* shape : shapes) {
        // Every shape is refreshed before the skip below, so the world that the grid is built from
        // matches the whole scene and not just its spawn points.
        shape->Refresh();
        if (!Contains(root_.TeamSpawnPoints, shape->Uid)) continue;
        starts.push_back(WorldViewUtils::ToVectorXZ(shape->Object().transform.Position()));
    }
    // Without a spawn point one default place is used, so the grid never gets an empty list.
    if (starts.empty()) starts.emplace_back();
    grid_.emplace(root_.World(), starts, root_.PathFindingTileSize);
    path_.clear();
    if (pathEnds_.size() == 2) path_ = grid_->FindPath(pathEnds_[0], pathEnds_[1]);
}

void LevelEditorTools::TogglePath() {
    asksPath_ = !asksPath_;
    pathEnds_.clear();
    path_.clear();
}

void LevelEditorTools::AddPathEnd(glm::vec3 place) {
    // A third place starts a new pair: after A and B, adding C leaves only C, and there is no path
    // until the next place.
    if (pathEnds_.size() == 2) pathEnds_.clear();
    pathEnds_.push_back(place);
    MakeGrid();
}

// --- What runs into what

std::string LevelEditorTools::TestCircle() const {
    if (!testCircle_) return "";
    return testCircle_->onionSteps > 0 ? "steps" : "cast";
}

void LevelEditorTools::ChangeTestCircle(glm::vec3 place) {
    if (testCircle_ && testCircle_->onionSteps > 0) {
        testCircle_->onionSteps = 0;
        return;
    }
    if (testCircle_) return testCircle_->Object().DestroyNow();
    SceneObject& object = root_.GetEngine().Create("TestCircle", &root_.Object());
    object.transform.SetPosition(place);
    auto& circle = object.Add<OldLevelEditorCircle>();
    circle.Layer = PhysicsLayer::Entity;
    circle.radius = 0.6f;
    // This runs while the object still leads, so the shape starts at the given place; the object
    // follows the shape only from the next line on.
    circle.Refresh();
    circle.followsShape = true;
    testCircle_ = &object.Add<PhysicsTestController>();
}

void LevelEditorTools::ToggleCapsule(glm::vec3 place) {
    if (capsule_) return capsule_->Object().DestroyNow();
    SceneObject& object = root_.GetEngine().Create("CapsuleTest", &root_.Object());
    object.transform.SetPosition(place);
    capsule_ = &object.Add<CapsuleTestTester>();
}

bool LevelEditorTools::Owns(const SceneObject* object) const {
    return object && ((testCircle_ && &testCircle_->Object() == object) ||
                      (capsule_ && &capsule_->Object() == object));
}

void LevelEditorTools::Draw(Gizmos& gizmos) {
    if (!grid_ && (showsGrid_ || asksPath_)) MakeGrid();
    if (showsGrid_) grid_->DrawPathFinding(gizmos);
    gizmos.colour = {1, 1, 1};
    for (size_t i = 1; i < path_.size(); ++i) gizmos.Line(path_[i - 1], path_[i]);
    for (const glm::vec3 end : pathEnds_) gizmos.WireSphere(end, 0.5f);
    if (testCircle_) testCircle_->DrawGizmos(gizmos);
    if (capsule_) capsule_->DrawGizmos(gizmos);
}

}  // namespace grindle
