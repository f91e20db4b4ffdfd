// What players see of zones, the cart and flags.
#include "engine/animation/animator.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/level/level_scores.h"
#include "worldview/views/objectives/capture_point_sequencer.h"
#include "worldview/views/objectives/control_zone_display.h"
#include "worldview/views/objectives/level_payload_view.h"
#include "worldview/views/objectives/pulse.h"
#include "worldview/views/view_fixture.h"
#include "worldview/views/world_signals.h"
#include "worldview/voices/halfway_calls.h"

namespace grindle {
namespace {

// The easing first goes below 0 and later above 1, by 0.1 each time, so users of it must bear
// values outside the range. Pulse passes the same half value at a quarter and at three quarters of
// its time.
TEST(Pulse, SwingsBeyondBothEnds) {
    const float expected[][2] = {{0, 0}, {0.25f, -0.1f}, {0.5f, 0.5f}, {0.75f, 1.1f}, {1, 1}};
    for (const auto& [part, value] : expected) EXPECT_NEAR(EaseInOut(part), value, 1e-5f);
    EXPECT_EQ(Pulse(0.25f), 0.5f);
    EXPECT_EQ(Pulse(0.75f), 0.5f);
}

// The prop of a zone alone, with what the world would say.
class SequencerTest : public testing::Test {
  protected:
    // Builds the prop by hand, as no prototype is loaded. OnWake is called last, when plate,
    // emblem and colours are in place.
    SequencerTest() {
        SceneObject& base = engine.Create("base", &object);
        SceneObject& emblem = engine.Create("emblem", &object);
        plate = &base.Add<MeshRenderer>();
        prop = &object.Add<CapturePointSequencer>();
        prop->controlledMat = {plate};
        prop->teamCaptured = &emblem;
        prop->teamColor = {kBlue, kRed};
        prop->OnWake();
    }
    void Run(double seconds) {
        // Goes in frames of 0.05 s and rounds up: 0.12 s takes three frames. Summing up fractions
        // can also add a frame, so the tests wait longer than a change takes instead of hitting
        // its end.
        for (double passed = 0; passed < seconds; passed += 0.05) engine.RunFrame(0.05);
    }
    // The emblem is hidden by shrinking: 0 is gone, 1 is full size.
    float Emblem() const { return prop->teamCaptured->transform.Local().scale.x; }

    static constexpr Colour kBlue{0, 0, 1};
    static constexpr Colour kRed{1, 0, 0};
    Engine engine;
    // Created by the engine, so it must be declared after it; members are initialised in this
    // order.
    SceneObject& object = engine.Create("zone");
    MeshRenderer* plate = nullptr;
    CapturePointSequencer* prop = nullptr;
};

TEST_F(SequencerTest, FollowsWhoTakesTheZoneAndWhoLosesIt) {
    prop->SetEnabledStateImmediate(true, 0);
    // Half taken, the zone has the colour of the team and a half-filled plate but no emblem. That
    // comes with full ownership, survives a drop to 0.2 by the same team, and goes when the other
    // team appears.
    prop->SetTeamOwnership(1, 0.5f);
    Run(1.2);
    EXPECT_EQ(plate->material->colour, kBlue);
    EXPECT_EQ(plate->material->timeFill, 0.5f);
    EXPECT_EQ(Emblem(), 0);
    prop->SetTeamOwnership(1, 1);
    Run(0.8);
    EXPECT_EQ(Emblem(), 1);
    prop->SetTeamOwnership(1, 0.2f);  // still theirs
    Run(0.8);
    EXPECT_EQ(Emblem(), 1);
    prop->SetTeamOwnership(2, 0.2f);
    Run(1.2);
    EXPECT_EQ(Emblem(), 0);
    EXPECT_EQ(plate->material->colour, kRed);
}

// A player who comes back sees no old news.
TEST_F(SequencerTest, WhatIsBoundAnewShowsItsStateAtOnce) {
    prop->SetTeamOwnership(2, 1);
    prop->SetEnabledStateImmediate(true, 2);
    // No frame has run yet, so colour and emblem must have been set at once. The frame that
    // follows checks that no animation starts over from nothing.
    EXPECT_EQ(plate->material->colour, kRed);
    EXPECT_EQ(Emblem(), 1);
    engine.RunFrame(0.05);
    EXPECT_EQ(Emblem(), 1);
    EXPECT_EQ(plate->material->captured, 1);
}

// --- Half-way to victory

class HalfwayTest : public ViewTest {
  protected:
    void Watch(int winningScore) {
        content.Rules().winningScore = winningScore;
        StartScene(2, [&] {
            scope->BindSingle<IngameConversationSignal>();
            scope->BindComponent<HalfwayCalls>();
        });
        // The listener is added before HalfwayCalls is fetched, so that it can miss no line. The
        // fetched object is not used here; the call is there to have it in the scene.
        scope->Get<IngameConversationSignal>().Add(Bind<&Listener::OnLine>(&listener));
        scope->Get<HalfwayCalls>();
        Run(2);
    }
    std::string Score(int ours, int theirs) {
        // Forgets earlier lines, so the result holds just what this change of score brought about.
        // Both scores are set before the frame, so they are judged together.
        listener.said.clear();
        World().Scores->SetTeamScore(1, ours);
        World().Scores->SetTeamScore(2, theirs);
        engine.RunFrame(0.05);
        return listener.said;
    }
    struct Listener : Live {
        std::string said;
        void OnLine(const std::string& line, Entity*, IngameConversationPlayMode) {
            // The bar ends each line, so two lines in one frame would stay distinguishable.
            said += line + "|";
        }
    } listener;
};

TEST_F(HalfwayTest, EachIsToldOnce) {
    // Half of 31 is 15.5. The user's team is told at 15, the enemy at 16 and not yet at 15. The
    // ending says who came first, and at 20 to 20 both calls have been used up.
    Watch(31);
    EXPECT_EQ(Score(14, 3), "");
    EXPECT_EQ(Score(15, 3), "medal-team-15points-first|");
    EXPECT_EQ(Score(17, 15), "");
    EXPECT_EQ(Score(17, 16), "medal-enemy-15points-second|");
    EXPECT_EQ(Score(20, 20), "");
}

TEST_F(HalfwayTest, WithoutAGoalThereIsNoHalf) {
    // Half of a goal of 0 would be reached by any score, so this case has to stay silent.
    Watch(0);
    EXPECT_EQ(Score(5, 5), "");
}

}  // namespace
}  // namespace grindle
