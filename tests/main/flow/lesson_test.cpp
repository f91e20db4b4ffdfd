// The first thing that a newcomer plays, with the keys and the mouse that it asks him for.
#include <gtest/gtest.h>

#include "engine/render/stage/camera.h"
#include "main/flow/start_up.h"
#include "main/match/game_program.h"
#include "match/lessons/tutorial_complete_dialog.h"
#include "match/level_scene.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/nodes/objective_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

struct Newcomer {
    Newcomer() : program({.signsIn = true}, MatchServices(), folder.Path()) {
        program.scopes.App()->Get<StartUp>().ForceRestart();
    }

    void Do(WindowEvent::Kind kind, Key key = Key::None, glm::vec2 position = {}) {
        program.engine.input.incoming.push_back({.kind = kind, .position = position, .key = key});
    }
    void Run(double seconds) {
        for (double time = 0; time < seconds; time += kFrame) program.engine.RunFrame(kFrame);
    }
    template <class Condition>
    bool Wait(double seconds, Condition condition) {
        for (double time = 0; time < seconds && !condition(); time += kFrame) Run(kFrame / 2);
        return condition();
    }
    void Hold(Key key, double seconds) {
        Do(WindowEvent::Kind::KeyDown, key);
        Run(seconds);
        Do(WindowEvent::Kind::KeyUp, key);
        Run(0.3);
    }
    GameWorld& World() { return program.engine.scenes.FindFirst<LevelScene>()->World(); }
    // The objectives that he has reached.
    int Reached() {
        int reached = 0;
        for (const auto& node : World().Nodes->AllNodes()) {
            const auto* objective = dynamic_cast<const LvlObjectiveNode*>(node.get());
            if (objective && objective->Count() >= objective->TargetCount()) ++reached;
        }
        return reached;
    }

    static constexpr double kFrame = 1 / 60.0;
    TemporaryFolder folder;
    GameProgram program;
};

TEST(FirstSteps, EachThingThatIsAskedForLeadsToTheNext) {
    const CapturedLog log;
    Newcomer he;
    ASSERT_TRUE(he.Wait(20, [&] { return he.program.engine.scenes.FindFirst<LevelScene>(); }));
    ASSERT_TRUE(he.Wait(20, [&] { return he.World().Players->UserEntity(); }));
    he.Run(7);
    EXPECT_EQ(he.Reached(), 0) << "Who does nothing is told what to do, and nothing else happens.";

    const glm::vec2 straw(785, 300);  // to the right of him
    he.Do(WindowEvent::Kind::PointerMove, Key::None, straw);
    he.Do(WindowEvent::Kind::PointerDown, Key::None, straw);
    EXPECT_TRUE(he.Wait(4, [&] { return he.Reached() == 1; })) << "Aim and fire";
    he.Do(WindowEvent::Kind::PointerUp, Key::None, straw);
    he.Hold(Key::W, 1);
    EXPECT_TRUE(he.Wait(1, [&] { return he.Reached() == 2; })) << "Walk";
    he.Run(2);
    he.Hold(Key::Space, 0.1);
    EXPECT_TRUE(he.Wait(1, [&] { return he.Reached() == 3; })) << "Use the ultimate";
    he.Hold(Key::W, 0.6);
    he.Hold(Key::D, 1.3);
    EXPECT_TRUE(he.Wait(8, [&] { return he.Reached() == 4; })) << "Take the first zone";
    EXPECT_FALSE(he.program.engine.scenes.FindFirst<TutorialCompleteDialog>());
}

}  // namespace
}  // namespace grindle
