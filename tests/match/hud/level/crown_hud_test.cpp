/*
 * Checks the display of a mode in which a kill can win the crown: who wears it, where he is, the
 * one score, and the words at the end of the round. The match and the display have separate
 * clocks, so a test runs the match first and then the display.
 */
#include "match/hud/level/crown_hud.h"

#include "config/gameplay/level_rules.h"
#include "match/ending/round_ended_dialog.h"
#include "match/match_components.h"
#include "simulation/players/world_player.h"
#include "worldview/overlays/overlay_fixture.h"

namespace grindle {
namespace {

class CrownHudTest : public OverlayTest {
  protected:
    CrownHudTest() {
        RegisterMatchComponents(prototypes);
        content.AddEffect("crown");
        content.SetMode<LevelRuleJuggernaut>().juggernautEffect_id = "crown";
        content.Rules().winningScore = 30;
        content.Rules().maxPlayers = 4;
    }
    void Kill(int victim, int killer) {
        match->Kill(victim, killer);
        match->Run(2);
        Run(0.1);
    }
    // The dialog is shown anew at each call, so the text tells how the round would end at that
    // moment.
    std::string Result() {
        const auto& dialog = Show<RoundEndedDialog>("hud/round_ended");
        return dialog.ScoreText->Text() + ": " + dialog.ReasonText->Text();
    }
};

TEST_F(CrownHudTest, TellsWhoWearsItAndWhereHeIs) {
    Start(3);
    const auto& hud = Show<CrownHud>("hud/crown");
    // A hidden label counts as no news, whatever text it still holds.
    const auto news = [&] { return hud.newsTxt->Object().ActiveSelf() ? hud.newsTxt->Text() : ""; };
    Run(0.1);
    EXPECT_EQ(hud.wearerTxt->Text(), "Beat an enemy to be crowned");
    EXPECT_EQ(news(), "");
    EXPECT_EQ(Result(), "0: Nobody wore the crown at the end");

    Kill(1, 2);
    const std::string name = Hero(2).Owner.Name();
    EXPECT_EQ(hud.wearerTxt->Text(), name);
    EXPECT_EQ(news(), "Beat " + name + " to take the crown!");
    EXPECT_TRUE(hud.pointer->Object().ActiveSelf());
    EXPECT_EQ(Result(), "1: " + name + " wore the crown");
    // The score goes on rising while the crown is worn, from 1 after the kill to 2 here. The
    // display's own 4 s let the news vanish.
    match->Run(32);
    Run(4);
    EXPECT_EQ(hud.scoreTxt->Text(), "2") << "one count, whoever wears it";
    EXPECT_EQ(news(), "");
}

TEST_F(CrownHudTest, PointsNowhereWhileTheUserWearsIt) {
    Start(3);
    // The crown is won before the display exists, so it starts with a wearer and has no change to
    // tell.
    Kill(2, 1);
    const auto& hud = Show<CrownHud>("hud/crown");
    Run(0.1);
    EXPECT_EQ(hud.wearerTxt->Text(), Hero(1).Owner.Name());
    EXPECT_FALSE(hud.pointer->Object().ActiveSelf());
    EXPECT_FALSE(hud.newsTxt->Object().ActiveSelf()) << "he has had it all along";
    EXPECT_EQ(Result(), "1: You wore the crown");
}

}  // namespace
}  // namespace grindle
