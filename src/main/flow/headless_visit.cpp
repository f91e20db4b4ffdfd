#include "main/flow/headless_visit.h"

#include <iostream>

#include "config/root/game_config.h"
#include "foundation/platform/data_folder.h"
#include "gameui/dialogs/error_dialog.h"
#include "main/flow/start_up.h"
#include "main/match/game_program.h"
#include "main/match/headless_frames.h"
#include "main/match/scripted_match.h"
#include "main/options.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "menus/main/main_menu.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/user_profile.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

class Visit {
  public:
    explicit Visit(const Options& options)
        : program_({.signsIn = true}, ServicesAt(options.connect), PersistentDataFolder()) {
        program_.scopes.App()->Get<StartUp>().ForceRestart();
    }

    std::string Play(const std::string& level) {
        WaitFor([&] { return Find<MainMenu>() || Find<LevelScene>(); });
        std::cout << "account " << Session().Get<UserProfile>().Profile.Varnel() << " data "
                  << program_.config.Game.Version() << std::endl;
        if (IsInLesson()) {
            Find<LevelScene>()->World().End();  // it is for people
            Leave();
        }
        if (!Find<LevelScene>()) FindMatch(level);
        const std::string result = PlayMatch();
        Leave();
        std::cout << "menu" << std::endl;
        return result;
    }

  private:
    bool IsInLesson() {
        LevelScene* match = Find<LevelScene>();
        return match && &match->World().Setup.Level ==
                            program_.config.Game.Data().Settings->newPlayerIntroLevel();
    }

    void FindMatch(const std::string& level) {
        const LevelTemplate* wanted = program_.config.Game.Data().GetLevelById(level);
        if (!wanted) throw ArgumentError("There is no level " + level + ".");
        Session().Get<LoadLevelSignal>().Dispatch(LoginMode::Quick, {.levelTemplate = wanted},
                                                  nullptr);
        WaitFor([&] { return Find<LevelScene>() != nullptr; });
    }

    std::string PlayMatch() {
        ScriptedMatch match(Find<LevelScene>()->World());
        auto& user = Session().Get<UserProfile>();
        WaitFor([&] { return user.Profile.ActiveMatch.MatchJoinInfo() && !user.Dirty(); });
        std::cout << "match " << user.Profile.ActiveMatch.MatchJoinInfo()->roomId << std::endl;
        const WorldPlayerTO profile = Session().Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        return match.PlayToTheEnd(profile, frames_);
    }

    void Leave() {
        Session().Get<NextMatchHandler>().UserExitedMatch();
        Session().Get<LoadMainMenuSignal>().Dispatch();
        WaitFor([&] { return Find<MainMenu>() != nullptr; });
    }

    // Nobody is here to press the button of a dialog.
    template <class Condition>
    void WaitFor(const Condition& condition) {
        frames_.RunUntil([&] {
            if (const auto* dialog = Find<ErrorDialog>()) throw Error(dialog->messageTxt->Text());
            return condition();
        });
    }
    template <class T>
    T* Find() {
        return program_.engine.scenes.FindFirst<T>();
    }
    Container& Session() { return *program_.scopes.Session(); }

    GameProgram program_;
    HeadlessFrames frames_{program_.engine};
};

}  // namespace

std::string VisitHeadless(const Options& options) {
    return Visit(options).Play(*options.level);
}

}  // namespace grindle
