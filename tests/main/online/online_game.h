#pragma once

#include <chrono>
#include <string>
#include <thread>

#include "engine/ui/ui_rect.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "main/match/game_program.h"
#include "main/match/match_finder.h"
#include "main/match/match_setup.h"
#include "match/level_scene.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/match_signals.h"
#include "peers/test_services.h"
#include "uikit/dialogs/qz_ui_dialogs.h"

namespace grindle {

// The whole game but for its window, and the services that it plays through, on one thread and in
// the time of the wall.
class OnlineGame : public Live {
  public:
    explicit OnlineGame(TestServices& services, const std::string& account)
        : program({.name = account, .account = account, .mode = MultiplayerMode::VexaSyncTcp},
                  ServicesAt("127.0.0.1:" + std::to_string(services.web.Port()))),
          services_(services) {
        Container& session = *program.scopes.Session();
        session.Get<LoadMainMenuSignal>().Add(Bind<&OnlineGame::OnLeft>(this));
        session.Get<NextMatchSignal>().Add(Bind<&OnlineGame::OnNext>(this));
    }

    void Find(MatchFinder& finder, const std::string& level = "scrapyard") {
        finder.Find(MakeSetup(level, 5));
    }

    // A frame of the engine, and what the services do meanwhile.
    void Frame() {
        const auto now = std::chrono::steady_clock::now();
        services_.Work();
        program.engine.RunFrame(std::chrono::duration<double>(now - last_).count());
        last_ = now;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    template <class Condition>
    bool RunUntil(const Condition& condition, double seconds = 20) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            Frame();
        }
        return true;
    }
    void Run(double seconds) {
        RunUntil([] { return false; }, seconds);
    }

    // A finger on the middle of it; nothing may lie in front.
    void Press(const Component& element) {
        const auto corners = element.Object().Get<UiRect>()->WorldCorners();
        const glm::vec2 middle = glm::vec2(corners[0] + corners[2]) * 0.5f;
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            program.engine.input.incoming.push_back({.kind = kind, .position = middle});
            Frame();
        }
    }

    GameRootUI& Ui() { return program.scopes.App()->Get<GameRootUI>(); }
    BasicDialog* Dialog() {
        QZBaseDialog* dialog = Ui().Dialogs().CurrentDialog();
        return dialog ? dialog->Object().Get<BasicDialog>() : nullptr;
    }

    GameProgram program;
    int timesLeft = 0;  // for the main menu
    int timesNext = 0;  // wants another match

  private:
    void OnLeft() { ++timesLeft; }
    void OnNext() { ++timesNext; }

    TestServices& services_;
    std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
};

}  // namespace grindle
