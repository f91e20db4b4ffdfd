#pragma once

#include "engine/objects/component.h"
#include "engine/ui/events/pointer_event.h"

namespace grindle {

class ButtonControlItem;
class GameRootUI;

// Above buttons that lie where thumbs walk: a drag that begins on one of them was none of theirs,
// and goes on as if it had begun beside them.
class WalkingDrags : public Component, public DragHandler {
  public:
    void Inject(Container& scope) override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override {}
    void OnDragEnd(const PointerEvent& event) override;

  private:
    const GameRootUI* ui_ = nullptr;
    Weak<ButtonControlItem> stick_;  // that follows the finger
};

}  // namespace grindle
