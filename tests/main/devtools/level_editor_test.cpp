// The level editor, worked with the mouse.
#include "devtools/leveleditor/level_editor.h"

#include <gtest/gtest.h>

#include "app/config/game_config_handle.h"
#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/leveleditor/level_editor_root.h"
#include "devtools/leveleditor/level_editor_shapes.h"
#include "devtools/leveleditor/old_level_editor_nodes.h"
#include "engine/render/stage/camera.h"
#include "engine/window/keyboard.h"
#include "foundation/files/write_file_safely.h"
#include "main/support/played_game.h"
#include "protostore/json/tessel_json.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

class LevelEditorMouseTest : public testing::Test {
  protected:
    void Send(WindowEvent::Kind kind, glm::vec3 floor) {
        const View view = game.Find<Camera>()->GetView();
        game.Point(kind, glm::vec2(view.ToScreen(floor)));
        game.Frame();
    }
    void Drag(glm::vec3 from, glm::vec3 to) {
        Send(WindowEvent::Kind::PointerMove, from);
        Send(WindowEvent::Kind::PointerDown, from);
        Send(WindowEvent::Kind::PointerMove, to);
        Send(WindowEvent::Kind::PointerUp, to);
    }
    static const PhysicsLineTemplate& LineIn(const WorldLayoutTemplate& layout, int uid) {
        for (const auto& layer : layout.layers) {
            for (const auto& line : layer->lines) {
                if (line->uid == uid) return *line;
            }
        }
        throw Error("There is no such line.");
    }

    const CapturedLog log;
    PlayedGame game{{}};
    LevelEditor editor{*game.scopes.App(), "scrapyard"};
};

TEST_F(LevelEditorMouseTest, ThingsAreDraggedAndTheEmptyFloorMovesTheView) {
    game.Frame();
    // A wall from -9 2 to -6 5.
    Drag({-9, 0, 3}, {-8, 0, 3});
    EXPECT_EQ(editor.DescribeSelected().substr(0, 15), "Line 1002, Wall");
    EXPECT_NEAR(LineIn(editor.Layout(), 1002).edges[0]->x2dp, -800, 1);
    EXPECT_NEAR(LineIn(editor.Layout(), 1002).edges[0]->y2dp, 200, 1);
    // A corner of that wall.
    Drag({-8, 0, 2}, {-8, 0, 1});
    EXPECT_NEAR(LineIn(editor.Layout(), 1002).edges[0]->y2dp, 100, 1);
    EXPECT_NEAR(LineIn(editor.Layout(), 1002).edges[1]->y2dp, 500, 1);
    editor.Undo();
    EXPECT_NEAR(LineIn(editor.Layout(), 1002).edges[0]->y2dp, 200, 1);
    const auto eye = [&] { return game.Find<Camera>()->Object().transform.Position().x; };
    const float before = eye();
    Drag({3, 0, 7}, {4, 0, 7});
    const float released = eye();
    EXPECT_LE(released, before - 1);
    const auto wait = [&] {
        for (int i = 0; i < 30; ++i) game.Frame();
    };
    wait();  // the view glides on for a moment
    const float later = eye();
    EXPECT_LT(later, released);
    wait();
    EXPECT_EQ(eye(), later);
    EXPECT_EQ(editor.Selected(), nullptr);
}

// A wall is taken by its top: who looks at that looks past its foot.
TEST_F(LevelEditorMouseTest, AWallIsTakenWhereItIsSeen) {
    game.Frame();
    Drag({-7.5f, 3, 2}, {-6.5f, 3, 2});
    EXPECT_EQ(editor.DescribeSelected().substr(0, 9), "Line 1002");
    EXPECT_NEAR(LineIn(editor.Layout(), 1002).edges[0]->x2dp, -800, 1);
}

TEST_F(LevelEditorMouseTest, TestsAreNoPartOfTheSceneAndOutliveAStepBack) {
    const auto press = [&](Key key) {
        game.Hold(key, true);
        game.Frame();
        game.Hold(key, false);
        game.Frame();
    };
    const auto find = [&] { return game.Find<PhysicsTestController>(); };
    game.Frame();
    const WorldLayoutTemplate before = editor.Layout();
    press(Key::T);
    press(Key::C);
    press(Key::G);
    ASSERT_TRUE(find());
    EXPECT_TRUE(Equal(editor.Layout(), before));
    Drag({-9, 0, 3}, {-8, 0, 3});
    editor.Undo();
    game.Frame();
    EXPECT_TRUE(Equal(editor.Layout(), before));
    // The node is dragged like anything else.
    const glm::vec3 place = find()->Object().transform.Position();
    Drag(place, place + glm::vec3(1, 0, 1));
    EXPECT_NEAR(find()->Object().transform.Position().x, place.x + 1, 0.02f);
    EXPECT_TRUE(Equal(editor.Layout(), before));
    editor.Delete();
    game.Frame();
    EXPECT_FALSE(find());
}

