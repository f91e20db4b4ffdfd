/*
 * Plays small test matches and reads from the scene what the HUD shows of them. A test changes its
 * content first, then calls Start, puts one part of the HUD on the screen with Show, and looks at
 * texts, active objects and bars after some time has passed. There are two clocks: Run takes
 * seconds and moves the views on, while match->Run takes frames of the simulation, 15 to a second.
 * Events reach the HUD through signals and values of the world, so some tests dispatch a signal
 * directly and others let heroes really kill each other.
 */
#include "match/hud/level/level_hud.h"

#include <set>

#include "config/ui/match.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/controls.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "config/gameplay/level_rules.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "match/hud/level/achievement_hud.h"
#include "match/hud/level/control_zone_hud.h"
#include "match/hud/level/death_panels.h"
#include "match/hud/level/kill_stream.h"
#include "match/hud/level/level_hud_2_team_portraits.h"
#include "match/hud/level/level_hud_2_team_scores.h"
#include "match/hud/level/other_score_huds.h"
#include "match/support/hud_fixture.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/achievement_tracker.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/camera/follow_cam.h"
#include "worldview/overlays/segmented_bar_element.h"
#include "worldview/replay/respawn_huds.h"
#include "worldview/script/world_sceno_rule_messaging.h"
#include "worldview/views/objectives/control_zone_display.h"

