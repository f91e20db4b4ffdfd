/*
 * Opens the game's window with an OpenGL ES 3 context through SDL, keeps track of its size and
 * turns SDL's events into WindowEvents. The constructor starts SDL's video, tries Open with smooth
 * edges and then without, and calls ReadSize. That stores the real size in whole_, from which
 * Reduce derives screen_ by share_. Poll reads positions into the units of screen_ through an
 * EventReader, and LetWrite goes the other way, from screen_ to SDL's window units.
 */
#include "engine/window/window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <cmath>
#include <csignal>
#include <glm/common.hpp>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/window/platform_log.h"
#include "foundation/logging/logger.h"

namespace grindle {
namespace {

using Kind = WindowEvent::Kind;

// Translates one SDL event at a time. Positions come out in pixels of the size it was given, with
// y counted from the bottom, while SDL counts from the top.
class EventReader {
  public:
    EventReader(SDL_Window* window, glm::vec2 pixels) : pixels_(pixels) {
        int width = 0;
        int height = 0;
        SDL_GetWindowSize(window, &width, &height);
        // Covers both a dense display and a reduced picture: a window 1280 wide with 960 pixels
        // gives 0.75.
        scale_ = pixels / glm::vec2(width, height);
    }

    std::optional<WindowEvent> Read(const SDL_Event& event) const {
        switch (event.type) {
            case SDL_MOUSEBUTTONDOWN:
                return Button(Kind::PointerDown, event.button);
            case SDL_MOUSEBUTTONUP:
                return Button(Kind::PointerUp, event.button);
            case SDL_MOUSEMOTION:
                // Touches come as fingers already.
                if (event.motion.which == SDL_TOUCH_MOUSEID) return std::nullopt;
                return WindowEvent{Kind::PointerMove, FromMouse(event.motion.x, event.motion.y)};
            case SDL_MOUSEWHEEL:
                return WindowEvent{Kind::Wheel, {event.wheel.preciseX, event.wheel.preciseY}};
            case SDL_FINGERDOWN:
                return Finger(Kind::PointerDown, event.tfinger);
            case SDL_FINGERMOTION:
                return Finger(Kind::PointerMove, event.tfinger);
            case SDL_FINGERUP:
                return Finger(Kind::PointerUp, event.tfinger);
            case SDL_KEYDOWN:
                if (event.key.repeat && !GoesOn(event.key.keysym.scancode)) return std::nullopt;
                return KeyEvent(Kind::KeyDown, event.key);
            case SDL_KEYUP:
                return KeyEvent(Kind::KeyUp, event.key);
            case SDL_TEXTINPUT:
                return WindowEvent{.kind = Kind::Text, .text = event.text.text};
            case SDL_QUIT:
                return WindowEvent{Kind::Quit};
            case SDL_WINDOWEVENT:
                return Change(event.window);
            case SDL_APP_DIDENTERBACKGROUND:
                return WindowEvent{Kind::Paused};
            case SDL_APP_WILLENTERFOREGROUND:
                return WindowEvent{Kind::Resumed};
            default:
                return std::nullopt;
        }
    }

  private:
    // In a 1280x720 window with 960x540 pixels, a mouse at (400, 180) comes out at (300, 405).
    glm::vec2 FromMouse(int x, int y) const { return {x * scale_.x, pixels_.y - y * scale_.y}; }
    std::optional<WindowEvent> Button(Kind kind, const SDL_MouseButtonEvent& event) const {
        if (event.which == SDL_TOUCH_MOUSEID) return std::nullopt;
        // The mouse's buttons as the game counts them: left, right, middle.
        constexpr int kButtons[] = {0, 0, 2, 1, 3, 4};
        // SDL counts left 1, middle 2, right 3, then two more. A button above 5 is reported as 5,
        // which keeps the index inside the table.
        return WindowEvent{kind, FromMouse(event.x, event.y),
                           event.button < std::size(kButtons) ? kButtons[event.button] : 5};
    }
    WindowEvent Finger(Kind kind, const SDL_TouchFingerEvent& event) const {
        // SDL gives fingers as shares of the window: (0.25, 0.25) on 1280x720 becomes (320, 540).
        return {kind, glm::vec2(event.x, 1 - event.y) * pixels_,
                WindowEvent::kFirstFinger + event.fingerId};
    }
    static WindowEvent KeyEvent(Kind kind, const SDL_KeyboardEvent& event) {
        const auto held = event.keysym.mod;
        const SDL_Scancode place = event.keysym.scancode;
        // With right Alt held, Ctrl is not reported, so that typing a character with AltGr does
        // not look like a shortcut.
        const bool makesLetters = (held & KMOD_RALT) != 0;  // some keyboards send both for that
        return {.kind = kind,
                .key = place == SDL_SCANCODE_AC_BACK ? Key::Escape : static_cast<Key>(place),
                .control = (held & KMOD_CTRL) != 0 && !makesLetters,
                .shift = (held & KMOD_SHIFT) != 0};
    }
    // A key that is held counts once, but goes on erasing and moving through a text.
    static bool GoesOn(SDL_Scancode key) {
        return key == SDL_SCANCODE_BACKSPACE || key == SDL_SCANCODE_DELETE ||
               key == SDL_SCANCODE_LEFT || key == SDL_SCANCODE_RIGHT;
    }
    static std::optional<WindowEvent> Change(const SDL_WindowEvent& event) {
        switch (event.event) {
            case SDL_WINDOWEVENT_SIZE_CHANGED:
                return WindowEvent{Kind::Resized};
            case SDL_WINDOWEVENT_FOCUS_LOST:
                return WindowEvent{Kind::Unfocused};
            case SDL_WINDOWEVENT_MINIMIZED:
                return WindowEvent{Kind::Paused};
            case SDL_WINDOWEVENT_RESTORED:
                return WindowEvent{Kind::Resumed};
            default:
                return std::nullopt;
        }
    }

