/*
 * Takes level scenes through the editor and back. LevelSceneSource reads a file into a layout,
 * LoadLayout builds scene objects below a root, SaveLayout turns them into a layout again, and
 * TextWith writes the difference between two layouts into the text of the file. Some tests run
 * that whole path on the scenes under content, found relative to the working directory, and others
 * build a few nodes by hand to check uids, rounding, parents and points.
 */
#include "devtools/leveleditor/level_editor.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "app/config/config.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "devtools/leveleditor/level_editor_layout.h"
#include "devtools/leveleditor/level_editor_line.h"
#include "devtools/leveleditor/level_editor_node.h"
#include "devtools/leveleditor/level_editor_node_style.h"
#include "devtools/leveleditor/level_editor_shapes.h"
#include "devtools/leveleditor/old_level_editor_nodes.h"
#include "engine/frame/engine.h"
#include "engine/math/chance.h"
#include "engine/math/rotation.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/platform/packed_resources.h"
#include "protostore/json/tessel_json.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"
#include "support/captured_log.h"
#include "support/loaded_config.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// The engine is declared before root because root refers to an object that the engine creates.
// Nodes from AddNode hang below root but are not entered in layout_.
class LevelEditorTest : public testing::Test {
  protected:
    // The uid arrives in a record through SetNodeTemplate. Zero stands for a node that has no uid
    // yet, and nothing here stops two nodes from having the same one.
    LevelEditorNode& AddNode(int uid, const char* name = "") {
        auto& node = engine_.Create("node", &root.Object()).Add<LevelEditorNode>();
        LvlBasicNodeTemplate record;
        record.uid = uid;
        record.name = name;
        LevelEditorLoadContext context{root, layout_, {}};
        node.SetNodeTemplate(record, context);
        return node;
    }
    Engine engine_;
    LevelEditorRoot& root = engine_.Create("root").Add<LevelEditorRoot>();
    WorldLayoutTemplate layout_;
};

std::string ReadText(const fs::path& file) {
    const auto bytes = ReadWholeFile(file).value();
    return {bytes.begin(), bytes.end()};
}

// Copies one record of a list, removes one and moves one, or not.
template <class Record>
void ChangeList(List<Box<Record>>& list, Chance& chance, int uid) {
    // The result is used as an index, so the upper end of Range is exclusive and the list must not
    // be empty. The size is read at each call and thus counts a record that was just added.
    const auto any = [&] { return chance.Range(0, static_cast<int>(list.size())); };
    // The copy gets the uid of the caller, since two records with one uid could not be told apart.
    if (!list.empty() && chance.Range(0, 2) == 0) {
        Box<Record> copy = list[static_cast<size_t>(any())];
        copy->uid = uid;
        list.push_back(std::move(copy));
    }
    // This may remove the last record, which is why the next line asks again whether the list is
    // empty. A list that still has records gets a longer name in one of them on every call.
    if (!list.empty() && chance.Range(0, 3) == 0) list.erase(list.begin() + any());
    if (!list.empty()) list[static_cast<size_t>(any())]->name += "x";
}

// Every scene of the game goes through the editor and comes out as it was.
TEST_F(LevelEditorTest, ScenesThatNobodyChangedStayTheSame) {
    const PackedResources resources;
    Config config(resources);
    for (const auto& scene : config.Game.Data().levelScenes) {
        const LevelSceneSource source("content/game/scenes/" + scene->id + ".json", scene->id);
        const WorldLayoutTemplate layout = source.Read();
        // Each scene has a root of its own, so that uids of one scene do not meet those of
        // another.
        auto& own = engine_.Create("scene").Add<LevelEditorRoot>();
        LoadLayout(own, layout);
        // A frame between loading and saving lets the components update, which must not alter what
        // is saved.
        engine_.RunFrame(0.1);
        // The comparison is on the text of the file, so a changed space or remark fails as well as
        // a changed value.
        EXPECT_EQ(source.TextWith(layout, SaveLayout(own, layout)), ReadText(source.File()));
        own.Object().DestroyNow();
    }
}

