#pragma once

#include <vector>

#include "foundation/core/live.h"

namespace grindle {

class Component;
class SceneObject;
class UiRect;

// Decides when groups and fitters do their work: once a frame, just before it is drawn, and only
// where something has changed. Widths come first, from the top down, then heights, which may
// depend on them.
class Layout {
  public:
    // The element has changed in a way that its layout or its parent's may depend on.
    void Request(UiRect& element);
    void OnResized(UiRect& element);

    // Arranges everything in an element at once, for those who need to know the result.
    void Now(UiRect& element);

    // Arranges what was requested, as the frame's last step but drawing.
    void Finish();

  private:
    static void Arrange(SceneObject& object, int axis);

    std::vector<Weak<UiRect>> requested_;
    bool arranging_ = false;
};

// Requests a layout for a component that has changed what its element wishes.
void RequestLayout(const Component& component);

}  // namespace grindle