    glm::vec2 pixels_;
    glm::vec2 scale_;
};

// Puts SDL's reason into the log and returns, for the caller to throw, a text that tells the
// player what to do.
NoWindowError NoDisplay() {
    Logger::InfoCh("window", "No display:", SDL_GetError());
    return NoWindowError(
        "The game finds no display for its window. Start it from a desktop, or let bots play "
        "without "
        "one: ./play --headless --level scrapyard");
}

}  // namespace

std::string Window::GraphicsDevice() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    // glGetString gives null without a current context, and a std::string must not be made from
    // that.
    return name ? name : "";
}

// Mesa's names for its renderers without a GPU.
bool Window::DrawnByProcessor() {
    const std::string renderer = GraphicsDevice();
    return renderer.find("llvmpipe") != renderer.npos || renderer.find("softpipe") != renderer.npos;
}

// SDL is started for events alone, which catches the signals that end a program, too. A terminal
// that is closed counts as one, unless the program was started to outlive it.
std::shared_ptr<void> Window::AwaitQuit() {
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    // The hang-up is passed on as SIGTERM, which SDL turns into a quit event. A handler that was
    // set before, such as SIG_IGN under nohup, is put back.
    const auto before = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    if (before != SIG_DFL) std::signal(SIGHUP, before);
    // The pointer itself is null, yet its deleter runs with the last copy, so the caller has to
    // keep it for as long as it waits.
    return {nullptr, [](void*) { SDL_QuitSubSystem(SDL_INIT_EVENTS); }};
}

Window::Window(const Options& options) {
    PassOnPlatformLog();
    if (options.offscreen) {
        // The driver is chosen when the video subsystem starts, so this hint must come before
        // SDL_InitSubSystem.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody asks such a window for events
    }
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");   // unless a match runs
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // or it would end the game
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        throw NoDisplay();
    }
    // Made right after the start succeeded, so that a throw further down shuts video down again.
    video_ = std::shared_ptr<void>(nullptr, [](void*) { SDL_QuitSubSystem(SDL_INIT_VIDEO); });
    // "offscreen" is what SDL falls back to; the game would run on without anybody seeing it.
    if (!options.offscreen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        throw NoDisplay();
    }

    // Which renderer draws is known only once a context exists. With 4 samples on llvmpipe, a
    // window that is to be seen opens, is given up, and opens again with 0.
    bool opened = options.samples > 0 && Open(options, options.samples);
    // Where the processor has to draw, smooth edges would cost every second frame.
    if (opened && !options.offscreen && DrawnByProcessor()) opened = false;
    if (!opened && !Open(options, 0)) {
        Logger::InfoCh("window", "No OpenGL ES 3:", SDL_GetError());
        throw NoWindowError(
            "The game draws with OpenGL ES 3, which this computer does not offer. A newer graphics "
            "driver may bring it.");
    }
    SDL_GL_SetSwapInterval(options.offscreen ? 0 : 1);
    ReadSize();
}

