#include "main/headless/headless_visit.h"

#include <algorithm>
#include <fstream>
#include <iostream>

#include "app/features/game_features.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/tutorials.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "gameui/dialogs/error_dialog.h"
#include "main/flow/start_up.h"
#include "main/headless/headless_frames.h"
#include "main/headless/scripted_hand.h"
#include "main/headless/scripted_match.h"
#include "main/options.h"
#include "main/program/game_program.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "menus/main/main_menu.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/user_profile.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

class Visit {
  public:
    Visit(const Options& options, const std::filesystem::path& dataFolder)
        : program_({.signsIn = true}, ServicesAt(options.connect), dataFolder) {
        program_.engine.stage.screen.size = {1280, 720};
        if (options.tcp) {
            program_.scopes.App()->Get<GameFeatures>().Instance.Multiplayer_Override =
                MultiplayerMode::VexaSyncTcp;
        }
        program_.scopes.App()->Get<StartUp>().ForceRestart();
    }

    std::string Play(const std::string& level) {
        LogIn();
        if (!Find<LevelScene>()) FindMatch(level);
        const std::string result = PlayMatch();
        GoOnTogether();
        Leave();
        std::cout << "menu" << std::endl;
        return result;
    }

    // The steps of a script, a word and what it is about in each line. All but the last two wait
    // until they can be done.
    //
    //     see Hello           it can be read somewhere
    //     press join of Foxes
    //     rests claim         it is there, but cannot be pressed
    //     tell count          prints what is written there
    //     meet scrapyard      finds a match on that map
    //     watch               the match that is on goes on for some seconds
    //     play                a scripted hero plays it to its end
    //     home                back to the menu, from wherever he is by then
    //     write Hello         into the field that was pressed
    //     key Enter
    std::string Follow(const std::string& file) {
        LogIn();
        KnowTheGame();
        std::ifstream script(file);
        if (!script) throw UsageError("There is no script " + file + ".");
        for (std::string line; std::getline(script, line);) {
            const size_t blank = std::min(line.find(' '), line.size());
            const std::string word = line.substr(0, blank);
            if (word.empty() || word[0] == '#') continue;
            const auto step = std::ranges::find(kSteps, word, &Step::word);
            if (step == std::end(kSteps)) throw UsageError("No script can " + word + ".");
            const std::string rest = line.substr(std::min(blank + 1, line.size()));
            Logger::Info("Script:", line);
            try {
                WaitFor([&] { return (this->*step->act)(rest); }, std::chrono::minutes(1));
                frames_.RunFor(std::chrono::milliseconds(50));  // what was pressed is noticed
            } catch (const Error& error) {
                throw Error("Cannot " + line + ": " + error.what() +
                            "\nThere is: " + hand_.ReadAll());
            }
        }
        return "done";
    }

  private:
    void LogIn() {
        WaitFor([&] { return Find<MainMenu>() || Find<LevelScene>(); });
        std::cout << "account " << Session().Get<UserProfile>().Profile.Varnel() << " data "
                  << program_.config.Game.Version() << std::endl;
        if (!IsInLesson()) return;
        // The first lesson is for people, so it is ended. Whoever has not joined yet would have to
        // come back to it.
        GameWorld& lesson = Find<LevelScene>()->World();
        WaitFor([&] { return lesson.Players->User() && lesson.Players->User()->Team != 0; });
        lesson.End();
        Leave();
    }

    // Makes the player somebody who needs no guidance any more.
    void KnowTheGame() {
        PlayerProfile& profile = Session().Get<UserProfile>().Profile;
        for (const auto& step : profile.Config().tutorialSteps) {
            profile.Tutorial.MarkStepFinished(step.Get());
        }
        for (const auto& level : profile.Config().levels) {
            if (level->tutorialLevel()) profile.PlayedLevels.MarkAsPlayed(*level->tutorialLevel());
        }
    }

    // --- Steps of a script

    struct Step {
        std::string_view word;
        bool (Visit::*act)(const std::string& rest);  // false as long as it cannot be done
    };
    static const Step kSteps[10];

