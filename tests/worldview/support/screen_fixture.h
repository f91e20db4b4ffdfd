#pragma once

#include "gameui/gameui_installer.h"
#include "gameui/root/root_ui.h"
#include "worldview/support/match_scene_test.h"
#include "worldview/views/world_signals.h"

namespace grindle {

// A match with the game's own screens, as the first player sees it.
class ScreenTest : public MatchSceneTest {
  protected:
    ~ScreenTest() override { EndScreens(); }

    void Start(int players = 2) {
        StartScreens(players, [] {});
    }
    // The caller binds what else the scene has.
    template <class Bind>
    void StartScreens(int players, Bind bind) {
        StartScene(players, [&] {
            InstallGameUi(*scope);
            scope->BindSingle<TemporaryScoreSignal>();
            scope->BindSingle<TemporaryScoreResetSignal>();
            scope->BindSingle<FlagPointScoredSignal>();
            bind();
        });
        Run(0.2);
    }
    // Before anything ends that the caller has bound.
    void EndScreens() {
        if (scope) scope->Get<GameRootUI>().RemoveLayerElements(false);
        EndScene();
    }

    // A part of the screen out of the game's prototypes, as one of its components.
    template <class T>
    T& Show(const char* prototype) {
        SceneObject& made = engine.Instantiate(*prototypes.Find(prototype),
                                               &scope->Get<GameRootUI>().HudLayer(), scope.get());
        T* part = made.FindFirst<T>(SceneObject::Search::All);
        EXPECT_TRUE(part) << prototype;
        return *part;
    }
    // Pictures alone; the match stands still.
    void Run(double seconds) {
        constexpr double kFrame = 0.05;
        for (double passed = 0; passed < seconds - 0.001; passed += kFrame) {
            engine.RunFrame(kFrame);
        }
    }
};

}  // namespace grindle
