/*
 * Plays one visit to the services without a window: sign in, play a match by script, go on into
 * the next match if there is one, and return to the menu. Signals start the changes of scene, and
 * WaitFor runs frames until the result can be seen, so each step relies on the one before having
 * finished. Progress is printed line by line and flushed, so a reader can follow it while the
 * visit runs. The text returned is the result of the first match; the one after it is entered and
 * left again.
 */
#include "main/flow/headless_visit.h"

#include <algorithm>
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
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// Owns the whole program for the length of one visit. The constructor starts it up, and Play is
// meant to follow once.
class Visit {
  public:
    explicit Visit(const Options& options)
        : program_({.signsIn = true}, ServicesAt(options.connect), PersistentDataFolder()) {
        program_.scopes.App()->Get<StartUp>().ForceRestart();
    }

    std::string Play(const std::string& level) {
        // Signing in may end in the menu or straight in a level, so both are waited for.
        WaitFor([&] { return Find<MainMenu>() || Find<LevelScene>(); });
        std::cout << "account " << Session().Get<UserProfile>().Profile.Varnel() << " data "
                  << program_.config.Game.Version() << std::endl;
        if (IsInLesson()) {
            Find<LevelScene>()->World().End();  // it is for people
            Leave();
        }
        // A match that is already running is played as it is, and the wanted level is not looked
        // for.
        if (!Find<LevelScene>()) FindMatch(level);
        const std::string result = PlayMatch();
        GoOnTogether();
        Leave();
        std::cout << "menu" << std::endl;
        return result;
    }

  private:
    bool IsInLesson() {
        // Compares addresses, so it is true only for the very template that the settings name, not
        // for one with equal content.
        LevelScene* match = Find<LevelScene>();
        return match && &match->World().Setup.Level ==
                            program_.config.Game.Data().Settings->newPlayerIntroLevel();
    }

    void FindMatch(const std::string& level) {
        const LevelTemplate* wanted = program_.config.Game.Data().GetLevelById(level);
        // Checked before the signal is sent, so that a wrong name fails at once and not in a long
        // wait.
        if (!wanted) throw ArgumentError("There is no level " + level + ".");
        // The first arena is taken, so the config must have at least one.
        const GameTypePackage game{.arena = program_.config.Game.Data().arenas.front().Get(),
                                   .levelTemplate = wanted};
        Session().Get<LoadLevelSignal>().Dispatch(LoginMode::Quick, game, nullptr);
        WaitFor([&] { return Find<LevelScene>() != nullptr; });
    }

    std::string PlayMatch() {
        ScriptedMatch match(Find<LevelScene>()->World());
        TellRoom("match ");
        const WorldPlayerTO profile = Session().Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        return match.PlayToTheEnd(profile, frames_);
    }

    void TellRoom(const char* what) {
        auto& user = Session().Get<UserProfile>();
        // The room is told only when the profile knows it and has no changes outstanding.
        WaitFor([&] { return user.Profile.ActiveMatch.MatchJoinInfo() && !user.Dirty(); });
        std::cout << what << user.Profile.ActiveMatch.MatchJoinInfo()->roomId << std::endl;
    }

    // Into the next match with all who were in this one, as soon as they have said that they come.
    void GoOnTogether() {
        auto& next = Session().Get<NextMatchHandler>();
        if (!next.UserJoinNextMatch()) return;
        const auto isPerson = [](const WorldPlayer* player) {
            return !player->IsFillerAi && !player->IsPveNpc();
        };
        const auto& players = next.InitialWorld()->Players->ActivePlayers();
        // Computer players never say that they come, so only people are counted: with two people
        // and four fillers, two are waited for.
        const auto people = static_cast<size_t>(std::ranges::count_if(players, isPerson));
        WaitFor([&] { return next.JoinedPlayers().size() == people; });
        next.GotoNextLevelNow();
        // The old scene has to go first, or the next wait would find it and end at once.
        WaitFor([&] { return !Find<LevelScene>(); });
        WaitFor([&] { return Find<LevelScene>() != nullptr; });
        TellRoom("again ");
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
            // Asked in each check and before the condition, so an error ends the visit with the
            // dialog's text instead of leaving it waiting.
            if (const auto* dialog = Find<ErrorDialog>()) throw Error(dialog->messageTxt->Text());
            return condition();
        });
    }
    template <class T>
    T* Find() {
        return program_.engine.scenes.FindFirst<T>();
    }
    Container& Session() { return *program_.scopes.Session(); }

    // Has to stand before frames_, which is built with its engine; members are made in the order
    // of their declaration.
    GameProgram program_;
    HeadlessFrames frames_{program_.engine};
};

}  // namespace

std::string VisitHeadless(const Options& options) {
    // The options must hold a level, as it is read without a check.
    return Visit(options).Play(*options.level);
}

}  // namespace grindle
