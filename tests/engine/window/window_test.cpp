/*
 * Feeds signals and SDL events to an offscreen window and checks what Poll makes of them. SDL
 * counts y from the top, and fingers in fractions of the window; the events that come out are in
 * pixels of the current screen from the lower left, so Reduce changes them as well.
 */
#include "engine/window/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <csignal>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

using Kind = WindowEvent::Kind;

SDL_Event Mouse(uint32_t type, int x, int y, uint8_t button, uint32_t which = 0) {
    SDL_Event event{};
    event.button = {.type = type, .which = which, .button = button, .x = x, .y = y};
    return event;
}

// As by a click on the cross. A program that was started to outlive its terminal ignores it.
TEST(Window, IsClosedWithTheTerminal) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "0");  // which other tests set
    // Kept to be put back at the end, since signal handling belongs to the whole process.
    const auto before = std::signal(SIGHUP, SIG_DFL);
    for (const bool outlivesIt : {false, true}) {
        // Set before AwaitQuit and the window are made, so that they find the signal as a program
        // started that way would. By default SIGHUP ends the process, so in the first round it
        // must be handled by the time it is raised.
        std::signal(SIGHUP, outlivesIt ? SIG_IGN : SIG_DFL);
        const std::shared_ptr<void> quit = Window::AwaitQuit();
        Window window({.size = {200, 100}, .offscreen = true});
        std::raise(SIGHUP);
        std::vector<WindowEvent> events;
        // The count is over both polls: one hangup has to give exactly one Quit, not one for each
        // frame.
        for (int frame = 0; frame < 2; ++frame) window.Poll(events);
        EXPECT_EQ(std::ranges::count(events, Kind::Quit, &WindowEvent::kind), outlivesIt ? 0 : 1);
    }
    std::signal(SIGHUP, before);
}

TEST(Window, TellsWhatHappenedInPixelsFromTheLowerLeft) {
    Window window({.size = {200, 100}, .offscreen = true});
    EXPECT_EQ(window.GetScreen().size, glm::ivec2(200, 100));
    std::vector<WindowEvent> events;
    window.Poll(events);
    // Whatever the window reports on its own at the start should not be counted below.
    events.clear();

    SDL_Event finger{};
    finger.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 1, .x = 0.5f, .y = 0.25f};
    SDL_Event key{};
    key.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_ESCAPE}};
    SDL_Event repeated = key;
    repeated.key.repeat = 1;
    SDL_Event erasing = repeated;
    erasing.key.keysym.scancode = SDL_SCANCODE_BACKSPACE;
    SDL_Event back = key;  // of a phone
    back.key.keysym.scancode = SDL_SCANCODE_AC_BACK;
    SDL_Event posted[] = {
        Mouse(SDL_MOUSEBUTTONDOWN, 10, 20, SDL_BUTTON_RIGHT),
        Mouse(SDL_MOUSEBUTTONUP, 10, 20, SDL_BUTTON_LEFT, SDL_TOUCH_MOUSEID),  // a finger's echo
        finger,
        key,
        repeated,
        erasing,
        back};
    for (SDL_Event& event : posted) SDL_PushEvent(&event);
    window.Poll(events);

    // Two of the seven are dropped: the echo of a finger as a mouse and the repeated Escape. A
    // held Backspace does repeat.
    ASSERT_EQ(events.size(), 5u);
    EXPECT_EQ(events[0].kind, Kind::PointerDown);
    // The height is 100, so 20 from the top is 80 from the bottom.
    EXPECT_EQ(events[0].position, glm::vec2(10, 80));
    EXPECT_EQ(events[0].pointer, 1);
    // Half of 200, and 100 less a quarter of it.
    EXPECT_EQ(events[1].position, glm::vec2(100, 75));
    EXPECT_EQ(events[1].pointer, WindowEvent::kFirstFinger + 1);
    EXPECT_EQ(events[2].kind, Kind::KeyDown);
    EXPECT_EQ(events[2].key, Key::Escape);
    EXPECT_EQ(events[3].key, Key::Backspace);
    EXPECT_EQ(events[4].key, Key::Escape);

    window.Reduce(0.5f);
    EXPECT_EQ(window.GetScreen().size, glm::ivec2(100, 50));
    EXPECT_EQ(window.GetScreen().dpi, window.Whole().dpi / 2);
    // SDL copies what is pushed, so the same events can be sent again.
    SDL_PushEvent(&posted[0]);
    SDL_PushEvent(&posted[2]);
    events.clear();
    window.Poll(events);
    ASSERT_EQ(events.size(), 2u);
    // Half of (10, 80): positions shrink with the screen.
    EXPECT_EQ(events[0].position, glm::vec2(5, 40));
    EXPECT_EQ(events[1].position, glm::vec2(50, 37.5f));
}

TEST(Window, RefusesToBeOneThatNobodySees) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");  // as SDL chooses where there is no display
    // Without .offscreen the caller expects a visible window, so a driver that shows none is an
    // error.
    EXPECT_THROW(Window({}), Error);
}

}  // namespace
}  // namespace grindle
