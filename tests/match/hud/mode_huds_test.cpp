// The parts of the HUD that belong to a mode, and what is always there: emotes and the connection.
#include <chrono>

#include "config/gameplay/emotes.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_rules.h"
#include "config/rules/ui_measures.h"
#include "config/ui/match.h"
#include "match/ending/round_ended_dialog.h"
#include "match/hud/emotes/emote_selection_hud.h"
#include "match/hud/flags/level_hud_flags.h"
#include "match/hud/latency/world_latency_indicator.h"
#include "match/hud/payload/level_hud_payload_checkpoints.h"
#include "match/support/hud_fixture.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/flags/flag_point_scored_overlay.h"
#include "worldview/overlays/pooled_overlays.h"
#include "worldview/views/objectives/level_payload_checkpoint_view.h"

namespace grindle {
namespace {

class ModeHudsTest : public HudTest {};

// --- The connection

TEST_F(ModeHudsTest, LatencyIsThatOfTheWorstInput) {
    Start();
    auto& latency = Show<WorldLatencyIndicator>("hud/level");
    const auto shown = [&] { return latency.msTxt->Text(); };
    const auto report = [&](int ms) {
        World().IO->LatencyReport.Dispatch(std::chrono::milliseconds(ms));
    };
    Run(0.1);
    EXPECT_EQ(shown(), "5");
    // Both inputs are reported before one frame ends. The later and smaller report does not
    // replace the earlier one: the text stays well above 200. That is enough for the bad colour
    // but not yet for the warning.
    report(400);
    report(200);
    World().IO->FrameEnded.TryDispatch();
    Run(1);
    EXPECT_EQ(shown(), "268");
    EXPECT_EQ(latency.msTxt->GetColour(), latency.badColor);
    EXPECT_FALSE(latency.warningHolder->ActiveSelf());
    // No report comes either, so the number has to grow by itself with the time since the last
    // frame. By now that is about 3.5 s, which brings the warning.
    Run(2.5);  // no frames come any more
    EXPECT_GT(std::stoi(shown()), 1000);
    EXPECT_TRUE(latency.warningHolder->ActiveSelf());

    // Without a team there is no input to wait for. Frames keep coming for five seconds but no
    // report does, and the old delay must not go on growing: the number falls back to 5 and the
    // warning goes.
    World().Players->User()->Team = 0;  // no input of his will come back
    for (int i = 0; i < 10; ++i) {
        World().IO->FrameEnded.TryDispatch();
        Run(0.5);
    }
    EXPECT_EQ(shown(), "5");
    EXPECT_FALSE(latency.warningHolder->ActiveSelf());
}

// --- The cart

class CartHudTest : public HudTest {
  protected:
    static constexpr uint32_t kKart = 7;
    CartHudTest() {
        content.Rules().steps[0]->kartMoveSpeed2dp = 1200;  // ten seconds for the whole way
        // A tenth of a second is less than two frames, so the cart is taken almost at once and
        // Push can spend its frames on moving it.
        content.Rules().zoneCaptureSeconds2dp = content.Rules().zoneDecaptureSeconds2dp = 10;
        auto& rules = content.SetMode<LevelRulePayload>();
        // The rule finds the cart by this id, which is why the entity below is added under the
        // same one.
        rules.kart_id = kKart;
        rules.checkpointed = true;
        content.AddEntity<ControlZoneEntityTemplate>(kKart).zoneRange2dp = 300;
        PhysicsLineTemplate path;
        path.uid = 20;
        path.radius2dp = 50;
        // The points lie evenly around 0, from -10.00 to 10.00, so that the middle of the road is
        // also the middle of the bar in the HUD.
        for (const int x : {-1000, -500, -450, 0, 450, 500, 1000}) {
            PhysicsLineEdge edge;
            edge.x2dp = x;
            path.edges.emplace_back(std::move(edge));
        }
        content.Layout().layers.back()->lines.emplace_back(std::move(path));
        // Refers to the path by its uid and has to be the same number.
        content.Layout().tugOfWarPath = 20;
    }
    void Push(int playerId, int frames) {
        // The hero is put beside the cart anew in each frame because the cart moves on. Two units
        // away is within its range of 3.00. One frame of the engine follows each one of the match,
        // so the HUD sees each step of the way.
        for (; frames > 0; --frames) {
            match->RunWith([&](TestClient& client) {
                const auto& cart =
                    client.world.FindComponent<LevelPayloadManager>()->KartControlZone();
                client.HeroOf(playerId).SetPosition(cart.Position() + FVector::FromWhole(0, 2));
            });
            engine.RunFrame(1 / 15.0);
        }
    }
    // How many checkpoints are on their way to the score, counted with their prototype.
    static size_t Flying(const Component& hud) {
        // The flying copies are siblings of their prototype, so the number includes whatever else
        // stands there. It only means something when compared with an earlier one. The object of
        // the given part must also carry the checkpoints.
        const auto* all = hud.Object().Get<LevelHudPayloadCheckpoints>();
        return all->checkpointToScoreVfxPrototype->Object().Parent()->Children().size();
    }
    static float PlaceOf(const Component* part) {
        // The anchor is a share of the parent's width: 0.5 is the middle, and larger numbers lie
        // further towards team 2's end.
        return part->Object().Get<UiRect>()->GetPlacement().anchorMin.x;
    }
};

TEST_F(CartHudTest, ACheckpointThatIsReachedFliesToTheScore) {
    Start();
    auto& hud = Show<LevelHudTugOfWarScores>("hud/tug_of_war");
    std::vector<LevelHudPayloadCheckpoint*> checkpoints;
    Push(1, 1);
    hud.Object().FindAll(checkpoints);
    ASSERT_EQ(checkpoints.size(), 4u);
    // One frame takes 1/15 = 0.067 s, less than the 0.10 s that it takes to capture the cart. It
    // has not moved yet, and its place is exactly the middle.
    EXPECT_EQ(PlaceOf(hud.tugKart), 0.5f);
    const size_t before = Flying(hud);
    bool hasFlown = false;
    for (int frame = 0; frame < 60; ++frame) {  // beyond three quarters
        Push(1, 1);
        // A flight may begin and end within these 60 frames, so it is looked for after each one
        // and remembered.
        hasFlown |= Flying(hud) > before;
    }
    EXPECT_TRUE(hasFlown);
    EXPECT_GT(PlaceOf(hud.tugKart), 0.6f);
    EXPECT_EQ(hud.team1ScoreTxt->Text(), "1");
    EXPECT_EQ(hud.team2ScoreTxt->Text(), "0");
    Run(1.2);
    EXPECT_EQ(Flying(hud), before);
}

TEST_F(CartHudTest, WhatWasReachedBeforeIsNoNews) {
    Start();
    // The checkpoint is reached before there is a HUD. The HUD then has to take it as given: the
    // score is right from the start, but nothing flies.
    Push(1, 60);
    auto& hud = Show<LevelHudTugOfWarScores>("hud/tug_of_war");
    const size_t before = Flying(hud);
    // Looks ten times within a second, since a single look at the end could miss a short flight.
    for (int frame = 0; frame < 10; ++frame) {
        Run(0.1);
        EXPECT_EQ(Flying(hud), before);
    }
    EXPECT_EQ(hud.team1ScoreTxt->Text(), "1");
}

// The gates on the cart's road are part of what the match shows of it.
TEST_F(CartHudTest, TheGatesItPassesFall) {
    // The gates belong to the world and not to the HUD, so no part of the HUD is shown here, and
    // they are searched from the root. The model of the cart has to be among the assets.
    content.Entity(kKart).prototype_id = "match/cart";
    content.config.uiInGame.Make().worldspace.Make();
    assets = {"match/cart"};
    Start();
    Push(1, 1);
    std::vector<LevelPayloadCheckpointView*> gates;
    root->FindAll(gates);
    const auto fallen = [&] {
        return std::ranges::count_if(gates, [](auto* gate) { return gate->reached->ActiveSelf(); });
    };
    ASSERT_EQ(gates.size(), 4u);
    EXPECT_EQ(fallen(), 0);
    // The same way as in the tests of the HUD leads past one checkpoint, so one of the four gates
    // falls and the others stay.
    Push(1, 60);
    EXPECT_EQ(fallen(), 1);
}

// --- The result

// Who watches a friend's match may see him on either side.
TEST_F(ModeHudsTest, AMatchThatIsOnlyWatchedIsNeitherWonNorLost) {
    Start();
    const auto result = [&] {
        // Shows a new dialog for each call, so that it reflects the world as it has just been
        // changed. The score is returned only if none of the three results is active, which is how
        // a match without a winner for the user is told from a draw.
        const auto& dialog = Show<RoundEndedDialog>("hud/round_ended");
        return dialog.YouWon->ActiveSelf()    ? "won"
               : dialog.YouLost->ActiveSelf() ? "lost"
               : dialog.YouDraw->ActiveSelf() ? "draw"
                                              : dialog.ScoreText->Text();
    };
    World().Players->User()->Team = 0;
    EXPECT_EQ(result(), "draw");
    World().Scores->SetTeamScore(2, 3);
    EXPECT_EQ(result(), "lost") << "without a recording he is with team 1";
    const ByteLog recording;
    // That there is a recording is what counts here; nothing has been written to it. The setup
    // keeps only its address.
    World().Setup.StreamingSpectatorInput = &recording;
    EXPECT_EQ(result(), "0-3");
    World().Players->User()->Team = 2;
    EXPECT_EQ(result(), "won") << "his own match, once more";
    // An equal score is a draw for a mere spectator, too, so the recording makes a difference only
    // when somebody has won.
    World().Players->User()->Team = 0;
    World().Scores->SetTeamScore(2, 0);
    EXPECT_EQ(result(), "draw");
}

// --- Flags

// Heroes of both sides can hold a flag at a time, so several points may be on their way.
TEST_F(ModeHudsTest, PointsThatFlyToTheScoreGoWithIt) {
    content.config.uiInGame.Make().overlay.Make().flagOverlayPointScore_id = "hud/flag_point";
    assets = {"hud/flag_point"};
    Start();
    SceneObject& layer = scope->Get<GameRootUI>().HudLayer();
    const auto flying = [&] {
        std::vector<FlagPointScoredOverlay*> points;
        layer.FindAll(points);
        return points.size();
    };
    for (int match = 0; match < 2;
         ++match) {  // the second one takes the same points out of the pool
        auto& hud = Show<LevelHudFlags>("hud/flag_holder");
        for (const int carrier : {1, 2}) {
            // The points hang in the layer and not below the HUD they fly to. Destroying that HUD
            // does not remove them as its children, so they have to be given back for its sake.
            TakeOverlay<FlagPointScoredOverlay>(
                scope->Get<ScenoObjectPooling>(),
                OverlayUiOf(World().Setup.Config).flagOverlayPointScore(), layer)
                ->Init(Hero(carrier));
        }
        Run(0.1);
        EXPECT_EQ(flying(), 2u);
        hud.Object().Destroy();
        Run(0.1);
        EXPECT_EQ(flying(), 0u);
    }
}

// --- Emotes

class EmotesTest : public HudTest {
  protected:
    EmotesTest() {
        Add(1, 0, 1);
        // Emotes 7 and 3 share the ordering 9, and 4 has 5. The test expects 3 first and 7 second:
        // the higher ordering leads, and among equals the lower id, although 7 was added before 3.
        for (const auto& [id, ordering] : {std::pair{7, 9}, {3, 9}, {4, 5}}) Add(id, 1, ordering);
    }
    void Add(int id, int parent, int ordering) {
        EmoteTemplate emote;
        emote.id = static_cast<uint32_t>(id);
        // A parent of 0 leaves the field unset, which makes the emote a category of its own.
        if (parent) emote.parent_id = static_cast<uint32_t>(parent);
        emote.ordering = ordering;
        emote.showInHud = true;
        content.config.emotes.emplace_back(std::move(emote));
    }
};

// Keeps the ids in the order in which they were sent, so that one emote too many is noticed as
// well as a wrong one.
struct SentEmotes : Live {
    std::vector<uint32_t> ids;
    void Add(const EmoteTemplate& emote) { ids.push_back(emote.id); }
};

TEST_F(EmotesTest, TheOneOnWhichThePointerIsLetGoIsSentOnceASecond) {
    Start();
    SentEmotes sentEmotes;
    scope->Get<SendEmoteSignal>().Add(Bind<&SentEmotes::Add>(&sentEmotes));
    auto& hud = Show<EmoteSelectionHud>("hud/emotes");
    Run(0.1);
    auto* category = hud.btnsGrid->FindFirst<EmoteSelectionItem>();
    const auto choose = [&](size_t index) {
        // The emotes of a category are there only while it is pressed, so they are searched
        // between press and release. The release goes to the category, and the emote that the
        // pointer entered last is the one sent. An index beyond the list enters none.
        category->OnPress({});
        std::vector<EmoteSelectionItem*> items;
        hud.subBtnsGrid->FindAll(items);
        if (index < items.size()) items[index]->OnPointerEnter({});
        category->OnRelease({});
        Run(0.05);
        return items.size();
    };
    // The second try comes 0.05 s after the first and does not even open the list. A second later
    // it opens again. With index 9 it opens, too, but the pointer is on no emote and nothing is
    // sent, so two ids remain.
    EXPECT_EQ(choose(0), 3u);
    EXPECT_EQ(choose(1), 0u);  // too soon
    Run(1);
    EXPECT_EQ(choose(1), 3u);
    Run(1);
    EXPECT_EQ(choose(9), 3u);  // beside them
    EXPECT_EQ(sentEmotes.ids, (std::vector<uint32_t>{3, 7}));
}

}  // namespace
}  // namespace grindle
