#pragma once

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>

#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/root/settings.h"
#include "gameui/dialogs/basic_dialog.h"
#include "main/support/played_game.h"
#include "match/level_scene.h"
#include "menus/main/main_menu.h"
#include "meta/profile/player_played_levels.h"
#include "peers/test_services.h"
#include "support/environment.h"
#include "support/threads_at_rest.h"
#include "uikit/dialogs/qz_ui_dialogs.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

// The game and the services that it plays through, on one thread and in the time of the wall, as
// the network between them has no other. That stands still for both while another thread has work:
// on a busy machine an answer comes no later than elsewhere.
class OnlineGame : private Environment, public PlayedGame {
  public:
    // Starts a game that begins with the login of somebody who signs in.
    explicit OnlineGame(TestServices& services, const std::filesystem::path& folder = {},
                        const Player& player = {.signsIn = true})
        : Environment(services.Settings()),
          PlayedGame(player, ServicesAt(std::nullopt), folder),
          services_(services) {
        if (player.signsIn) Begin();
    }

    // A picture, with what the services do meanwhile. On a machine that hardly gets on, time waits:
    // each second of the game, and of its match, has ten pictures there, too.
    double Frame() override {
        constexpr double kLongest = 0.1;
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - last_;
        frame = std::min(passed.count(), kLongest / std::max(speed, services_.matches.speed));
        services_.Work(std::chrono::duration<double>(frame));
        LetOthersWork();
        last_ = std::chrono::steady_clock::now();
        const double before = CpuSeconds();
        PlayedGame::Frame();
        pictureSeconds = CpuSeconds() - before;
        std::this_thread::sleep_for(pause);
        return frame;
    }

    BasicDialog* Dialog() {
        QZBaseDialog* dialog = Ui().Dialogs().CurrentDialog();
        return dialog ? dialog->Object().Get<BasicDialog>() : nullptr;
    }
    // Logs in and gets past the lessons of newcomers, which are for people.
    bool ReachMenu() {
        if (!RunUntil([&] { return Find<LevelScene>() || Find<MainMenu>(); })) return false;
        if (!Find<MainMenu>()) {
            KnowLessons();
            Get<LoadMainMenuSignal>().Dispatch();
        }
        return RunUntil([&] { return Find<MainMenu>() && !Ui().Transitions().Transitioning(); });
    }
    void KnowLessons() {
        const GameConfig& data = config.Game.Data();
        Profile().PlayedLevels.MarkAsPlayed(*data.Settings->newPlayerIntroLevel());
        for (const auto& level : data.levels) {
            if (const auto* lesson = level->tutorialLevel()) {
                Profile().PlayedLevels.MarkAsPlayed(*lesson);
            }
        }
    }
    // Looks for others who want to play there.
    void Search(const std::string& level = "scrapyard", std::optional<int> seed = {}) {
        const GameConfig& data = config.Game.Data();
        Get<LoadLevelSignal>().Dispatch(LoginMode::Quick,
                                        {.arena = data.arenas.front().Get(),
                                         .levelTemplate = data.GetLevelById(level),
                                         .seed = seed},
                                        nullptr);
    }

    std::chrono::microseconds pause{500};  // after each picture
    double pictureSeconds = 0;             // that the last one took, whatever else runs here

  private:
    static double CpuSeconds() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
    }

    TestServices& services_;
    std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
};

}  // namespace grindle
