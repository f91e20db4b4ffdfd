#include "main/match/play_match.h"

#include <iostream>
#include <optional>
#include <random>

#include "app/sound/game_sounds.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/rules/cards.h"
#include "foundation/platform/data_folder.h"
#include "foundation/random/guid.h"
#include "foundation/text/qz_lang.h"
#include "main/flow/scene_names.h"
#include "main/match/game_program.h"
#include "main/match/match_finder.h"
#include "main/match/match_setup.h"
#include "main/window/game_window.h"
#include "match/level_scene.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/world_sceno_runner.h"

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
        if (character->card->selected) known += " " + GetEntity(character.Get())->idLabel;
    }
    throw UsageError("There is no hero " + hero + ". Choose one of" + known + ".");
}

// One match after the other, without menus between them.
class MatchRun : public Live {
  public:
    explicit MatchRun(const Options& options)
        : options_(options),
          program_(
              {.account = NewGuid(),
               .mode = options.tcp ? MultiplayerMode::VexaSyncTcp : MultiplayerMode::VexaSyncUdp},
              ServicesAt(options.connect),
              options.screenshot ? std::filesystem::path() : PersistentDataFolder()) {
        if (options.hero) {
            hero_ = FindHero(program_.profile, *options.hero);
        } else if (options.screenshot) {
            hero_ = 0;  // nobody is there to choose
        }
        program_.engine.At(FrameStep::Input).Add(Bind<&MatchRun::TakeInput>(this));
        Container& session = *program_.scopes.Session();
        session.Get<LoadMainMenuSignal>().Add(Bind<&MatchRun::OnLeft>(this));
        session.Get<NextMatchSignal>().Add(Bind<&MatchRun::OnNextMatch>(this));
    }

    void Play() {
        GameWindow window(program_, false);
        std::cout << QZLang::Tran("hud-controls") << std::endl;
        FindMatch();
        window.Run([this] { EnterMatch(); });
    }

    void TakePicture() {
        GameWindow window(program_, true, options_.PictureSize());
        FindMatch();
        window.TakePicture(*options_.screenshot, options_.after.value_or(20),
                           [this] { EnterMatch(); });
        if (!match_) return;
        if (match_->Runner().MirroredFrames() < 0) throw Error("The views have changed the match.");
    }

  private:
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

    // A match has its own keys.
    void TakeInput() {
        if (!match_ && program_.engine.input.Pressed(Key::Escape)) OnLeft();
    }
    void OnLeft() { program_.engine.application.Quit(); }
    // Once this one has ended.
    void OnNextMatch() {
        wantsNext_ = true;
        program_.engine.scenes.Load(kBlankScene);
    }

    const Options& options_;
    GameProgram program_;
    MatchFinder finder_{program_, program_.Matchmaking()};
    std::optional<size_t> hero_;
    Weak<LevelScene> match_;
    bool wantsNext_ = false;
};

}  // namespace

void PlayMatches(const Options& options) {
    MatchRun run(options);
    if (options.screenshot) {
        run.TakePicture();
    } else {
        run.Play();
    }
}

}  // namespace grindle
