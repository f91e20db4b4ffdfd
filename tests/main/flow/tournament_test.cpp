#include <gtest/gtest.h>

#include <set>

#include "config/meta/arenas.h"
#include "config/meta/requirements.h"
#include "config/meta/tournaments.h"
#include "config/root/game_config.h"
#include "engine/ui/controls/scroll_view.h"
#include "gameui/dialogs/basic_dialog.h"
#include "main/support/home.h"
#include "match/ending/round_ending_screen.h"
#include "match/level_scene.h"
#include "menus/tournaments/knock_out_tournament_dialog.h"
#include "menus/tournaments/knock_out_tournament_panel_ui.h"
#include "menus/tournaments/tournament_button.h"
#include "meta/economy/player_monies.h"
#include "meta/tournaments/player_tournaments.h"
#include "peers/web/planned_tournaments.h"
#include "protostore/json/tessel_json.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// Takes part in the first ladder, with so many Cogs. Null where the menu does not lead there.
KnockOutTournamentDialog* EnterLadder(Home& player, int cogs) {
    const auto* card = player.Wait<TournamentButton>();
    if (!card) return nullptr;
    player.Profile().Monies.Set(1u, cogs);
    player.Press(*card->Button);
    auto* dialog = player.Wait<KnockOutTournamentDialog>();
    if (!dialog) return nullptr;
    player.Press(*dialog->enrolBtn);
    player.Run(0.5);
    return dialog;
}

// The way from the arenas into the tournament, to its first match, and out of the second one.
TEST(Tournament, IsEnteredAndPlayedFromTheMenu) {
    Home player;
    auto* card = player.Wait<TournamentButton>();
    ASSERT_TRUE(card);
    player.Profile().Monies.Set(1u, 150);
    player.Press(*card->Button);
    auto* dialog = player.Wait<KnockOutTournamentDialog>();
    ASSERT_TRUE(dialog);
    EXPECT_FALSE(dialog->panel->playBtn->Object().Active());
    player.Press(*dialog->enrolBtn);
    player.Run(0.5);
    EXPECT_EQ(player.Profile().Monies.Get(1u), 50);

    player.Hold(Key::Enter, true);
    player.Run(0.1);
    player.Hold(Key::Enter, false);
    auto* match = player.Wait<LevelScene>();
    ASSERT_TRUE(match);
    EXPECT_EQ(match->World().Setup.SetupTO.tournament_id, "iron-ladder");
    player.Run(15);
    match->World().Players->User()->UsedCheat = true;  // it counts, however short it was
    match->World().End();
    player.Run(1);
    const auto& tournaments = player.Profile().Tournaments.ActiveTournaments();
    ASSERT_EQ(tournaments.size(), 1u);
    const auto& progress = static_cast<PlayerKnockOutTournament&>(*tournaments[0]).Read();
    EXPECT_EQ(progress.atPosition + 3 - progress.numberOfLives, 1);

    // A match that is left in the middle is lost.
    const int lives = progress.numberOfLives;
    player.Profile().TellMatchStarted(match->World().Setup.SetupTO, nullptr);
    player.Get<LoadMainMenuSignal>().Dispatch();
    player.Run(5);
    ASSERT_TRUE(player.Wait<TournamentButton>());
    EXPECT_EQ(progress.numberOfLives, lives - 1);
}

// "One more" comes up where he has just pressed "Take part".
TEST(Tournament, AsksBeforeALadderIsSkippedOrALifeIsBought) {
    Home player;
    auto* dialog = EnterLadder(player, 300);
    ASSERT_TRUE(dialog);
    EXPECT_FALSE(dialog->prestigeBtn->Object().Active()) << "while he can climb this one";
    auto& ladder = dynamic_cast<PlayerKnockOutTournament&>(
        *player.Profile().Tournaments.ActiveTournaments()[0]);
    while (ladder.HasLivesLeft()) ladder.DebugMatchLost();
    player.Run(0.5);
    player.Press(*dialog->prestigeBtn);
    player.Run(0.5);
    const auto* question = player.Find<BasicDialog>();
    ASSERT_TRUE(question);
    EXPECT_NE(question->bodyTxt->Text().find("100 Cogs, 5 Gems, Tin box, Brass box"),
              std::string::npos);
    EXPECT_EQ(player.Profile().Monies.Get(1u), 200);
    player.Press(*question->buttons[1]);
    player.Run(0.5);

    player.Profile().Monies.Set(2u, 50);
    for (const size_t answer : {1, 0}) {
        player.Press(*dialog->buyLifeBtn);
        player.Run(0.5);
        question = player.Find<BasicDialog>();
        ASSERT_TRUE(question);
        EXPECT_EQ(player.Profile().Monies.Get(2u), 50);
        player.Press(*question->buttons[answer]);
        player.Run(0.5);
    }
    EXPECT_EQ(player.Profile().Monies.Get(2u), 40);
    EXPECT_EQ(ladder.GetNumberOfLivesInTournament(), 1);
}