    bool See(const std::string& text) { return hand_.Sees(text); }
    bool Press(const std::string& element) { return hand_.Press(element); }
    bool Rests(const std::string& element) { return hand_.Rests(element); }
    bool Tell(const std::string& element) {
        const std::string text = hand_.Read(element);
        if (!text.empty()) std::cout << element << " " << text << std::endl;
        return !text.empty();
    }
    bool Meet(const std::string& level) {
        FindMatch(level);
        return true;
    }
    bool Watch(const std::string&) {
        auto* match = Find<LevelScene>();
        return match && match->World().Frame() > 50;
    }
    bool PlayHere(const std::string&) {
        if (!Find<LevelScene>()) return false;
        std::cout << PlayMatch() << std::endl;
        return true;
    }
    bool GoHome(const std::string&) {
        if (!Find<MainMenu>()) Leave();
        return true;
    }
    bool Write(const std::string& text) {
        hand_.Write(text);
        return true;
    }
    bool Strike(const std::string& key) {
        hand_.Strike(key == "Enter" ? Key::Enter : Key::Escape);
        return true;
    }

    // --- On the way

    bool IsInLesson() {
        LevelScene* match = Find<LevelScene>();
        return match && &match->World().Setup.Level ==
                            program_.config.Game.Data().Settings->newPlayerIntroLevel();
    }

    void FindMatch(const std::string& level) {
        const LevelTemplate* wanted = program_.config.Game.Data().GetLevelById(level);
        if (!wanted) throw ArgumentError("There is no level " + level + ".");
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
        WaitFor([&] { return user.Profile.ActiveMatch.MatchJoinInfo() && !user.Dirty(); });
        std::cout << what << user.Profile.ActiveMatch.MatchJoinInfo()->roomId << std::endl;
    }

    // Goes into the next match with all who were in this one, as soon as they have said that they
    // come.
    void GoOnTogether() {
        auto& next = Session().Get<NextMatchHandler>();
        if (!next.UserJoinNextMatch()) return;
        const auto isPerson = [](const WorldPlayer* player) {
            return !player->IsFillerAi && !player->IsPveNpc();
        };
        const auto& players = next.InitialWorld()->Players->ActivePlayers();
        const auto people = static_cast<size_t>(std::ranges::count_if(players, isPerson));
        WaitFor([&] { return next.JoinedPlayers().size() == people; });
        next.TrySetMsToStartNextMatch(0);
        WaitFor([&] { return !Find<LevelScene>(); });
        WaitFor([&] { return Find<LevelScene>() != nullptr; });
        TellRoom("again ");
    }

    void Leave() {
        Session().Get<NextMatchHandler>().UserExitedMatch();
        Session().Get<LoadMainMenuSignal>().Dispatch();
        WaitFor([&] { return Find<MainMenu>() != nullptr; });
    }

    // An error dialog ends the visit: nobody is here to press its button.
    template <class Condition>
    void WaitFor(const Condition& condition,
                 std::chrono::seconds patience = HeadlessFrames::kPatience) {
        const auto isDone = [&] {
            if (const auto* dialog = Find<ErrorDialog>()) throw Error(dialog->messageTxt->Text());
            return condition();
        };
        frames_.RunUntil(isDone, patience);
    }
    template <class T>
    T* Find() {
        return program_.engine.scenes.FindFirst<T>();
    }
    Container& Session() { return *program_.scopes.Session(); }

    GameProgram program_;
    HeadlessFrames frames_{program_.engine};
    ScriptedHand hand_{program_.engine};
};

const Visit::Step Visit::kSteps[] = {
    {"see", &Visit::See},       {"press", &Visit::Press}, {"rests", &Visit::Rests},
    {"tell", &Visit::Tell},     {"meet", &Visit::Meet},   {"watch", &Visit::Watch},
    {"play", &Visit::PlayHere}, {"home", &Visit::GoHome}, {"write", &Visit::Write},
    {"key", &Visit::Strike},
};

}  // namespace

std::string VisitHeadless(const Options& options, const std::filesystem::path& dataFolder) {
    Visit visit(options, dataFolder);
    return options.script ? visit.Follow(*options.script) : visit.Play(*options.level);
}

}  // namespace grindle
