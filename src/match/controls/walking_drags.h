#pragma once

#include "engine/objects/component.h"
#include "engine/ui/events/pointer_event.h"

namespace grindle {

class ButtonControlItem;
class GameRootUI;

// Stands above buttons that lie where thumbs walk: a drag that begins on one of them is not meant
// for it, and goes on as if it had begun beside them.
class WalkingDrags : public Component, public DragHandler {
  public:
    void Inject(Container& scope) override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override {}
    void OnDragEnd(const PointerEvent& event) override;

  private:
    const GameRootUI* ui_ = nullptr;
    Weak<ButtonControlItem> stick_;  // the stick that follows the finger
};

}  // namespace grindle
