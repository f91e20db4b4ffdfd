#pragma once

#include <glm/vec2.hpp>
#include <string_view>

#include "engine/input/input.h"

namespace grindle {

struct PointerEvent {
    int pointer = Input::kMouse;
    glm::vec2 position{0};   // in pixels of the screen
    glm::vec2 pressed{0};    // where it came down
    glm::vec2 moved{0};      // since the last event
    bool cancelled = false;  // let go of for the player: by a drag, or because the UI was locked
};

// Events for components. One goes to the object under the pointer or, when nothing there wants it,
// to the nearest above it that does; there every component with the handler is told.

// The release comes to whoever was pressed, wherever the pointer is by then.
class PressHandler {
  public:
    virtual void OnPress(const PointerEvent& event) = 0;
    virtual void OnRelease(const PointerEvent& event) = 0;

  protected:
    ~PressHandler() = default;
};

// A click: pressed and released on the same object. It comes after the release.
class ClickHandler {
  public:
    virtual void OnClick(const PointerEvent& event) = 0;

  protected:
    ~ClickHandler() = default;
};

// Hovering is told to everything that the pointer is over, parents included.
class HoverHandler {
  public:
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
    virtual void OnPointerExit(const PointerEvent& event) = 0;

  protected:
    ~HoverHandler() = default;
};

// A drag begins when a pressed pointer has gone some way. Whatever else was pressed is released
// then and not clicked.
class DragHandler {
  public:
    virtual void OnDragBegin(const PointerEvent& event) = 0;
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnDragEnd(const PointerEvent& event) = 0;

  protected:
    ~DragHandler() = default;
};

class WheelHandler {
  public:
    virtual void OnWheel(glm::vec2 turned) = 0;

  protected:
    ~WheelHandler() = default;
};

// A press selects, and the selected one alone hears keys until another press, Enter or Escape.
class SelectHandler {
  public:
    virtual void OnSelect(bool selected) = 0;
    // Whether the keys are nobody else's while it is selected: who writes a text does not walk.
    virtual bool TakesKeys() const { return false; }
    virtual void OnKey(const WindowEvent&) {}
    virtual void OnText(std::string_view) {}

  protected:
    ~SelectHandler() = default;
};

}  // namespace grindle
