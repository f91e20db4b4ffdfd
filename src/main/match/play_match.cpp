#include "main/match/play_match.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <iostream>
#include <optional>
#include <random>

#include "app/sound/game_sounds.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/rules/cards.h"
#include "engine/audio/audio_device.h"
#include "engine/frame/frame_rate_cap.h"
#include "engine/render/stage/stage_painter.h"
#include "engine/window/window.h"
#include "foundation/platform/data_folder.h"
#include "foundation/random/guid.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "main/logging/game_logging.h"
#include "main/match/game_program.h"
#include "main/match/match_finder.h"
#include "main/match/match_setup.h"
#include "match/level_scene.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/world_sceno_runner.h"
#include "simulation/core/world.h"

namespace grindle {
namespace {

std::shared_ptr<WorldSetupTO> SetupFor(const Options& options) {
    return MakeSetup(options.level.value_or("scrapyard"),
                     static_cast<int>(options.seed.value_or(std::random_device()() % 10000000)));
}

size_t FindHero(const WorldPlayerTO& profile, const std::string& hero) {
    for (size_t i = 0; i < profile.characters.size(); ++i) {
        if (GetEntity(profile.characters[i].Get())->idLabel == hero) return i;
    }
    std::string known;
    for (const auto& character : profile.characters) {
        known += " " + GetEntity(character.Get())->idLabel;
    }
    throw UsageError("There is no hero " + hero + ". Choose one of" + known + ".");
}

class Game : public Live {
  public:
    explicit Game(const Options& options)
        : options_(options),
          program_(
              {.account = NewGuid(),
               .mode = options.tcp ? MultiplayerMode::VexaSyncTcp : MultiplayerMode::VexaSyncUdp},
              ServicesAt(options.connect),
              options.screenshot ? std::filesystem::path() : PersistentDataFolder()),
          window_({.title = "Grindle",
                   .offscreen = options.screenshot.has_value(),
                   .samples = ChooseQuality().samples}),
          painter_(program_.font) {
        if (auto* logging = GameLogging::Instance()) {
            logging->SetGraphicsDevice(Window::GraphicsDevice());
        }
        engine_.At(FrameStep::Input).Add(Bind<&Game::TakeInput>(this));
        if (options.hero) hero_ = FindHero(program_.profile, *options.hero);
        engine_.stage.screen = window_.GetScreen();
        Container& session = *program_.scopes.Session();
        session.Get<LoadMainMenuSignal>().Add(Bind<&Game::OnLeft>(this));
        session.Get<NextMatchSignal>().Add(Bind<&Game::OnNextMatch>(this));
    }

    void Play() {
        const AudioDevice speakers(engine_.audio);
        std::cout << QZLang::Tran("hud-controls") << std::endl;
        FindMatch();
        FrameRateCap cap;
        auto last = std::chrono::steady_clock::now();
        while (!engine_.application.QuitAsked()) {
            window_.Poll(engine_.input.incoming);
            const auto now = std::chrono::steady_clock::now();
            const double passed = std::chrono::duration<double>(now - last).count();
            last = now;
            engine_.stage.screen = window_.GetScreen();
            EnterMatch();
            engine_.RunFrame(std::min(passed, 0.1));
            Paint();
            window_.Present();
            cap.Wait(engine_.stage.quality.framesPerSecond);
        }
    }

    void TakePicture() {
        constexpr double kFrame = 1 / 60.0;
        FindMatch();
        for (int i = 0; i < std::lround(options_.after.value_or(20) / kFrame); ++i) {
            EnterMatch();
            engine_.RunFrame(kFrame);
            painter_.DrawOrdered(engine_.stage, static_cast<float>(engine_.time.game));
        }
        Paint();
        WritePng(painter_.GetRenderer().Read(), *options_.screenshot);
        if (!match_) return;
        if (match_->Runner().MirroredFrames() < 0) throw Error("The views have changed the match.");
    }

  private:
    // Of the picture on the screen; one for a file is the same on all devices.
    const PictureQuality& ChooseQuality() {
        if (options_.screenshot) engine_.stage.quality = {};
        return engine_.stage.quality;
    }

    void FindMatch() {
        const auto setup = SetupFor(options_);
        setup->devMode = options_.screenshot || program_.device.DebugMode.Get();
        finder_.Find(setup);
    }

    void EnterMatch() {
        if (!match_ && std::exchange(wantsNext_, false)) FindMatch();
        LevelScene* entered = finder_.Enter();
        if (!entered) return;
        match_ = entered;
        if (hero_) match_->Player().Want(*match_->Player().Characters()[*hero_]);
        program_.scopes.App()->Get<GameSounds>().SwitchMusic("match");
        if (!options_.screenshot) match_->Runner().ReplayFile = PersistentDataFolder() / "replay";
    }

    void TakeInput() {
        if (engine_.input.Pressed(Key::Escape)) Leave();
        const bool canGoOn = match_ && match_->World().HasEnded();
        if (engine_.input.Pressed(Key::Enter) && canGoOn) OnNextMatch();
    }

    // An open dialog takes the key for itself.
    void Leave() {
        if (!match_ || match_->World().HasEnded()) return OnLeft();
        Container& services = match_->Services();
        if (services.Get<RootUI>().Dialogs().HasDialog()) return;
        services.Get<ExitLevelConfirmationSignal>().Dispatch();
    }
    void OnLeft() { engine_.application.Quit(); }
    // Once this one has ended.
    void OnNextMatch() {
        wantsNext_ = true;
        engine_.scenes.Load(GameProgram::kBlankScene);
    }

    void Paint() { painter_.Draw(engine_.stage, static_cast<float>(engine_.time.game)); }

    const Options& options_;
    GameProgram program_;
    Engine& engine_ = program_.engine;
    Window window_;
    StagePainter painter_;
    MatchFinder finder_{program_, program_.matchmaking};
    std::optional<size_t> hero_;
    Weak<LevelScene> match_;
    bool wantsNext_ = false;
};

}  // namespace

void PlayMatches(const Options& options) {
    Game game(options);
    if (options.screenshot) {
        game.TakePicture();
    } else {
        game.Play();
    }
}

}  // namespace grindle