TEST_F(LevelEditorTest, AMovedWallChangesItsPointsAlone) {
    const LevelSceneSource source("content/game/scenes/ring.json", "ring");
    const WorldLayoutTemplate layout = source.Read();
    LoadLayout(root, layout);
    std::vector<OldLevelEditorLine*> lines;
    root.Object().FindAll(lines);
    // The scene must have a line with uid 1002, because the result of the search is dereferenced
    // at once.
    OldLevelEditorLine& wall = **std::ranges::find(lines, 1002, &OldLevelEditorLine::Uid);
    // Half a unit is 50 hundredths, so a point saved at -700 comes out at -650.
    wall.Object().transform.SetPosition({0.5f, 0, 0});
    const std::string before = ReadText(source.File());
    const WorldLayoutTemplate moved = SaveLayout(root, layout);
    const std::string after = source.TextWith(layout, moved);
    ASSERT_EQ(after.size(), before.size());  // -700 has become -650, and so on
    EXPECT_NE(after.find(R"({"x2dp": -650, "y2dp": 500}, {"x2dp": -650, "y2dp": 700})"),
              std::string::npos);
    // Both texts have the same length here, so they can be compared place by place. From -700 to
    // -650 two characters differ, which makes 8 enough for four points.
    int changed = 0;
    for (size_t i = 0; i < after.size(); ++i) changed += after[i] != before[i];
    EXPECT_LE(changed, 8);
    // Heroes run into the moved block where it stands now.
    const auto isBlocked = [](const WorldLayoutTemplate& scene, int x) {
        // A new world for each question holds nothing but the shapes of the given layout.
        PhysicsWorld world;
        world.AddFromConfig(scene);
        // The circle has a radius of 0.05 and lies at a height of 600, between the wall points at
        // 500 and 700.
        return world.TestCircle(FVector::FromTwoDecimal(x, 600), FixedNumber::FromTwoDecimal(5),
                                PhysicsUtils::WalkCollisionMask);
    };
    // The left edge moves from -700 to -650. The spot at -700 becomes free by that, and the one at
    // -460, just right of the old wall, is covered.
    EXPECT_TRUE(isBlocked(layout, -700) && !isBlocked(layout, -460));
    EXPECT_TRUE(isBlocked(moved, -460) && !isBlocked(moved, -700));
}