namespace {

// A window that its display has no room for, its frame included, takes what there is: maximised
// where something manages windows, and no larger than the room in any case.
Uint32 FitDisplay(glm::ivec2& size) {
    constexpr glm::ivec2 kFrame{16, 40};
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return 0;
    // With 1366x728 of room, 1280x720 is too high, as 720 + 40 is 760, and so it is maximised;
    // 1920x1080 is also cut to 1366x728.
    if (size.x + kFrame.x <= room.w && size.y + kFrame.y <= room.h) return 0;
    size = glm::min(size, {room.w, room.h});
    return SDL_WINDOW_MAXIMIZED;
}

}  // namespace

bool Window::Open(const Options& options, int samples) {
    // The context goes before its window, also when a second try replaces the first.
    context_.reset();
    window_.reset();
    // SDL uses these attributes when it creates the window and the context, so they have to be set
    // first.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    glm::ivec2 size = options.size;
    const Uint32 fits = options.offscreen ? 0 : FitDisplay(size);
    window_ = std::shared_ptr<SDL_Window>(
        SDL_CreateWindow(
            options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
            fits | SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI),
        SDL_DestroyWindow);
    if (!window_) return false;
    context_ = std::shared_ptr<void>(SDL_GL_CreateContext(window_.get()), SDL_GL_DeleteContext);
    return context_ != nullptr;
}

void Window::ReadSize() {
    SDL_GL_GetDrawableSize(window_.get(), &whole_.size.x, &whole_.size.y);
    float dpi = 0;
    const int display = SDL_GetWindowDisplayIndex(window_.get());
    // When the display does not tell, the last known value stays.
    if (SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) == 0 && dpi > 0) whole_.dpi = dpi;
    Reduce(share_);
}

// Starts from whole_, so repeated calls do not add up. A share of 0.75 turns 1920x1080 at 96 dpi
// into 1440x810 at 72, which keeps lengths in inches. At least one pixel remains along either
// axis.
void Window::Reduce(float share) {
    share_ = share;
    screen_.size = glm::max(glm::ivec2(1), glm::ivec2(glm::round(glm::vec2(whole_.size) * share)));
    screen_.dpi = whole_.dpi * share;
}

// Some computers have a keyboard on the screen, too, for who has none to press.
bool Window::IsForFingers() {
    return SDL_HasScreenKeyboardSupport() && SDL_GetNumTouchDevices() > 0;
}

// Brings up the screen's keyboard for a field in the units of screen_, or sends it away when there
// is none. Calling it again with the same field does nothing.
void Window::LetWrite(const std::optional<Rect>& field) {
    if (!SDL_HasScreenKeyboardSupport()) return;
    const std::optional<Rect> before = std::exchange(field_, field);
    if (field == before) return;
    if (!field) return SDL_StopTextInput();
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(window_.get(), &width, &height);
    const glm::vec2 scale = glm::vec2(width, height) / glm::vec2(screen_.size);
    // SDL wants the upper edge, counted from the top: with a 1280x720 window for 640x360 pixels, a
    // field from (50, 100) to (200, 120) lies at (100, 480) and is 300 by 40.
    const glm::ivec2 corner(field->min.x * scale.x, height - field->max.y * scale.y);
    const glm::ivec2 size(field->Size() * scale);
    const SDL_Rect place{corner.x, corner.y, size.x, size.y};
    SDL_SetTextInputRect(&place);
    // Going from one field to another moves the place without starting the input again.
    if (!before) SDL_StartTextInput();
}

void Window::Poll(std::vector<WindowEvent>& events) {
    const EventReader reader(window_.get(), screen_.size);
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        std::optional<WindowEvent> read = reader.Read(event);
        if (!read) continue;
        // Done before the event is passed on, so that whoever handles it finds the new size in
        // screen_.
        if (read->kind == Kind::Resized) ReadSize();
        events.push_back(std::move(*read));
    }
    // The player has sent his screen's keyboard away, and so he writes no more.
    if (field_ && !SDL_IsTextInputActive()) {
        for (const Kind kind : {Kind::KeyDown, Kind::KeyUp}) {
            events.push_back({.kind = kind, .key = Key::Escape});
        }
    }
}

// Asks just whether the window is minimised: one hidden behind others still counts as seen.
bool Window::CanBeSeen() const {
    return !(SDL_GetWindowFlags(window_.get()) & SDL_WINDOW_MINIMIZED);
}

void Window::Present() {
    SDL_GL_SwapWindow(window_.get());
}

// Scales SDL's window units, not the pixels. screen_ follows when Poll reads the size event that
// comes of it.
void Window::Resize(float factor) {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(window_.get(), &width, &height);
    const auto scaled = [=](int size) { return static_cast<int>(std::lround(size * factor)); };
    SDL_SetWindowSize(window_.get(), scaled(width), scaled(height));
}

}  // namespace grindle