TEST(Tournament, TheNextLadderShowsItsFirstStep) {
    Home player;
    auto* dialog = EnterLadder(player, 300);
    ASSERT_TRUE(dialog);
    auto& ladder = dynamic_cast<PlayerKnockOutTournament&>(
        *player.Profile().Tournaments.ActiveTournaments()[0]);
    while (!ladder.HasFinishedCurrentSequence()) ladder.DebugMatchWon();
    player.Run(0.5);
    ASSERT_TRUE(TryPurchase(player.Profile(), ladder.PrestigeTournament()));
    player.Run(0.5);
    const auto& panel = dynamic_cast<KnockOutTournamentPanelUi&>(*dialog->panel);
    const auto* view = GetComponentInParents<ScrollView>(*panel.stepContainer, false);
    ASSERT_TRUE(view);
    ASSERT_GT(view->content->Size().x, view->Viewport().Size().x);
    EXPECT_EQ(view->Position().x, 0);
}

TEST(Tournament, ComesAndGoesWhileThePlayerLooksOn) {
    Home player;
    ASSERT_TRUE(player.Wait<TournamentButton>());
    const auto names = [&] {
        player.Run(0.3);
        std::vector<TournamentButton*> cards;
        player.Find<MainMenu>()->Object().FindAll(cards);
        std::set<std::string> found;
        for (const auto* card : cards) found.insert(card->Tournament()->Id());
        return found;
    };
    auto& config = const_cast<GameConfig&>(player.Profile().Config());
    PlanTournaments(config, player.Profile().NowMs(), false);
    EXPECT_EQ(names(), (std::set<std::string>{"iron-ladder", "night-shift", "grand-ladder"}));
    EXPECT_EQ(player.Find<TournamentButton>()->Tournament()->Id(), "night-shift")
        << "what he can play at once comes first";
    for (auto& tournament : config.tournaments) {
        if (tournament->id == "night-shift") tournament->durationMsecs = 1;
    }
    EXPECT_EQ(names(), (std::set<std::string>{"iron-ladder", "grand-ladder"}));
}

TEST(Tournament, StaysUnderTheFingerWhereItsArenaIsHidden) {
    Home player;
    ASSERT_TRUE(player.Wait<TournamentButton>());
    auto& config = const_cast<GameConfig&>(player.Profile().Config());
    for (auto& arena : config.arenas) {
        arena->showRequirement = TesselJson::Deserialize<RequirementTemplate>(
            R"({"requirements": [{"_type": "RequireHeroCount", "numOwnedHeroes": 99}]})");
    }
    PlanTournaments(config, player.Profile().NowMs(), false);
    player.Run(0.5);
    const Weak<TournamentButton> card(player.Find<TournamentButton>());
    ASSERT_TRUE(card);
    player.Run(0.5);
    EXPECT_TRUE(card);
}

// The ending of his last match there does not offer another one, either.
TEST(Tournament, HasNothingToPressAtTheTopOfTheLastLadderButItsPrizes) {
    Home player;
    auto* dialog = EnterLadder(player, 5000);
    ASSERT_TRUE(dialog);
    auto& ladder = dynamic_cast<PlayerKnockOutTournament&>(
        *player.Profile().Tournaments.ActiveTournaments()[0]);
    while (TryPurchase(player.Profile(), ladder.PrestigeTournament())) {
    }
    const auto climb = [&](int stepsLeft) {
        while (ladder.GetStepInTournament() + stepsLeft < ladder.GetNumberOfStepsInTournament()) {
            ladder.DebugMatchWon();
        }
    };
    climb(1);
    player.Run(0.5);
    player.Press(*dialog->panel->playBtn);
    auto* match = player.Wait<LevelScene>();
    ASSERT_TRUE(match);
    player.Run(8);
    match->World().End();
    player.Run(0.5);
    climb(0);
    const auto* ending = player.Wait<RoundEndingScreen>();
    ASSERT_TRUE(ending);
    player.Run(0.2);
    EXPECT_FALSE(ending->nextButton->Object().Active());
    EXPECT_EQ(ending->ButtonForEnter(), ending->leaveButton);

    player.Press(*ending->leaveButton);
    const auto* card = player.Wait<TournamentButton>();
    ASSERT_TRUE(card);
    while (ladder.ClaimNextClaimableReward()) {
    }
    player.Run(1);
    player.Press(*card->Button);
    dialog = player.Wait<KnockOutTournamentDialog>();
    ASSERT_TRUE(dialog);
    player.Run(0.5);
    for (const auto* button : {dialog->panel->playBtn, dialog->enrolBtn, dialog->buyLifeBtn,
                               dialog->prestigeBtn, dialog->claimBtn}) {
        EXPECT_FALSE(button->Object().Active()) << button->Object().name;
    }
}

TEST(Tournament, SaysWhatItCostsBeforeItBegins) {
    Home player;
    auto* card = player.Wait<TournamentButton>();
    ASSERT_TRUE(card);
    constexpr int64_t kHour = 3'600'000;
    PlayerProfile& profile = player.Profile();
    auto plan = static_cast<const KnockoutTournamentTemplate&>(
        *profile.Config().GetTournamentById("iron-ladder"));
    plan.startDateTimeMsecs = profile.NowMs() + kHour;
    plan.teaserDurationMsecs = 2 * kHour;
    plan.enrollCost->amount = 250;
    PlayerKnockoutTournamentTO progress;
    PlayerKnockOutTournament announced(profile.Tournaments, plan, progress);
    announced.Inject(*player.scopes.Session());
    auto& panel = dynamic_cast<KnockOutTournamentPanelUi&>(*card->panel);
    panel.PopulateFromBase(announced);
    EXPECT_EQ(panel.enrolCost->Amount(), 250);
}

}  // namespace
}  // namespace grindle