// Whatever is done to a scene, its file has it afterwards.
TEST_F(LevelEditorTest, WhatIsSavedIsWhatTheSceneHas) {
    // The scenes are copied here first, so the random changes never reach the files of the game.
    const TemporaryFolder folder;
    Chance chance(5);
    // Gives the record inside the box, not the box. The list must not be empty, as the range of
    // the index would be.
    const auto pick = [&](auto& list) -> auto& {
        return *list[static_cast<size_t>(chance.Range(0, static_cast<int>(list.size())))];
    };
    for (const auto& entry : fs::directory_iterator("content/game/scenes")) {
        const fs::path file = folder.Path() / entry.path().filename();
        fs::copy(entry.path(), file);
        const LevelSceneSource source(file, entry.path().stem().string());
        WorldLayoutTemplate before = source.Read();
        // Each step patches the text that the step before it has written, so one file goes through
        // 25 patches of three rounds of changes each.
        for (int step = 0; step < 25; ++step) {
            WorldLayoutTemplate now = before;
            for (int change = 0; change < 3; ++change) {
                if (!now.layers.empty()) {
                    auto& layer = pick(now.layers);
                    // Circles, lines and nodes count from different thousands, and step * 10 +
                    // change stays at 242 or less. No two added records can therefore get the same
                    // uid.
                    ChangeList(layer.circles, chance, 5000 + step * 10 + change);
                    ChangeList(layer.lines, chance, 6000 + step * 10 + change);
                    if (!layer.lines.empty()) {
                        auto& edges = pick(layer.lines).edges;
                        // Doubles the first edge right behind itself, so the patch has to cope
                        // with equal neighbours. The list needs at least one edge for begin() + 1
                        // to be valid.
                        if (chance.Range(0, 2) == 0) edges.insert(edges.begin() + 1, edges[0]);
                        // The values run from -3 to 2 and include zero, so a field may also change
                        // to or from zero.
                        pick(edges).x2dp = chance.Range(-3, 3);
                    }
                }
                ChangeList(now.nodes, chance, 7000 + step * 10 + change);
                // These lists grow and shrink at their ends only, unlike the records above, which
                // may go from anywhere.
                if (chance.Range(0, 3) == 0) now.powerUps.push_back(step);
                if (chance.Range(0, 3) == 0 && !now.teamAreas.empty()) now.teamAreas.pop_back();
            }
            // The layout in before must be what the file holds at this moment, since only what
            // differs between before and now is written.
            const std::string text = source.TextWith(before, now);
            WriteFileSafely(file, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
            const WorldLayoutTemplate saved = source.Read();
            // The layouts are compared in serialized form, and a failure prints the scene, the
            // step and the text that was written.
            ASSERT_EQ(TesselJson::Serialize(&saved), TesselJson::Serialize(&now))
                << entry.path() << " step " << step << "\n"
                << text;
            // The file now holds this state, so it is what the next step must compare with.
            before = now;
        }
    }
}

// Without 7, team 2 has no place left and its whole entry goes, instead of staying with an empty
// list. Team 1 loses 5 but keeps 6, so its entry remains.
TEST_F(LevelEditorTest, ATeamThatLosesItsLastPlaceSharesThoseOfAll) {
    root.TeamSpawnPointsByTeamId = {{1, {5, 6}}, {2, {7}}};
    root.Forget(7);
    root.Forget(5);
    ASSERT_EQ(root.TeamSpawnPointsByTeamId.size(), 1u);
    EXPECT_EQ(root.TeamSpawnPointsByTeamId[0].spawnPoints, ShapeIds{6});
}

TEST_F(LevelEditorTest, NodesGetUidsOfTheirOwn) {
    LevelEditorNode& first = AddNode(1);
    LevelEditorNode& second = AddNode(5);
    // The uids in use are 1 and 5, so this node gets 6, one more than the highest.
    LevelEditorNode& third = AddNode(0);
    root.FullRebuildIds();
    EXPECT_EQ(third.Uid(), 6);
    // The conflict below is logged as an error, and the log is captured to look for that message.
    CapturedLog log(LogLevel::Error);
    LevelEditorNode& twin = AddNode(5);
    root.FullRebuildIds();
    EXPECT_EQ(second.Uid(), 5);
    // The node that had 5 first keeps it. The twin gets 7, as 6 is in use by now, and the gap at 2
    // is not filled.
    EXPECT_EQ(twin.Uid(), 7);
    EXPECT_NE(log.Take().find("Uid conflict found"), std::string::npos);
    // A uid goes to the next node when its first holder is gone.
    first.Object().DestroyNow();
    // The first node was destroyed at once and not at the end of a frame, so 1 is free when the
    // heir asks for it.
    LevelEditorNode& heir = AddNode(1);
    EXPECT_EQ(root.GetOrAssignId(heir), 1);
    EXPECT_EQ(root.GetNode(1), &heir);
}

TEST_F(LevelEditorTest, PlacesAreKeptInHundredthsAndHeadingsInTenths) {
    LevelEditorNode& node = AddNode(1);
    // Poses the node, writes the pose into its record and returns a copy of that record.
    const auto save = [&](glm::vec3 place, float heading) {
        node.Object().transform.SetPose(place, FromEuler({0, heading, 0}));
        node.UpdateNodeTemplate();
        return *node.TypedItem();
    };
    // The z of the scene becomes y2dp, so -1.25 is saved as -125 and the height of 7 does not show
    // up there. A heading of 45.5 degrees becomes 455.
    EXPECT_EQ(save({2.5f, 7, -1.25f}, 45.5f).x2dp, 250);
    EXPECT_EQ(node.TypedItem()->y2dp, -125);
    EXPECT_EQ(node.TypedItem()->rotation1dp, 455);
    // The record had an empty name, for which the object shows a default one.
    EXPECT_EQ(node.Object().name, "BasicNode");
}

// Files may list a node before the one that it hangs from.
TEST_F(LevelEditorTest, NodesStayWhereTheyAreWhateverTheyHangFrom) {
    const auto add = [&](int uid, int parent, int x, int heading) {
        LvlBasicNodeTemplate record;
        record.uid = uid;
        record.parent = parent;
        record.x2dp = x;
        record.rotation1dp = heading;
        record.name = "n";
        layout_.nodes.emplace_back(std::move(record));
    };
    // Node 1 hangs from 2 and 2 from 3, so each parent comes later in the list than its child. The
    // headings of 45, 90 and 10 degrees would show a parent's turn that was applied twice or not
    // at all.
    add(1, 2, 100, 450);
    add(2, 3, 300, 900);
    add(3, 0, 700, 100);
    add(4, 4, 900, 0);  // hangs from itself
    LoadLayout(root, layout_);
    const WorldLayoutTemplate saved = SaveLayout(root, layout_);
    // Only the first three nodes are compared. The fourth just has to get through loading and
    // saving without an endless walk up its parents.
    for (size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(TesselJson::Serialize(saved.nodes[i].Get()),
                  TesselJson::Serialize(layout_.nodes[i].Get()));
    }
}

TEST_F(LevelEditorTest, TheLineOfANodeHasPointsOfItsOwn) {
    LvlShapeLineTemplate record;
    record.uid = 3;
    // The two boxes are empty after resize, and Make fills them: one point at the origin and one
    // at x 2.
    record.points.resize(2);
    record.points[0].Make();
    record.points[1].Make().x2dp = 200;
    layout_.nodes.emplace_back(AnyBox(new LvlShapeLineTemplate(record)));
    LoadLayout(root, layout_);
    const auto* line = root.Object().FindFirst<ILevelEditorLine>();
    ASSERT_TRUE(line);
    // The new point follows the given one and lies halfway to the next, at 1 between 0 and 2.
    SceneObject& point = line->InsertPoint(*line->PointObjects()[0]);
    EXPECT_EQ(point.transform.Position(), glm::vec3(1, 0, 0));
    point.transform.SetPosition({1.234f, 0, -0.5f});
    // The frame runs after the point was moved, so the line has updated once before it is saved.
    engine_.RunFrame(0.1);
    const WorldLayoutTemplate saved = SaveLayout(root, layout_);
    // The list holds nodes of several types, so the saved one must first prove to be a line again.
    const auto* now = As<LvlShapeLineTemplate>(saved.nodes[0].Get());
    ASSERT_TRUE(now && now->points.size() == 3);
    EXPECT_EQ(now->points[1]->x2dp, 123);
    EXPECT_EQ(now->points[1]->y2dp, -50);
    EXPECT_EQ(now->points[2]->x2dp, 200);
}

TEST(LevelEditorShapesTest, LoopsThatTurnTheWrongWayAreMarked) {
    // Seen in x and z, the loop goes up, right, down and back. Closed, its four points have four
    // segments; open, they have three.
    std::vector<glm::vec3> loop{{0, 0, 0}, {0, 0, 1}, {1, 0, 1}, {1, 0, 0}};
    EXPECT_EQ(FindValidSegments(loop, true), std::vector<bool>(4, true));
    std::ranges::reverse(loop);
    EXPECT_EQ(FindValidSegments(loop, true), std::vector<bool>(4, false));
    // An open line has no inside, so its direction does not matter. Two equal points make a
    // segment without length, which is marked in any case.
    EXPECT_EQ(FindValidSegments(loop, false), std::vector<bool>(3, true));
    EXPECT_EQ(FindValidSegments({{1, 0, 1}, {1, 0, 1}}, false), std::vector<bool>{false});
}

// Older nodes open and save; what refers to others is not read back.
TEST_F(LevelEditorTest, OlderNodesBecomeRecords) {
    SceneObject& target = engine_.Create("target", &root.Object());
    target.Add<OldLvlBasicNode>().uid = 4;
    // The object hangs from the target, which is how its record comes to name uid 4 as the parent.
    SceneObject& object = engine_.Create("Guard", &target);
    auto& spawn = object.Add<OldLvlSpawnEntity>();
    spawn.uid = 9;
    spawn.Team = 2;
    // The empty entry is left out on saving, and the other becomes the uid of its node.
    spawn.spawnPoints = {&target, nullptr};
    object.transform.SetPosition({0.125f, 3, 0.375f});
    LevelEditorSaveContext saving{root, layout_};
    const auto record = spawn.GetNodeTemplate(saving);
    const auto* typed = As<LvlActSpawnEntityTemplate>(record.Get());
    ASSERT_TRUE(typed);
    // Both values end in a half, 12.5 and 37.5 hundredths, and go to the even neighbour: 12 and
    // 38.
    EXPECT_EQ(typed->x2dp, 12);
    EXPECT_EQ(typed->y2dp, 38);
    EXPECT_EQ(typed->parent, 4);
    EXPECT_EQ(typed->entity_id, 0u);
    EXPECT_EQ(typed->spawnPoints, List<int32_t>{4});
    LevelEditorLoadContext loading{root, layout_, {}};
    // The node refuses even the record it has just made, because that one refers to others. The
    // plain node refuses it for another reason, a record of a type that is not its own.
    EXPECT_THROW(spawn.SetNodeTemplate(*record, loading), Error);
    EXPECT_THROW(target.Get<OldLvlBasicNode>()->SetNodeTemplate(*record, loading), ArgumentError);
}

}  // namespace
}  // namespace grindle
