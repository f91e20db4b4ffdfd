#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <string>

namespace grindle {

// A key, by its place on the keyboard. The numbers are those of the USB tables. A phone's key that
// leads back is Escape.
// clang-format off
enum class Key : uint16_t {
    None = 0,
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1 = 30, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Enter = 40, Escape, Backspace, Tab, Space,
    Backquote = 53,
    F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Home = 74, PageUp, Delete, End, PageDown, Right, Left, Down, Up,
    LeftControl = 224, LeftShift, LeftAlt,
    RightControl = 228, RightShift, RightAlt,
};
// clang-format on

// What the player or the system did to the window since the last frame.
struct WindowEvent {
    enum class Kind {
        PointerDown,
        PointerMove,
        PointerUp,
        Wheel,  // position holds how far it was turned
        KeyDown,
        KeyUp,
        Text,  // typed
        Resized,
        Unfocused,  // another window has the mouse and the keys now
        Paused,     // hidden, or behind other windows on a phone
        Resumed,
        Quit,
    };
    Kind kind;
    glm::vec2 position{0};  // in pixels from the lower left corner
    int64_t pointer = 0;    // the mouse button from 0, or the finger from kFirstFinger
    Key key = Key::None;
    bool control = false;  // held meanwhile, whichever of the two
    bool shift = false;
    std::string text;

    static constexpr int64_t kFirstFinger = 16;
};

}  // namespace grindle
