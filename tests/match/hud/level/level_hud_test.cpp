#include "match/hud/level/level_hud.h"

#include "match/hud/level/kill_stream.h"
#include "match/hud/level/level_hud_2_team_scores.h"
#include "match/hud/level/segmented_bar_element.h"
#include "match/support/hud_fixture.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

class LevelHudTest : public HudTest {};

TEST_F(LevelHudTest, ScoresAreShownHalfASecondLateAndFlyingPointsLaterStill) {
    Start();
    auto& hud = Show<LevelHud2TeamScores>("hud/team_scores");
    const auto shown = [&] { return hud.team1ScoreTxt->Text() + ":" + hud.team2ScoreTxt->Text(); };
    EXPECT_EQ(shown(), "00:00");
    World().Scores->SetTeamScore(2, 12);
    Run(0.4);
    EXPECT_EQ(shown(), "00:00");
    Run(0.2);
    EXPECT_EQ(shown(), "00:12");

    scope->Get<TemporaryScoreSignal>().Dispatch(Hero(1), 1);
    World().Scores->SetTeamScore(1, 1);
    Run(0.8);
    EXPECT_EQ(shown(), "00:12") << "the point is still on its way";
    scope->Get<TemporaryScoreResetSignal>().Dispatch();
    EXPECT_EQ(shown(), "01:12");
}

TEST_F(LevelHudTest, TheKillStreamKeepsTheLastKillsForAWhile) {
    Start();
    auto& kills = Show<KillStream>("hud/level");
    kills.MaxCount = 2;
    Run(0.1);
    const auto lines = [&] {
        std::string text;
        for (const SceneObject* line : kills.Object().Children()) {
            if (!line->ActiveSelf()) continue;
            const auto* item = line->Get<KillStreamItem>();
            text += item->killerTxt->Text() + ">" + item->victimTxt->Text() + " ";
        }
        return text;
    };
    const std::string one = Hero(1).Owner.Name();
    const std::string two = Hero(2).Owner.Name();
    for (const int victim : {1, 2, 2}) {
        World().Entities->Died.Dispatch(Hero(victim));
        Run(0.1);
    }
    // Nobody else did it.
    EXPECT_EQ(lines(), two + ">" + two + " " + two + ">" + two + " ");
    Run(7);
    EXPECT_EQ(lines(), "");
}

TEST_F(LevelHudTest, TheWayBackIsCountedInWholeSeconds) {
    Start();
    WorldPlayer& user = *World().Players->User();
    user.HeroSecondsToRespawn = FixedNumber::FromTwoDecimal(210);
    const Weak<SpawningInSecsHud> hud = &Show<SpawningInSecsHud>("hud/spawning_in");
    Run(0.05);
    EXPECT_EQ(hud->timeLeftTxt->Text(), "Spawning in 3");
    user.HeroSecondsToRespawn = FixedNumber::Zero;
    Run(0.1);
    EXPECT_FALSE(hud);
}

TEST_F(LevelHudTest, AShieldMakesTheBarLongerThanTheMaximum) {
    SegmentedBarElement bar;
    bar.SetBars(800, 1200, 1000);
    EXPECT_NEAR(bar.HealthPercent(), 0.667, 0.001);
    EXPECT_EQ(bar.ShieldPercent(), 1);
    bar.SetBars(0, 0, 0.2f);
    EXPECT_EQ(bar.HealthPercent(), 0) << "a maximum of nothing divides nothing";
}

}  // namespace
}  // namespace grindle