namespace grindle {
namespace {

// All texts that are seen below an object, in their order.
std::string Texts(const SceneObject& object) {
    // Each label leaves a bar behind it, even an empty one. So "" means that no label was found at
    // all, and "0|" is one label that reads 0.
    std::vector<Label*> labels;
    object.FindAll(labels);
    std::string all;
    for (const Label* label : labels) all += label->Text() + "|";
    return all;
}

class LevelHudTest : public HudTest {
  protected:
    std::string NameOf(int player) { return Hero(player).Owner.Name(); }
    // Everything that the HUD says of deaths, besides the lines of the kill stream.
    std::string Notices() {
        // The panels for a kill and for a death are of one type, so the name of the parent object
        // tells them apart. A result reads "you_killed:" or "you_died:" with the player's name and
        // a space, and it is empty once no panel is left.
        std::vector<PlayerPanel*> panels;
        scope->Get<GameRootUI>().HudLayer().FindAll(panels);
        std::string all;
        for (const PlayerPanel* panel : panels) {
            all += panel->Object().Parent()->name + ":" + panel->nameTxt->Text() + " ";
        }
        return all;
    }
};

// --- Scores

TEST_F(LevelHudTest, ScoresAreShownHalfASecondLateAndFlyingPointsLaterStill) {
    Start();
    auto& hud = Show<LevelHud2TeamScores>("hud/team_scores");
    const auto shown = [&] { return hud.team1ScoreTxt->Text() + ":" + hud.team2ScoreTxt->Text(); };
    EXPECT_EQ(shown(), "00:00");
    // The new score is looked for on both sides of the half second: after 0.4 s the old one still
    // stands, after 0.6 s the new one.
    World().Scores->SetTeamScore(2, 12);
    Run(0.4);
    EXPECT_EQ(shown(), "00:00");
    Run(0.2);
    EXPECT_EQ(shown(), "00:12");

    // The flying point is announced before the score changes, so that the HUD knows it has to hold
    // the score back. After 0.8 s the usual half second is long over, yet the old score stays
    // until the reset signal, which shows the new one at once, without another frame.
    scope->Get<TemporaryScoreSignal>().Dispatch(Hero(1), 1);
    World().Scores->SetTeamScore(1, 1);
    Run(0.8);
    EXPECT_EQ(shown(), "00:12") << "the point is still on its way";
    scope->Get<TemporaryScoreResetSignal>().Dispatch();
    EXPECT_EQ(shown(), "01:12");

    // Four changes follow each other after 0.3 s, each before the half second of the last is over.
    // A delay that began anew with each change would leave "01:12" standing for all of the 1.2 s.
    for (int score = 13; score <= 16; ++score) {
        World().Scores->SetTeamScore(2, score);
        Run(0.3);
    }
    EXPECT_NE(shown(), "01:12") << "points without a pause are shown, too";
}

TEST_F(LevelHudTest, EverybodysScoresNameTheOneWhoLeads) {
    content.Rules().winningScore = 0;
    Start();
    auto& hud = Show<LevelHudMultiTeamScores>("hud/multi_team_scores");
    Run(0.05);
    // At equal scores nobody leads: no name is bold and the teams keep their order. Once team 2
    // has points, its line moves up and becomes bold, and its score gets a comma for the
    // thousands.
    EXPECT_EQ(hud.txt->Text(), "01:00\n" + NameOf(1) + ": 0\n" + NameOf(2) + ": 0");
    World().Scores->SetTeamScore(2, 1200);
    Run(0.05);
    EXPECT_EQ(hud.txt->Text(), "01:00\n<b>" + NameOf(2) + ": 1,200</b>\n" + NameOf(1) + ": 0");
}

TEST_F(LevelHudTest, ALeadIsMeasuredByHowFarItMayGet) {
    content.Rules().canScoreDifferenceCap = 5;
    Start();
    auto& hud = Show<LevelHudTwoTeamScoreDifferenceHud>("hud/score_difference");
    // Both teams have points, so that the lead differs from the plain score: 7 - 2 = 5 is just the
    // cap. Team 1 is therefore marked as being at the cap with a full bar, 5 / 5 = 1, and the
    // other side reads 0 instead of a negative number.
    World().Scores->SetTeamScore(2, 2);
    World().Scores->SetTeamScore(1, 7);
    Run(2);
    EXPECT_EQ(hud.team1ScoreTxt->Text() + ":" + hud.team2ScoreTxt->Text(), "5:0");
    EXPECT_TRUE(hud.atCapTeam1->ActiveSelf());
    EXPECT_FALSE(hud.atCapTeam2->ActiveSelf());
    EXPECT_NEAR(hud.team1Bar->Value(), 1, 0.01);
}

TEST_F(LevelHudTest, PortraitsShowTheOwnTeamAndWhoIsOut) {
    content.Rules().maxPlayers = 4;
    Start(4);
    auto& hud = Show<LevelHud2TeamPortraits>("hud/team_portraits");
    Run(0.1);
    std::vector<HudPortrait*> portraits;
    hud.Object().FindAll(portraits);
    ASSERT_EQ(portraits.size(), 2u) << "players 1 and 3";
    // Kill takes the victim first and the one who beat him second. Player 3 is the second
    // portrait, so only that one loses its health bar.
    match->Kill(3, 2);
    Run(0.1);
    EXPECT_TRUE(portraits[0]->healthBar->Object().ActiveSelf());
    EXPECT_FALSE(portraits[1]->healthBar->Object().ActiveSelf());
}

TEST_F(LevelHudTest, AStoredValueTellsHowFullItIsAndWhoStoresIt) {
    for (const int start : {11, 12}) content.AddNode<LvlActWaitTemplate>(start);
    // The numbers are hundredths: one value takes 1.00 s and the goal is 10.00. The second entry
    // of the starts belongs to team 2, so node 12 lets that team store.
    auto& value = content.AddNode<LvlStoreValueTemplate>(2);
    value.triggerStartsPerTeam = {11, 12};
    value.durationForOneValue2dp = 100;
    value.scoreWhenReachValue2dp = 1000;
    Start();
    auto& hud = Show<StoreValueHud>("hud/store_value");
    match->RunWith([](TestClient& client) {
        // Any node leads to the context in which the others can be found by their id. The first
        // one is there because the content above has added nodes.
        LevelNodesContext& nodes = *client.world.Nodes->AllNodes().front()->NodesContext;
        LevelNode& start = *nodes.FindFromId(12);
        start.Triggered.Dispatch(start, nullptr);
    });
    // Five seconds at 15 frames each store 5 of 10 values, which makes the 50.0% and the fill of
    // 0.5.
    match->Run(5 * 15);
    Run(0.1);
    EXPECT_EQ(hud.percentText->Text(), "50.0%");
    EXPECT_NEAR(hud.fill->FillAmount(), 0.5, 0.01);
    EXPECT_EQ(hud.currentlyHoldingColor->Team, 2);
}

// --- Kills

TEST_F(LevelHudTest, TheKillStreamKeepsTheLastKillsForAWhile) {
    Start();
    auto& kills = Show<KillStream>("hud/level");
    // Set before the first death, so that the third line has to push out the oldest.
    kills.MaxCount = 2;
    Run(0.1);
    const auto lines = [&] {
        std::string text;
        for (const SceneObject* line : kills.Object().Children()) {
            // Only active lines count. A line may still be a child of the stream without being
            // shown.
            if (line->ActiveSelf()) text += Texts(*line) + " ";
        }
        return text;
    };
    const std::string one = NameOf(1);
    const std::string two = NameOf(2);
    // The first victim differs from the other two. With room for two lines, only those of player 2
    // may be left; had the newest been dropped instead, player 1 would still be named.
    for (const int victim : {1, 2, 2}) {
        World().Entities->Died.Dispatch(Hero(victim));
        Run(0.1);
    }
    // A death that nobody else has caused names the victim twice.
    EXPECT_EQ(lines(), two + "|" + two + "| " + two + "|" + two + "| ");
    Run(7);
    EXPECT_EQ(lines(), "");
}

TEST_F(LevelHudTest, TheUserIsToldOfHisOwnKillsAndOfWhoBeatHim) {
    content.Rules().maxPlayers = 4;
    Start(4);
    Show<KillStream>("hud/level");
    Run(0.1);
    // The user is player 1. Players 3 and 4 fight this out without him, so neither panel may
    // appear.
    match->Kill(4, 3);
    Run(0.1);
    EXPECT_EQ(Notices(), "") << "no business of his";
    match->Kill(2, 1);
    Run(0.1);
    EXPECT_EQ(Notices(), "you_killed:" + NameOf(2) + " ");
    Run(3);
    EXPECT_EQ(Notices(), "");
    match->Run(45);  // until he is back
    // The user's hero only hurts player 2, and player 3 then beats him. That makes the user a
    // helper, which is told in other words than a kill of his own. The victim had to be back
    // first, hence the frames above.
    match->RunWith([](TestClient& client) {
        AbilityOutput output;
        output.damage.Make().damageMin = Value(20);
        client.world.AbilityOutputs->DeployDirectOutput(&output, client.HeroOf(1),
                                                        client.HeroOf(2));
    });
    match->Kill(2, 3);
    Run(0.1);
    const std::string texts = Texts(scope->Get<GameRootUI>().HudLayer());
    EXPECT_NE(texts.find("You helped to beat|" + NameOf(2)), std::string::npos) << texts;
    Run(3);
    match->Kill(1, 3);
    Run(0.1);
    // Here the panel names the one who beat the user, whereas the panel for his own kill names the
    // victim.
    EXPECT_EQ(Notices(), "you_died:" + NameOf(3) + " ");
    Run(3);
    EXPECT_EQ(Notices(), "");
    match->Run(45);
    match->Kill(1, 3);
    Run(0.1);
    EXPECT_NE(Notices(), "");
    // The panel has been seen just now and would go by itself only later. The end of the match has
    // to take it away early.
    World().End();
    Run(0.1);
    EXPECT_EQ(Notices(), "") << "the result is shown";
}

TEST_F(LevelHudTest, KillsOfThisLifeAreCountedUntilTheyAreScored) {
    Start();
    auto& hud = Show<StatDisplayHud>("hud/kills_this_spawn");
    Run(0.1);
    match->Kill(2, 1);
    Run(0.1);
    EXPECT_EQ(Texts(hud.Object()), "1|");
    // The reset sets the count to 0 and shows for a while how many kills were scored. That second
    // label is gone after three seconds, while the count itself stays.
    World().Players->User()->StatsTracker.ResetKillsThisSpawn(false);
    Run(0.1);
    EXPECT_EQ(Texts(hud.Object()), "0|SCORED: 1|");
    Run(3);
    EXPECT_EQ(Texts(hud.Object()), "0|");
}

TEST_F(LevelHudTest, AHiddenMatchShowsNoKillsLater) {
    Start();
    auto& kills = Show<KillStream>("hud/level");
    Run(0.1);
    {
        // The pause lasts as long as this object lives, which is to the end of the block. The kill
        // and the achievement both fall into it.
        const auto pause = scope->Get<WorldView>().Pause();
        Run(0.1);
        match->Kill(2, 1);
        World().achievementTracker->AchievementGained.Dispatch(*World().Players->User(),
                                                               {.Message = "Double kill"});
        Run(0.1);
    }
    // Leaves time for anything that was only put off during the pause to show up after all.
    Run(0.5);
    EXPECT_EQ(Texts(kills.Object()), "");
    EXPECT_EQ(Texts(scope->Get<GameRootUI>().HudLayer()).find("Double kill"), std::string::npos);
    EXPECT_EQ(Notices(), "");
}

TEST_F(LevelHudTest, AnnouncementsWaitForEachOther) {
    Start();
    auto& hud = Show<AchievementHud>("hud/level");
    Run(0.1);
    const auto gain = [&](const char* message) {
        World().achievementTracker->AchievementGained.Dispatch(*World().Players->User(),
                                                               {.Message = message});
    };
    // Both are gained in the same moment. The first stands alone after 0.5 s, the second alone
    // after 2.5 s, and after 5 s nothing is left, so they are shown neither together nor one
    // instead of the other.
    gain("Double kill");
    gain("Revenge");
    Run(0.5);
    EXPECT_EQ(Texts(hud.Object()), "Double kill|");
    Run(2);
    EXPECT_EQ(Texts(hud.Object()), "Revenge|");
    Run(2.5);
    EXPECT_EQ(Texts(hud.Object()), "");
}

// Who calls himself "<size=500>" fills no screens.
TEST_F(LevelHudTest, NamesAreShownAsTheyAre) {
    Start();
    Show<KillStream>("hud/level");
    Run(0.1);
    match->Kill(2, 1);
    World().achievementTracker->AchievementGained.Dispatch(*World().Players->User(),
                                                           {.Message = NameOf(2)});
    Run(0.1);
    std::vector<Label*> labels;
    scope->Get<GameRootUI>().HudLayer().FindAll(labels);
    // Keeps just the labels that read exactly as the name. There are three: the victim in the kill
    // stream, the panel for the user's kill, and the achievement whose message was made to be the
    // name.
    std::erase_if(labels, [&](const Label* label) { return label->Text() != NameOf(2); });
    EXPECT_EQ(labels.size(), 3u);
    for (const Label* label : labels) {
        EXPECT_FALSE(label->Style().markup) << label->Object().ToString();
    }
}

// After a pause the match catches up with all that was announced meanwhile.
TEST_F(LevelHudTest, TheRulesAnnounceOnlyWhatIsNew) {
    // The overlay is created from this id, so the id stands among the assets as well. Both are set
    // before Start.
    content.config.uiInGame.Make().overlay.Make().fullTextOverlay_id = "ui/full_text";
    assets = {"ui/full_text"};
    Start();
    auto& messages = Show<WorldScenoRuleMessaging>("hud/level");
    Run(0.1);
    const auto announce = [&](const char* text) {
        LevelRuleMessage message;
        message.text = text;
        World().FindComponent<LevelRuleMessaging>()->MessageTriggered.Dispatch(message);
    };
    // Both messages come while the frames are paused, as if the match were catching up. They are
    // old by the time it goes on, and none of them may be shown afterwards.
    World().IO->SetFramesPaused(true);
    announce("60 seconds remaining!");
    announce("30 seconds remaining!");
    World().IO->SetFramesPaused(false);
    Run(0.2);
    EXPECT_EQ(Texts(scope->Get<GameRootUI>().BottomLayer()), "");
    // The exact text proves that nothing piles up: after "2" and "1" it is "1|" and not "2|1|". An
    // empty message clears the place, and the next one must still be able to fill it again.
    const std::pair<const char*, const char*> kShown[] = {
        {"2", "2|"}, {"1", "1|"}, {"", ""}, {"3", "3|"}};  // each in the place of the last
    for (const auto& [text, shown] : kShown) {
        announce(text);
        Run(0.1);
        EXPECT_EQ(Texts(scope->Get<GameRootUI>().BottomLayer()), shown);
    }
    // The text hangs in the bottom layer, apart from the component that has put it there, and
    // still has to go with it.
    messages.Object().Destroy();  // as at the end of the match
    Run(0.1);
    EXPECT_EQ(Texts(scope->Get<GameRootUI>().BottomLayer()), "");
}

// --- Zones

class ZonesTest : public LevelHudTest {
  protected:
    // The names and the places are filled in the same order: "east" goes with uid 25 at x = 5.00,
    // "west" with uid 15 at x = -5.00. The layout refers to its zones by the uid of their circles,
    // so both numbers must agree.
    ZonesTest() {
        constexpr uint32_t kZone = 6;
        auto& rules = content.SetMode<LevelRuleControlZone>();
        rules.controlZone_id = kZone;
        rules.zoneNames = {"east", "west"};
        content.AddEntity<ControlZoneEntityTemplate>(kZone).zoneRange2dp = 300;
        for (const int x : {5, -5}) {
            PhysicsCircleTemplate place;
            place.uid = 20 + x;
            place.x2dp = x * 100;
            place.radius2dp = 300;
            content.Layout().layers.back()->circles.emplace_back(std::move(place));
            // The uid is worked out again because the circle has been moved into the layout by
            // now.
            content.Layout().controlZones.push_back(20 + x);
        }
    }
};

TEST_F(ZonesTest, StandInTheOrderInWhichTheyAreSeen) {
    Start();
    SceneObject& eye = engine.Create("eye", root);
    eye.Add<Camera>();
    const SceneObject& hud = Show<ControlZoneHud>("hud/control_zones").Object();
    Run(0.05);
    // The rules list east first, so this order cannot come from them. It comes from the camera,
    // and turning that by 180 degrees swaps left and right.
    EXPECT_EQ(Texts(hud), "west|east|");
    eye.transform.SetRotation(FromEuler({50, 180, 0}));
    Run(0.05);
    EXPECT_EQ(Texts(hud), "east|west|");
}

// Props of zones are there before the user has a team.
TEST_F(ZonesTest, WearTheColoursInWhichTheUserSeesTheTeams) {
    Start();
    const auto isZone = [](const Ref<Entity>& entity) { return entity->ControlZone; };
    // Dereferencing the result needs a zone in the world, which the rules and the places of
    // ZonesTest provide.
    const Entity& zone = **std::ranges::find_if(World().Entities->Entities(), isZone);
    SceneObject& object = engine.Create("zone", root);
    auto& prop = object.Add<CapturePointSequencer>();
    auto& display = object.Add<ControlZoneDisplay>();
    // The display has to know its sequencer and be injected before Init gives it the zone.
    display.visualSequencer = &prop;
    scope->Inject(object);
    display.Init(zone);
    // Starts without a team, then takes each side. The colours are read anew from the hooks each
    // time, as they depend on the team the user is in. Index 0 of the prop is team 1 and index 1
    // is team 2.
    for (const int team : {0, 2, 1}) {
        World().Players->ForceSetTeam(*World().Players->User(), team);
        Run(0.05);
        const auto& hooks = scope->Get<WorldScenoHooks>();
        EXPECT_EQ(prop.teamColor[0], hooks.GetTeamColor(1)) << team;
        EXPECT_EQ(prop.teamColor[1], hooks.GetTeamColor(2)) << team;
    }
}

// --- The rest

TEST_F(LevelHudTest, EachClickShowsTheMatchThroughTheNextCamera) {
    for (const float fieldOfView : {20, 30, 40}) {
        CameraPresetTemplate preset;
        preset.fov = fieldOfView;
        content.Settings().cameraPresets.emplace_back(std::move(preset));
    }
    Start();
    SceneObject& eye = engine.Create("eye", root);
    const Camera& camera = eye.Add<Camera>();
    eye.Add<FollowCam>();
    scope->Inject(eye);
    const auto& hud = Show<LevelHud>("hud/level");
    Run(0.05);
    // The first click already leads to 30, since the first preset, 20, is in use from the start.
    // After 40 the list begins again at 20.
    for (const float fieldOfView : {30, 40, 20, 30}) {
        hud.cameraPresetButton->Clicked.Dispatch(*hud.cameraPresetButton);
        EXPECT_EQ(camera.lens.fieldOfView, fieldOfView);
    }
}

TEST_F(LevelHudTest, TheWayBackIsCountedInWholeSeconds) {
    Start();
    WorldPlayer& user = *World().Players->User();
    // 2.10 seconds are left. They are rounded up, so the text says 3 and not 2.
    user.HeroSecondsToRespawn = FixedNumber::FromTwoDecimal(210);
    // Held weakly because the HUD removes itself when the time is over. The last check asks just
    // that, and a plain reference would then point to nothing.
    const Weak<SpawningInSecsHud> hud = &Show<SpawningInSecsHud>("hud/spawning_in");
    Run(0.05);
    EXPECT_EQ(hud->timeLeftTxt->Text(), "Spawning in 3");
    user.HeroSecondsToRespawn = FixedNumber::Zero;
    Run(0.1);
    EXPECT_FALSE(hud);
}

// Whatever he does is not heard until his new number has a player.
TEST_F(LevelHudTest, NothingIsAskedOfWhoWaitsForAPlace) {
    Start();
    const auto& hud = Show<LevelHud>("hud/level");
    match->Kill(1, 2);
    Run(0.1);
    EXPECT_TRUE(hud.changeClassButton->Object().ActiveSelf());
    World().Players->SetUserNumber(9);
    Run(0.1);
    EXPECT_FALSE(hud.changeClassButton->Object().ActiveSelf());
}

TEST_F(LevelHudTest, TipsAreForTheHeroAndForTheMapAndNeverTheLastOneAgain) {
    // One tip comes from the hero and one from the map. With two tips in all, showing two in a row
    // must give both, so the set is complete whichever comes first. A repeated tip would leave it
    // with one.
    static_cast<CharacterEntityTemplate&>(content.Entity(TestContent::kHero)).onDeathTipDisplay = {
        "Duck."};
    content.config.levels[0]->onDeathTipDisplay = {"Mind the cart."};
    Start();
    match->Kill(1, 2);
    match->Run(2);
    std::set<std::string> tips;
    for (int falls = 0; falls < 2; ++falls) {
        tips.insert(Show<DeathTipPanel>("hud/instant_replay").tipText->Text());
        // The second panel has to belong to another death than the first.
        World().Players->User()->Stats().AddOne(PlayerStatKey::Deaths);
    }
    EXPECT_EQ(tips, (std::set<std::string>{"Duck.", "Mind the cart."}));
}

TEST_F(LevelHudTest, TheHudFitsAWindowThatGetsAnotherShape) {
    Start();
    const UiRect& layer = *scope->Get<GameRootUI>().HudLayer().Get<UiRect>();
    EXPECT_EQ(layer.Size(), glm::vec2(1280, 720));
    // The height stays 720 and the width follows the window: 720 * 1440 / 360 = 2880.
    engine.stage.screen.size = {1440, 360};
    Run(0.1);
    EXPECT_EQ(layer.Size(), glm::vec2(2880, 720));
    // By the same rule the width would be 720 * 360 / 1440 = 180. It is held at 480 instead.
    engine.stage.screen.size = {360, 1440};
    Run(0.1);
    EXPECT_NEAR(layer.Size().x, 480, 0.1) << "smaller, so that it still has room side by side";
}

TEST_F(LevelHudTest, AShieldMakesTheBarLongerThanTheMaximum) {
    SegmentedBarElement bar;
    // The bar is measured by the larger number, 1200, and not by the maximum of 1000: health fills
    // 800 / 1200 = 0.667 of it, and the shield reaches its end.
    bar.SetBars(800, 1200, 1000);
    EXPECT_NEAR(bar.HealthPercent(), 0.667, 0.001);
    EXPECT_EQ(bar.ShieldPercent(), 1);
    bar.SetBars(0, 0, 0.2f);
    EXPECT_EQ(bar.HealthPercent(), 0) << "a maximum of nothing divides nothing";
}

}  // namespace
}  // namespace grindle
