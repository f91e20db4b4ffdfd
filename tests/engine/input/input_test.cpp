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
    EXPECT_EQ(input.Wheel(), glm::vec2(0, 3));

    input.incoming = {{.kind = Kind::KeyUp, .key = Key::W}, {Kind::PointerMove, {7, 8}}};
    input.BeginFrame();
    EXPECT_TRUE(!input.Held(Key::W) && !input.Pressed(Key::W) && input.Released(Key::W));
    EXPECT_TRUE(input.ButtonHeld(1) && !input.ButtonPressed(1));
    EXPECT_EQ(input.MousePosition(), glm::vec2(7, 8));
    EXPECT_EQ(input.Wheel(), glm::vec2(0));

    // Nobody tells what is let go of while the window is away.
    input.incoming = {{Kind::Paused}};
    input.BeginFrame();
    EXPECT_TRUE(!input.ButtonHeld(1) && !input.Held(Key::Left));
}

TEST(Input, ListsFingersAsTheyCameDown) {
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
    EXPECT_EQ(input.Touches()[0].pointer, 1);
    EXPECT_EQ(input.PositionOf(1), glm::vec2(2, 2));
    EXPECT_EQ(input.Events()[0].pointer, 0) << "the one that went";

    input.incoming = {{Kind::PointerDown, {4, 4}, first + 1}};
    input.BeginFrame();
    EXPECT_EQ(input.PositionOf(0), glm::vec2(4, 4)) << "the lowest free number";
}

}  // namespace
}  // namespace grindle
