// What a player is asked around a match: for a team, for a hero, and for his opinion.
#include <gtest/gtest.h>

#include "analytics/analytic_event_signal.h"
#include "app/features/game_features.h"
#include "config/gameplay/levels.h"
#include "config/root/settings.h"
#include "config/rules/cards.h"
#include "gameui/dialogs/basic_dialog.h"
#include "main/support/home.h"
#include "match/ending/round_ended_survey.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/choose_team/choose_team_dialog.h"
#include "match/level_scene.h"
#include "match/runtime/hero_numbers.h"
#include "match/runtime/world_sceno_runner.h"
#include "meta/profile/player_profile_stats.h"
#include "simulation/core/world.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

struct Player : Home {
    LevelScene& Enter(GameTypePackage game) {
        Get<LoadLevelSignal>().Dispatch(LoginMode::Offline, game, nullptr);
        for (int i = 0; i < 600 && !Find<LevelScene>(); ++i) Frame();
        return *Find<LevelScene>();
    }
    LevelTemplate& Level(const char* id) {
        return const_cast<LevelTemplate&>(*config.Game.Data().GetLevelById(id));
    }
    void Press(ButtonSymbol& button) {
        Home::Press(button);
        Run(0.5);
    }
    const WorldPlayer& User() { return *Find<LevelScene>()->World().Players->User(); }
};

TEST(Choices, ALevelMayAskForTheTeam) {
    Player player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    player.Level("scrapyard").autoJoinTeamsMask = 0;
    player.Enter({.levelTemplate = &player.Level("scrapyard")});
    auto* dialog = player.Wait<ChooseTeamDialog>();
    ASSERT_TRUE(dialog);
    for (ButtonSymbol* first : {dialog->joinBtn, dialog->spectateBtn}) {
        if (first->Object().Active()) player.Press(*first);
        player.Hold(Key::Escape, true);
        player.Hold(Key::Escape, false);
        auto* leaving = player.Wait<BasicDialog>(2);
        ASSERT_TRUE(leaving) << "whether to leave, also while he only watches";
        player.Press(*leaving->buttons[0]);
    }
    player.Press(*dialog->joinBtn);
    player.Press(*dialog->joinTeam2Btn);
    EXPECT_EQ(player.User().Team, 2);
    EXPECT_FALSE(player.Find<ChooseTeamDialog>());
    EXPECT_TRUE(player.Wait<InGameChooseClassMenu>()) << "and then for the hero";
}

TEST(Choices, OnlyDevelopersMayPlayAHeroThatTheyDoNotHave) {
    for (const bool isDeveloper : {false, true}) {
        Player player;
        ASSERT_TRUE(player.Wait<MainMenu>());
        player.Enter({.levelTemplate = &player.Level("scrapyard"), .devMode = isDeveloper});
        ASSERT_TRUE(player.Wait<InGameChooseClassMenu>());
        player.Hold(Key::Digit4, true);
        player.Run(5);
        EXPECT_EQ(player.User().HasActiveEntity(), isDeveloper);
    }
}

Routine Fall(Ref<Entity> hero) {
    co_await NextFrame{};
    hero->SetHealth(FixedNumber::Zero);
}

// Heroes are mostly chosen while the next life is awaited, and the old one is back before that.
TEST(Choices, WhoeverIsChosenComesAtOnceAlsoBehindTheMenu) {
    Player player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    // The world of death replays would miss the fall.
    player.scopes.App()->Get<GameFeatures>().Instance.Game_DeathReplayThreaded = false;
    LevelScene& match = player.Enter({.levelTemplate = &player.Level("scrapyard")});
    const auto& heroes = match.Player().Characters();
    const auto plays = [&](const CharacterTO& hero) {
        const WorldPlayer* user = match.World().Players->User();
        return user && user->Plays(hero.card->template_());
    };
    match.Player().Want(*heroes[0]);
    ASSERT_TRUE(player.RunUntil(
        [&] { return plays(*heroes[0]) && match.World().Rules->WithinActiveTime(); }, 15));
    match.World().Tasks->Start(Fall(player.User().GetEntity()), nullptr);
    ASSERT_TRUE(player.RunUntil([&] { return !player.User().HasActiveEntity(); }, 2));
    match.World().Players->UserWantsToChangeClass = true;
    ASSERT_TRUE(player.Wait<InGameChooseClassMenu>());
    ASSERT_TRUE(player.RunUntil([&] { return plays(*heroes[0]); }, 15));
    const CharacterTO* before = player.User().SpawnedHeroTO;
    const auto numbers = HeroesByNumber(match.World(), player.config.Game);
    const Key another = numbers[0] == GetEntity(before) ? Key::Digit2 : Key::Digit1;
    player.Hold(another, true);
    player.Run(0.5);
    player.Hold(another, false);
    EXPECT_NE(player.User().SpawnedHeroTO, before);

    // The next change has to wait, and is called off by choosing the present hero.
    const CharacterTO* present = player.User().SpawnedHeroTO;
    match.Player().Want(*before);
    player.Run(1);
    EXPECT_EQ(player.User().HeroWaitingToSpawn, before);
    match.Player().Want(*present);
    player.Run(6);
    EXPECT_EQ(player.User().SpawnedHeroTO, present);
}

struct Answers : Live {
    void Hear(const AnalyticEvent& event) {
        if (event.EventName.starts_with("survey")) names.push_back(event.EventName);
    }
    std::vector<std::string> names;
};

TEST(Choices, RegularsAreAskedOnceWhatTheyThinkOfTheMatch) {
    Player player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    const LevelTemplate& level = player.Level("scrapyard");
    const_cast<Settings&>(*player.config.Game.Data().Settings).surveyAppearsAfterNumberOfMatches =
        2;
    player.Profile().Stats.AddOne(PlayerStatKey::RoundsLost);  // a round lost anywhere counts
    player.Profile().MarkDirty();
    Answers answers;
    player.Get<AnalyticEventSignal>().Add(Bind<&Answers::Hear>(&answers));
    LevelScene& match = player.Enter({.levelTemplate = &level});
    match.Player().Want(*match.Player().Characters()[0]);
    player.Run(15);
    match.World().End();
    auto* survey = player.Wait<RoundEndedSurvey>(60);
    ASSERT_TRUE(survey);
    for (int i = 0; i < 5 && player.Find<RoundEndedSurvey>(); ++i) {
        player.Press(*survey->positiveAnswerBtn);
        player.Run(1.5);
    }
    EXPECT_FALSE(answers.names.empty());
    EXPECT_TRUE(player.Wait<MainMenu>(30));
    EXPECT_TRUE(player.device.SurveyAnswered.Get());
}

}  // namespace
}  // namespace grindle
