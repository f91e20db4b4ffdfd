#pragma once

#include <functional>

#include "engine/objects/component.h"
#include "engine/ui/events/pointer_event.h"

namespace grindle {

// Does something when its object is clicked: for elements that code makes and fills.
class ClickAction : public Component, public ClickHandler {
  public:
    std::function<void()> action;

    void OnClick(const PointerEvent&) override {
        const auto run = action;  // which may destroy this
        if (run) run();
    }
};

}  // namespace grindle
