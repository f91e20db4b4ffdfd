#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <optional>
#include <span>
#include <vector>

#include "engine/render/rect.h"
#include "engine/window/window_event.h"

namespace grindle {

// A taker stands in front of everything else and may take what the player does: pointers over a
// tool, or keys while a text is written.
class InputTaker {
  public:
    // Sees the event before anybody else, as the window reports it. Nobody behind sees one that it
    // takes; a pointer that it has taken is its own until that is let go of.
    virtual bool Takes(const WindowEvent& event) = 0;

  protected:
    ~InputTaker() = default;
};

// What the player holds and does, the same for a whole frame. Positions are in pixels from the
// lower left of the screen.
//
// Whatever points has a small number: fingers from 0, each the lowest that was free when it came
// down and nobody's in this frame, and the buttons of the mouse from kMouse down.
class Input {
  public:
    static constexpr int kMouse = -1;

    struct Touch {
        int pointer;
        glm::vec2 position;
        int64_t finger;  // as the system counts them
    };

    // Events of the window, or of a test; taken up at the start of the next frame.
    std::vector<WindowEvent> incoming;
    void BeginFrame();

    // How the device is held, if it has a sensor for that.
    std::optional<glm::quat> attitude;
    // What the player has used last: his fingers on the screen, or else keys and mouse. The window
    // knows what he begins with.
    bool usesFingers = false;
    // Where on the screen the player writes a text. Whoever takes the text says so in each frame
    // anew, and only for so long is a keyboard on the screen.
    std::optional<Rect> writing;

    // The frame's events, with the numbers of pointers as above.
    std::span<const WindowEvent> Events() const { return events_; }
    // Whether there were any, those that a taker has kept to itself included.
    bool HasNews() const { return hasNews_; }

    // The taker that was added last stands in front of the others.
    void Add(InputTaker& taker);
    void Remove(InputTaker& taker);
    // A key that is held counts no more until it is pressed again.
    void LetGoOfKeys() { keys_.clear(); }

    bool Held(Key key) const;
    // Whether a key was pressed in this frame.
    bool Pressed(Key key) const;
    bool Released(Key key) const;
    // The direction of the arrows or of W, A, S and D, from -1 to 1 each way.
    glm::vec2 Direction() const;

    glm::vec2 MousePosition() const { return mouse_; }
    bool ButtonHeld(int button) const;
    bool ButtonPressed(int button) const;
    glm::vec2 Wheel() const;

    // Fingers on the screen, in the order in which they came down.
    std::span<const Touch> Touches() const { return touches_; }
    // The place of a finger that is down, or else of the mouse.
    glm::vec2 PositionOf(int pointer) const;

  private:
    bool Happened(WindowEvent::Kind kind, Key key, int64_t pointer) const;
    bool IsTaken(const WindowEvent& event);
    bool IsHeld(int64_t pointer) const;
    void TakeUp(WindowEvent& event);
    void TakeUpFinger(WindowEvent& event);
    int FreeNumber() const;

    struct TakenPointer {
        int64_t pointer;
        InputTaker* taker;
    };

    std::vector<InputTaker*> takers_;  // from back to front
    std::vector<TakenPointer> taken_;
    std::vector<WindowEvent> events_;
    bool hasNews_ = false;
    std::vector<Key> keys_;
    std::vector<int64_t> buttons_;  // as pointers
    std::vector<Touch> touches_;
    glm::vec2 mouse_{0};
};

}  // namespace grindle
