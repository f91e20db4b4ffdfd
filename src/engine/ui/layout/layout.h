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

    // At once: for those who need to know the result. Everything in the element is arranged.
    void Now(UiRect& element);

    // The frame's share.
    void Finish();

  private:
    static void Arrange(SceneObject& object, int axis);

    std::vector<Weak<UiRect>> requested_;
    bool arranging_ = false;
};

// For components that have changed what their element wishes.
void RequestLayout(const Component& component);

}  // namespace grindle