TEST_F(LevelEditorMouseTest, EveryStepCanBeTakenBackAndDoneAgain) {
    game.Frame();
    std::vector<WorldLayoutTemplate> steps = {editor.Layout()};
    for (const float x : {-9.0f, -8.0f, -7.0f}) {
        Drag({x, 0, 3}, {x + 1, 0, 3});
        steps.push_back(editor.Layout());
        ASSERT_FALSE(Equal(steps.back(), steps[steps.size() - 2]));
    }
    // Keys are struck within one picture, as by a quick hand.
    const auto strike = [&](char letter) {
        for (const auto kind : {WindowEvent::Kind::KeyDown, WindowEvent::Kind::KeyUp}) {
            for (const Key key : {Key::LeftControl, KeyOfLetter(letter)}) {
                game.engine.input.incoming.push_back({.kind = kind, .key = key});
            }
        }
        game.Frame();
    };
    for (size_t i = steps.size() - 1; i-- > 0;) {
        strike('Z');
        EXPECT_TRUE(Equal(editor.Layout(), steps[i])) << i;
    }
    strike('Y');
    EXPECT_TRUE(Equal(editor.Layout(), steps[1]));
    EXPECT_NE(editor.DescribeSelected().find("Line 1002"), std::string::npos) << "stays selected";
    // Keys that are typed into the console are not meant for what it covers.
    auto& console = game.scopes.App()->Get<WendleConsole>();
    console.SetVisible(true);
    strike('Z');
    console.SetVisible(false);
    EXPECT_TRUE(Equal(editor.Layout(), steps[1]));
}

TEST_F(LevelEditorMouseTest, ShapesComeAndGoWithTheirPlacesInTheLevel) {
    game.Frame();
    Drag({-4, 0, 9}, {-4, 0, 9});  // a power-up
    ASSERT_EQ(editor.DescribeSelected().substr(0, 18), "Circle 10, Trigger");
    editor.Duplicate();
    EXPECT_NE(editor.DescribeSelected().find("Nothing uses it."), std::string::npos);
    const size_t circles = editor.Layout().layers.back()->circles.size();
    editor.Delete();
    Drag({-4, 0, 9}, {-4, 0, 9});
    editor.Delete();
    const WorldLayoutTemplate layout = editor.Layout();
    EXPECT_EQ(layout.layers.back()->circles.size(), circles - 2);
    EXPECT_EQ(layout.powerUps, (List<int32_t>{11, 12}));
}

TEST_F(LevelEditorMouseTest, WhatIsNotSavedKeepsTheWindowOpenOnce) {
    game.Frame();
    EXPECT_TRUE(editor.MayClose());
    Drag({-9, 0, 3}, {-8, 0, 3});
    EXPECT_FALSE(editor.MayClose());
    EXPECT_EQ(editor.Status().find("Not saved yet."), 0u);
    EXPECT_TRUE(editor.MayClose());
}

// Older nodes are from before each carried its record. Their links are not read back, but stay.
TEST_F(LevelEditorMouseTest, OlderNodesOpenAndSave) {
    const LevelEditor older(*game.scopes.App(), "older-nodes");
    game.Frame();
    ASSERT_TRUE(older.Root().Object().FindFirst<OldLvlSpawnEntity>());
    const GameConfig& config = game.scopes.App()->Get<GameConfigHandle>().Data();
    const WorldLayoutTemplate now = older.Layout();
    EXPECT_EQ(TesselJson::Serialize(&now),
              TesselJson::Serialize(config.GetLevelSceneById("older-nodes")->layout.Get()));
}

TEST_F(LevelEditorMouseTest, AnUnknownSceneNamesAll) {
    try {
        const LevelEditor other(*game.scopes.App(), "nowhere");
        ADD_FAILURE();
    } catch (const ArgumentError& error) {
        EXPECT_NE(std::string(error.what()).find(" ring"), std::string::npos);
    }
}

// A scene that the packer refuses never stays in the sources.
TEST(LevelSceneSource, SavesOnlyWhatCanBePacked) {
    const TemporaryFolder folder;
    std::filesystem::copy("content", folder.Path() / "content",
                          std::filesystem::copy_options::recursive);
    const std::filesystem::path file = folder.Path() / "content/game/scenes/ring.json";
    const LevelSceneSource source(file, "ring");
    const auto readers = std::filesystem::status(file).permissions();
    WorldLayoutTemplate layout = source.Read();
    const WorldLayoutTemplate before = layout;
    layout.layers[1]->lines[0]->edges[0]->x2dp -= 5;
    source.Save(before, layout);
    EXPECT_EQ(source.Read().layers[1]->lines[0]->edges[0]->x2dp,
              layout.layers[1]->lines[0]->edges[0]->x2dp);
    EXPECT_EQ(std::filesystem::status(file).permissions(), readers);
    const auto saved = ReadWholeFile(file);
    LvlActAreaEffectTemplate node;
    node.uid = 77;
    node.effect_id = "no-such-effect";
    layout.nodes.emplace_back(AnyBox(new LvlActAreaEffectTemplate(node)));
    try {
        source.Save(source.Read(), layout);
        ADD_FAILURE();
    } catch (const Error& error) {
        EXPECT_NE(std::string(error.what()).find("effect_id names a record that is not there"),
                  std::string::npos)
            << error.what();
    }
    EXPECT_EQ(ReadWholeFile(file), saved);
}

}  // namespace
}  // namespace grindle
