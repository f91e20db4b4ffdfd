#pragma once

#include <chrono>
#include <ctime>
#include <filesystem>
#include <thread>

#include "config/meta/arenas.h"
#include "config/root/settings.h"
#include "engine/ui/ui_rect.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "main/flow/start_up.h"
#include "main/program/game_program.h"
#include "match/level_scene.h"
#include "menus/main/main_menu.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/user_profile.h"
#include "peers/test_services.h"
#include "support/environment.h"
#include "uikit/dialogs/qz_ui_dialogs.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

// The whole game but for its window, from the login on, and the services that it plays through: on
// one thread and in the time of the wall.
class OnlineGame {
  public:
    explicit OnlineGame(TestServices& services, const std::filesystem::path& folder = {})
        : services_(services), program({.signsIn = true}, ServicesAt(std::nullopt), folder) {
        program.scopes.App()->Get<StartUp>().ForceRestart();
    }

    // A frame of the engine, and what the services do meanwhile.
    void Frame() {
        const auto now = std::chrono::steady_clock::now();
        services_.Work();
        const double before = CpuSeconds();
        program.engine.RunFrame(speed * std::chrono::duration<double>(now - last_).count());
        pictureSeconds = CpuSeconds() - before;
        last_ = now;
        std::this_thread::sleep_for(pause);
    }
    template <class Condition>
    bool RunUntil(const Condition& condition, double seconds = 30) {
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

    template <class T>
    T* Find() {
        return program.engine.scenes.FindFirst<T>();
    }
    template <class T>
    T& Get() {
        return program.scopes.Session()->Get<T>();
    }
    PlayerProfile& Profile() { return Get<UserProfile>().Profile; }
    GameRootUI& Ui() { return program.scopes.App()->Get<GameRootUI>(); }
    BasicDialog* Dialog() {
        QZBaseDialog* dialog = Ui().Dialogs().CurrentDialog();
        return dialog ? dialog->Object().Get<BasicDialog>() : nullptr;
    }

    // Logged in, and past the lesson of newcomers, which is for people.
    bool ReachMenu() {
        if (!RunUntil([&] { return Find<LevelScene>() || Find<MainMenu>(); })) return false;
        if (!Find<MainMenu>()) {
            const auto& settings = program.config.Game.Data().Settings;
            Profile().PlayedLevels.MarkAsPlayed(*settings->newPlayerIntroLevel());
            Get<LoadMainMenuSignal>().Dispatch();
        }
        return RunUntil([&] { return Find<MainMenu>() && !Ui().Transitions().Transitioning(); });
    }
    // Looks for others who want to play there.
    void Search(const std::string& level = "scrapyard", std::optional<int> seed = {}) {
        const GameConfig& config = program.config.Game.Data();
        Get<LoadLevelSignal>().Dispatch(LoginMode::Quick,
                                        {.arena = config.arenas.front().Get(),
                                         .levelTemplate = config.GetLevelById(level),
                                         .seed = seed},
                                        nullptr);
    }

  private:
    static double CpuSeconds() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
    }

    TestServices& services_;
    const Environment environment_{services_.Settings()};

  public:
    std::chrono::microseconds pause{500};  // after each frame
    double speed = 1;                      // of the game's time
    double pictureSeconds = 0;             // that the last frame took, whatever else runs here
    GameProgram program;

  private:
    std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
};

}  // namespace grindle
