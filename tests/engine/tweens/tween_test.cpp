/*
 * Runs tweens and sequences on a clock that the tests move by hand, and compares the values they
 * set and the callbacks they make. Frame adds to the real time, passes it on with the game's time
 * and steps the three moments of a frame. The tweens then write into dials or boxes through
 * properties, while notes gather in a log that is emptied when read. Tables of cases cover
 * playing, jumping, looping and easing; the later tests deal with targets that die and callbacks
 * that move their own tween.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <sstream>

#include "engine/tweens/path.h"
#include "engine/tweens/sequence.h"
#include "engine/tweens/turn.h"
#include "engine/tweens/tweens.h"
#include "engine/tweens/value_tween.h"
#include "engine/tweens/wobble.h"

namespace grindle {
namespace {

struct Dial : Live {
    float value = 0;
    float Value() const { return value; }
    void SetValue(const float& v) { value = v; }
};

// The dial's address goes along as the target, by which IsTweening and Kill find the tween later.
Property<float> ValueOf(Dial& dial) {
    return PropertyOf<&Dial::Value, &Dial::SetValue>(&dial);
}

class TweenTest : public testing::Test {
  protected:
    // One frame that takes so long, with the game at half speed.
    void Frame(double seconds) {
        real_ += seconds;
        // SetTime takes totals and not the length of a frame: after two frames of 0.25 the game
        // stands at 0.25 and real time at 0.5.
        tweens_.SetTime(real_ / 2, real_);
        for (TweenMoment moment : {TweenMoment::Fixed, TweenMoment::Normal, TweenMoment::Late}) {
            tweens_.Step(moment);
        }
    }
    Tween::Action Note(std::string text) {
        return [this, text] { log_ += text + " "; };
    }
    // Emptying the log here means that a check sees just the callbacks since the one before.
    std::string Log() { return std::exchange(log_, ""); }

    // a from 0 to 10 in [0.5, 1.5], with it b in [0.5, 2.5], after them c in [2.5, 3.5], and notes.
    std::shared_ptr<Sequence> Three(Loops loops = {}) {
        // Add does not set the sequence going, so a test can jump in it or restart it as its first
        // move.
        const auto sequence = tweens_.Add(std::make_shared<Sequence>());
        sequence->Append(FromTo(ValueOf(a_), 0, 10, {.delay = 0.5, .ease = Ease::Linear}));
        // Join starts b together with a's movement, after a's delay, and so at 0.5 and not at 0.
        sequence->Join(FromTo(ValueOf(b_), 0, 10, {.seconds = 2, .ease = Ease::Linear}));
        sequence->Append(FromTo(ValueOf(c_), 0, 10, {.ease = Ease::Linear}));
        // The notes go in out of order on purpose: they must run by time, and the two at 2 in the
        // order of insertion, or reversed when playing backwards.
        sequence->Insert(2, Note("2"));
        sequence->Insert(0, Note("0"));
        sequence->Insert(3.5, Note("3.5"));
        sequence->Insert(2, Note("2b"));
        // Real time makes "frame 1" move the sequence by a full second although the game runs at
        // half speed.
        sequence->settings.realTime = true;
        sequence->settings.loops = loops;
        sequence->onStart = {Note("start"), Note("start2")};
        sequence->onComplete = {Note("end"), Note("end2")};
        return sequence;
    }
    void Move(Tween& tween, const std::string& moves) {
        std::istringstream words(moves);
        for (std::string word; words >> word;) {
            double number = 0;
            // These three words are followed by a number, which must be taken out before the loop
            // reads its next word.
            if (word == "frame" || word == "jump" || word == "delay") words >> number;
            if (word == "frame") Frame(number);
            if (word == "jump") tween.SetPosition(number);
            if (word == "delay") tween.settings.delay = number;
            if (word == "restart") tween.Restart();
            if (word == "rewind") tween.Rewind();
            // Without the delay the sequence moves at once: after a delay of 1 was set, one second
            // still brings it to 1 and a to 5.
            if (word == "rewind-undelayed") tween.Rewind(false);
            if (word == "forward") tween.PlayForward();
            if (word == "backwards") tween.PlayBackwards();
            if (word == "complete") tween.Complete();
            if (word == "complete-silently") tween.Complete(false);
        }
    }
    std::string Dials() {
        std::ostringstream text;
        text << a_.value << " " << b_.value << " " << c_.value;
        return text.str();
    }

    Tweens tweens_;
    Dial a_, b_, c_;
    std::string log_;
    double real_ = 0;
};

// Every way to move a sequence: what the targets show and which callbacks run, in order.
TEST_F(TweenTest, SequencesPlayJumpAndReplay) {
    // The dials and the log are those expected after all the moves of the step, and the next step
    // goes on from there.
    struct Step {
        const char* moves;
        const char* dials;
        const char* log;
    };
    // A pass lasts 3.5 seconds. With Incremental loops, 4.5 seconds are one pass and 1 second
    // more, so a shows 10 + 5, b 10 + 2.5 and c 10. With Yoyo, 4 seconds are 0.5 into the way
    // back, which is position 3, where c shows 5. The endless sequence at 3502 has made 1000
    // passes and stands at 2.
    const struct {
        const char* name;
        Loops loops;
        std::vector<Step> steps;
    } cases[] = {
        {"plays to its end, and again",
         {},
         {{"restart", "7 7 7", ""},
          {"frame 0", "7 7 7", "start start2 0 "},
          {"frame 1", "5 2.5 7", ""},
          {"frame 1", "10 7.5 7", "2 2b "},
          {"frame 9", "10 10 10", "3.5 end end2 "},
          {"forward frame 1", "10 10 10", ""},
          {"restart", "0 0 0", ""},
          {"frame 9", "10 10 10", "start start2 0 2 2b 3.5 end end2 "}}},
        {"waits before it starts, and not before each pass",
         {2, LoopType::Restart},
         {{"delay 1 restart frame 0.75", "7 7 7", ""},
          {"frame 1.25", "5 2.5 7", "start start2 0 "},
          {"frame 3.5", "5 2.5 0", "2 2b 3.5 0 "},
          {"rewind-undelayed forward frame 1", "5 2.5 0", "start start2 0 "}}},
        {"jumps without callbacks",
         {},
         {{"jump 3", "10 10 5", ""},
          {"jump 1", "5 2.5 0", ""},
          {"complete-silently", "10 10 10", ""},
          {"rewind frame 1", "0 0 0", ""}}},
        {"completes with everything that was to come",
         {2, LoopType::Restart},
         {{"restart frame 2", "10 7.5 7", "start start2 0 2 2b "},
          {"complete", "10 10 10", "3.5 0 2 2b 3.5 end end2 "},
          {"complete", "10 10 10", ""}}},
        {"plays backwards from the end, and forwards again",
         {},
         {{"jump 99 backwards frame 0", "10 10 10", "start start2 3.5 "},
          {"frame 2.5", "5 2.5 0", "2b 2 "},
          {"forward frame 0.25", "7.5 3.75 0", ""},
          {"backwards frame 9", "0 0 0", "0 "},
          {"forward frame 1", "5 2.5 0", "start start2 "}}},
        {"goes there and back",
         {2, LoopType::Yoyo},
         {{"restart frame 4", "10 10 5", "start start2 0 2 2b 3.5 "},
          {"frame 2", "5 2.5 0", "2b 2 "},
          {"frame 9", "0 0 0", "0 end end2 "}}},
        {"goes on from where a pass ended",
         {3, LoopType::Incremental},
         {{"restart frame 4.5", "15 12.5 10", "start start2 0 2 2b 3.5 0 "},
          {"frame 9", "30 30 30", "2 2b 3.5 0 2 2b 3.5 end end2 "}}},
        {"repeats endlessly and has no end to skip to",
         {Loops::kEndless, LoopType::Restart},
         {{"restart frame 4.5", "5 2.5 0", "start start2 0 2 2b 3.5 0 "},
          {"complete frame 0", "5 2.5 0", ""},
          {"jump 3502", "10 7.5 0", ""}}},
    };
    for (const auto& test : cases) {
        // No tween here starts or ends at 7, so a 7 among the expected dials means that nothing
        // has written to that dial yet.
        a_.value = b_.value = c_.value = 7;
        const auto sequence = Three(test.loops);
        for (const Step& step : test.steps) {
            SCOPED_TRACE(std::string(test.name) + ": " + step.moves);
            Move(*sequence, step.moves);
            EXPECT_EQ(Dials(), step.dials);
            EXPECT_EQ(Log(), step.log);
        }
        // Otherwise an unfinished sequence, such as the endless one, would go on moving the dials
        // during the next case.
        sequence->Kill();
    }
}

// What one tween shows at chosen moments of real time, alone and inside a sequence.
TEST_F(TweenTest, ValuesFollowTheirSettings) {
    // The curve is 8 long and is stretched over the pass: half a second reads it at 4, where 0.25
    // gives 2 + 8 * 0.25 = 4.
    const Curve step{{{0, 0}, {4, 0.25f}, {8, 1}}};
    // Relative adds the 10 to the start, so it ends at 12. Incremental goes 8 further with each
    // pass: at 2.75 it shows 2 + 16 + 6 = 24, and after three passes 26.
    const struct {
        const char* name;
        TweenSettings settings;
        std::vector<std::pair<double, float>> shown;  // the dial stands at 2 and is sent to 10
    } cases[] = {
        {"linear", {.ease = Ease::Linear}, {{0, 2}, {0.25, 4}, {1, 10}, {2, 10}}},
        {"by default fast first", {}, {{0.5, 8}, {1, 10}}},
        {"relative", {.ease = Ease::Linear, .relative = true}, {{0.5, 7}, {1, 12}}},
        {"by a curve as long as the pass",
         {.ease = Ease::Curve, .curve = step},
         {{0.5, 4}, {1, 10}}},
        {"delayed", {.delay = 1, .ease = Ease::Linear}, {{1, 2}, {1.25, 4}, {2, 10}}},
        {"without length", {.seconds = 0}, {{0, 10}}},
        {"there and back twice",
         {.ease = Ease::Linear, .loops = {4, LoopType::Yoyo}},
         {{0.75, 8}, {1.25, 8}, {1.75, 4}, {2.5, 6}, {9, 2}}},
        {"on and on",
         {.ease = Ease::Linear, .loops = {3, LoopType::Incremental}},
         {{1.5, 14}, {2.75, 24}, {9, 26}}},
    };
    for (const auto& test : cases) {
        // Delay, loops and ease must give the same values when a sequence drives the tween.
        for (const bool nested : {false, true}) {
            a_.value = 2;
            TweenPtr tween = To(ValueOf(a_), 10, test.settings);
            if (nested) {
                const auto sequence = std::make_shared<Sequence>();
                sequence->Append(tween);
                tween = sequence;
            }
            // Set on the outer one alone: a nested tween follows the clock of its sequence,
            // whatever its own setting.
            tween->settings.realTime = true;
            tweens_.Start(tween);
            double time = 0;
            for (const auto& [moment, value] : test.shown) {
                // The moments count from the start, so a frame lasts for the difference to the one
                // before: 0.25 and then 1 make frames of 0.25 and 0.75.
                Frame(moment - std::exchange(time, moment));
                EXPECT_FLOAT_EQ(a_.value, value) << test.name << " at " << moment << " " << nested;
            }
            // The last moment of each case lies at or after the tween's end.
            EXPECT_TRUE(tween->IsComplete()) << test.name;
        }
    }
}

TEST_F(TweenTest, EasesStartAndEndExactly) {
    for (int code = 1; code <= 35; ++code) {
        const Ease ease = static_cast<Ease>(code);
        EXPECT_EQ(Eased(ease, 0), 0) << code;
        EXPECT_EQ(Eased(ease, 1), 1) << code;
        // Close to the ends the value must be close too, which an ease that is right at 0 and 1
        // but jumps beside them would fail.
        EXPECT_NEAR(Eased(ease, 1e-9), 0, 0.001) << code;
        EXPECT_NEAR(Eased(ease, 1 - 1e-9), 1, 0.001) << code;
    }
    // Worked out from the usual formulas, for example OutQuad at a quarter is 1 - 0.75 * 0.75 =
    // 0.4375. InBack goes below 0 because it first pulls back.
    const struct {
        Ease ease;
        double quarter;
    } known[] = {{Ease::InSine, 0.07612},   {Ease::OutQuad, 0.4375},   {Ease::InOutQuad, 0.125},
                 {Ease::OutCubic, 0.57813}, {Ease::OutQuart, 0.68359}, {Ease::InOutQuint, 0.01563},
                 {Ease::OutExpo, 0.82322},  {Ease::OutCirc, 0.66144},  {Ease::OutElastic, 0.91161},
                 {Ease::InBack, -0.06414},  {Ease::OutBounce, 0.47266}};
    for (const auto& [ease, quarter] : known) {
        EXPECT_NEAR(Eased(ease, 0.25), quarter, 0.00001) << static_cast<int>(ease);
    }
}

TEST_F(TweenTest, FollowsTheClockThatItWasGiven) {
    tweens_.Start(To(ValueOf(a_), 10, {.ease = Ease::Linear}));
    tweens_.Start(To(ValueOf(b_), 10, {.ease = Ease::Linear, .realTime = true}));
    // After counts real time: "half" comes when 0.5 real seconds have passed and the game is at
    // 0.25.
    tweens_.After(0.5, Note("half"));
    tweens_.After(0, Note("now"));
    // Even a wait of 0 does not call back at once but in the next frame.
    EXPECT_EQ(Log(), "");
    Frame(0.25);
    EXPECT_EQ(Log(), "now ");
    Frame(0.25);
    EXPECT_EQ(Log(), "half ");
    EXPECT_EQ(Dials(), "2.5 5 0");
}

// A dialog that opens in the last updates of a frame must not flash in its end state.
TEST_F(TweenTest, ShowsTheStartInTheFrameInWhichItWasStarted) {
    tweens_.After(0, [this] { tweens_.Start(FromTo(ValueOf(a_), 3, 10, {})); });
    Frame(0.1);
    // Neither the 0 from before nor a value further on: the rest of the frame shows the start
    // without advancing the tween.
    EXPECT_EQ(a_.value, 3);
}

TEST_F(TweenTest, WobblesAroundWhereItStands) {
    struct Box : Live {
        glm::vec3 place{5, 0, 0};
    } box;
    const Property<glm::vec3> place{&box, [&] { return box.place; },
                                    [&](const glm::vec3& to) { box.place = to; }};
    const struct {
        const char* name;
        TweenPtr tween;
        float furthest;  // at least, from where it began
        float back;      // at most, the other way
    } cases[] = {
        {"punch", Punch(place, {8, 0, 0}, 4, 0.5f, {.ease = Ease::Linear}), 7.9f, 3.1f},
        {"stiff punch", Punch(place, {8, 0, 0}, 4, 0, {.ease = Ease::Linear}), 7.9f, 0.01f},
        {"shake", Shake(place, glm::vec3(8), 10, 90, {.ease = Ease::Linear}), 4, 8},
    };
    for (const auto& test : cases) {
        // The same tween runs twice, and the second time it must wobble around 7, not around the 5
        // it met first.
        for (const float start : {5.0f, 7.0f}) {
            box.place = {start, 0, 0};
            test.tween->settings.realTime = true;
            tweens_.Add(test.tween)->Restart();
            float furthest = 0, back = 0;
            // 110 frames of 0.01 go past the tween's one second, so the box must have come back to
            // its start exactly.
            for (int i = 0; i < 110; ++i) {
                Frame(0.01);
                furthest = std::max(furthest, glm::distance(box.place, {start, 0, 0}));
                // Counts just the movement against the punch and stays 0 if there is none, as the
                // stiff punch nearly demands.
                back = std::max(back, start - box.place.x);
            }
            EXPECT_GE(furthest, test.furthest) << test.name;
            EXPECT_LE(furthest, 8.01f) << test.name;
            EXPECT_LE(back, test.back) << test.name;
            EXPECT_EQ(box.place, glm::vec3(start, 0, 0)) << test.name;
        }
    }
}

TEST_F(TweenTest, TurnsTheShortestWayAndFollowsPaths) {
    struct Box : Live {
        Turn turn{{350, 10, 0}};
        glm::vec3 place{0};
    } box;
    const Property<Turn> turn{&box, [&] { return box.turn; },
                              [&](const Turn& to) { box.turn = to; }};
    const Property<glm::vec3> place{&box, [&] { return box.place; },
                                    [&](const glm::vec3& to) { box.place = to; }};
    tweens_.Start(To(turn, {{20, 300, 0}}, {.ease = Ease::Linear, .realTime = true}));
    tweens_.Start(To(Along(place, {{0, 0, 0}, {4, 4, 0}, {8, 0, 0}}), 1,
                     {.ease = Ease::Linear, .realTime = true}));
    Frame(0.5);
    // From 350 to 20 the short way is +30, and from 10 to 300 it is -70, so halfway stands at 365
    // and -25. The angles are not brought back into 0 to 360.
    EXPECT_EQ(box.turn.degrees, glm::vec3(365, -25, 0));
    EXPECT_LT(glm::distance(box.place, {4, 4, 0}), 0.001f);
    Frame(0.25);
    const float quarter = glm::distance(box.place, {8, 0, 0});
    // Three quarters of the time is half of the second leg, whose straight length is the root of
    // 32, about 5.66. The tolerance leaves room for the bend.
    EXPECT_NEAR(quarter, std::sqrt(32) / 2, 0.2f);
    // On the straight line between the last two points x + y would be 8.
    EXPECT_GT(box.place.x + box.place.y, 8.2f) << "the path is bent";
    Frame(1);
    EXPECT_EQ(box.place, glm::vec3(8, 0, 0));
}

TEST_F(TweenTest, EndsWithItsTarget) {
    auto dial = std::make_unique<Dial>();
    // The sequence has a target of its own, so the death of the dial in its first part does not
    // end it.
    const auto sequence = std::make_shared<Sequence>(&a_);
    sequence->Append(To(ValueOf(*dial), 10, {}));
    sequence->Append(To(ValueOf(b_), 10, {}));
    sequence->onComplete.push_back(Note("sequence"));
    tweens_.Start(sequence);
    const TweenPtr tween = tweens_.Start(To(ValueOf(*dial), 10, {}));
    tween->onComplete.push_back(Note("tween"));
    Frame(0.5);
    EXPECT_TRUE(tweens_.IsTweening(dial.get()));
    dial.reset();
    Frame(9);
    // The single tween stops without its note, while the sequence goes on to b and completes.
    EXPECT_FALSE(tween->IsPlaying());
    EXPECT_EQ(b_.value, 10);
    EXPECT_EQ(Log(), "sequence ");

    tweens_.Start(To(ValueOf(a_), 5, {}));
    tweens_.Start(To(ValueOf(b_), 5, {}));
    // With true the tween is completed first and a jumps to 5; without it b stays at the 10 it
    // had.
    tweens_.Kill(&a_, true);
    tweens_.Kill(&b_);
    Frame(9);
    EXPECT_EQ(Dials(), "5 10 0");
}

// Callbacks close dialogs and restart what is playing.
TEST_F(TweenTest, CallbacksMayTakeTheTweenElsewhere) {
    const auto sequence = Three();
    int rounds = 0;
    // The callbacks refer to the local pointer, because a copy stored inside the sequence would
    // make it own itself and never be freed.
    sequence->Insert(1, [&] {
        if (++rounds < 3) sequence->Restart();
    });
    sequence->Insert(2.25, [&] {
        if (rounds == 4) sequence->Kill();
    });
    sequence->onComplete.push_back([&] { sequence->SetPosition(0); });
    sequence->Restart();
    // The first two frames restart at 1 and drop the rest of their time. The third lets the
    // sequence pass and reaches 3.
    for (int i = 0; i < 3; ++i) Frame(3);
    EXPECT_EQ(Log(), "start start2 0 start start2 0 start start2 0 2 2b ");
    EXPECT_EQ(rounds, 3);
    Frame(3);
    EXPECT_EQ(Log(), "3.5 end end2 ");
    EXPECT_EQ(Dials(), "0 0 0");

    sequence->Restart();
    Frame(9);
    // The kill at 2.25 comes before c begins at 2.5, so c stays 0. The dial of b, which began
    // earlier, already shows the 10 to which this frame takes it, and not the 8.75 of that moment.
    EXPECT_EQ(Dials(), "10 10 0");
    EXPECT_FALSE(sequence->Alive());

    const auto skipped = Three();
    skipped->Insert(0.75, [&] { skipped->Complete(); });
    skipped->Restart();
    Frame(1);
    // The frame itself leads to 1, where a would be 5; it must not write that over the completed
    // values.
    EXPECT_EQ(Dials(), "10 10 10");
}

}  // namespace
}  // namespace grindle
