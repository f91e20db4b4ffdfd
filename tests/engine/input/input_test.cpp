/*
 * Feeds window events into Input by hand and checks the state that a frame leaves. A test fills
 * incoming and calls BeginFrame, which turns the batch into held, pressed and released keys and
 * buttons, touches and events. Held keys and finger numbers carry over from one batch to the next,
 * so the steps within a test depend on their order. Tool sits in front and takes pointers away
 * from the rest.
 */
#include "engine/input/input.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

using Kind = WindowEvent::Kind;

TEST(Input, KnowsWhatIsHeldAndWhatJustHappened) {
    Input input;
    input.incoming = {{.kind = Kind::KeyDown, .key = Key::W},
                      {.kind = Kind::KeyDown, .key = Key::Left},
                      {Kind::PointerDown, {5, 6}, 1},
                      {Kind::Wheel, {0, 1}},
                      {Kind::Wheel, {0, 2}}};
    input.BeginFrame();
    EXPECT_TRUE(input.Held(Key::W) && input.Pressed(Key::W) && !input.Released(Key::W));
    EXPECT_EQ(input.Direction(), glm::vec2(-1, 1));
    EXPECT_TRUE(input.ButtonHeld(1) && input.ButtonPressed(1) && !input.ButtonHeld(0));
    // Both turns of the wheel in one batch add up, 1 + 2; the next frame starts again from 0.
    EXPECT_EQ(input.Wheel(), glm::vec2(0, 3));

    input.incoming = {{.kind = Kind::KeyUp, .key = Key::W}, {Kind::PointerMove, {7, 8}}};
    input.BeginFrame();
    EXPECT_TRUE(!input.Held(Key::W) && !input.Pressed(Key::W) && input.Released(Key::W));
    EXPECT_TRUE(input.ButtonHeld(1) && !input.ButtonPressed(1));
    EXPECT_EQ(input.MousePosition(), glm::vec2(7, 8));
    EXPECT_EQ(input.Wheel(), glm::vec2(0));

    // Keys that are let go of over another window, or while this one is away, nobody reports.
    input.incoming = {{Kind::Unfocused}};
    // Losing focus lets go of the mouse button but not of the keys; being paused, further down,
    // lets go of both.
    input.BeginFrame();
    EXPECT_TRUE(!input.ButtonHeld(1) && input.Held(Key::Left)) << "keys are reported by themselves";
    input.incoming = {{Kind::PointerDown, {7, 8}, 1}, {Kind::Paused}};
    input.BeginFrame();
    EXPECT_TRUE(!input.ButtonHeld(1) && !input.Held(Key::Left));
}

TEST(Input, ListsFingersAsTheyCameDown) {
    // The first finger has the higher id, so a list sorted by id would fail here.
    const int64_t first = WindowEvent::kFirstFinger + 7, second = WindowEvent::kFirstFinger;
    Input input;
    input.incoming = {{Kind::PointerDown, {1, 1}, first},
                      {Kind::PointerDown, {2, 2}, second},
                      {Kind::PointerMove, {3, 3}, first}};
    input.BeginFrame();
    ASSERT_EQ(input.Touches().size(), 2u);
    EXPECT_EQ(input.Touches()[0].position, glm::vec2(3, 3));
    EXPECT_FALSE(input.ButtonHeld(0)) << "a finger is no mouse";
    input.incoming = {{Kind::PointerUp, {3, 3}, first}};
    input.BeginFrame();
    ASSERT_EQ(input.Touches().size(), 1u);
    // The second finger keeps number 1 although it now stands first in the list.
    EXPECT_EQ(input.Touches()[0].pointer, 1);
    EXPECT_EQ(input.PositionOf(1), glm::vec2(2, 2));
    EXPECT_EQ(input.Events()[0].pointer, 0) << "the one that went";

    input.incoming = {{Kind::PointerDown, {4, 4}, first + 1}};
    input.BeginFrame();
    EXPECT_EQ(input.PositionOf(0), glm::vec2(4, 4)) << "the lowest free number";

    // Whoever follows the first finger must not take the next one for it.
    input.incoming = {{Kind::PointerUp, {4, 4}, first + 1}, {Kind::PointerDown, {5, 5}, first + 2}};
    // Number 0 was lifted in this batch and is not given out again within it; 1 is still down, so
    // the new finger gets 2.
    input.BeginFrame();
    EXPECT_EQ(input.Events()[0].pointer, 0);
    EXPECT_EQ(input.Events()[1].pointer, 2) << "lifted in the same picture";
    EXPECT_EQ(input.PositionOf(2), glm::vec2(5, 5));
}

TEST(Input, KnowsWhatThePlayerHasUsedLast) {
    const WindowEvent finger{Kind::PointerDown, {1, 1}, WindowEvent::kFirstFinger};
    const WindowEvent back{.kind = Kind::KeyDown, .key = Key::Escape};
    const WindowEvent louder{.kind = Kind::KeyDown, .key = Key{128}};
    Input input;
    // One Input goes through the whole list: Escape changes nothing by itself, so it reads true
    // after the finger and false after W.
    for (const auto& [event, isFinger] : {std::pair(finger, true),
                                          {back, true},
                                          {louder, true},
                                          {{.kind = Kind::KeyDown, .key = Key::W}, false},
                                          {back, false},
                                          {finger, true},
                                          {{Kind::PointerMove, {2, 2}}, true},
                                          {{Kind::PointerDown, {2, 2}}, false}}) {
        input.incoming = {event};
        input.BeginFrame();
        EXPECT_EQ(input.usesFingers, isFinger) << static_cast<int>(event.kind);
    }
}

// A tool that covers all to the left of 100.
struct Tool : InputTaker {
    bool Takes(const WindowEvent& event) override {
        const bool takes = event.position.x < 100;
        seen += takes;
        return takes;
    }
    int seen = 0;
};

TEST(Input, OfAToolInFrontIsNobodyElses) {
    Input input;
    Tool tool;
    input.Add(tool);
    const auto point = [&](Kind kind, float x, int64_t finger) {
        input.incoming = {{kind, {x, 0}, WindowEvent::kFirstFinger + finger}};
        input.BeginFrame();
    };
    point(Kind::PointerDown, 50, 0);
    point(Kind::PointerMove, 150, 0);
    EXPECT_TRUE(input.Events().empty() && input.Touches().empty()) << "as it came down there";
    point(Kind::PointerDown, 150, 1);
    point(Kind::PointerMove, 50, 1);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].position.x, 50) << "came down behind it";
    // The second finger's move to 50 would have counted as well, had it been offered. Who gets a
    // pointer is settled when it comes down.
    EXPECT_EQ(tool.seen, 1);

    input.Remove(tool);
    point(Kind::PointerUp, 50, 0);
    // Even with the tool gone, the end of a press that it took stays hidden; the next press of
    // that finger is seen.
    EXPECT_TRUE(input.Events().empty());
    point(Kind::PointerDown, 50, 0);
    EXPECT_EQ(input.Touches().size(), 2u);
}

}  // namespace
}  // namespace grindle
