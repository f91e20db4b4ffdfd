#pragma once

#include "engine/ui/events/pointer_event.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

// Moves a content that is larger than the viewport around behind it: by dragging, with a little
// run-on and some give at the ends, or by the mouse wheel.
class ScrollView : public Component, public DragHandler, public WheelHandler {
  public:
    UiRect* content = nullptr;
    UiRect* viewport = nullptr;  // by default the rectangle of its own object
    bool horizontal = false;
    bool vertical = true;
    bool centered = false;  // what is smaller than the view lies in its middle

    UiRect& Viewport() const;
    // How far the content is scrolled, from the left and from the bottom, each from 0 to 1. Where
    // everything fits there is nothing to scroll: 0 from the left, 1 from the bottom.
    glm::vec2 Position() const;
    void SetPosition(glm::vec2 position);
    void StopMoving() { speed_ = {0, 0}; }
    bool IsDragged() const { return dragged_; }

    void OnLateUpdate() override;
    void OnDisable() override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    void OnWheel(glm::vec2 turned) override;

    static constexpr auto Fields() {
        return FieldsOf<&ScrollView::content, &ScrollView::viewport, &ScrollView::horizontal,
                        &ScrollView::vertical, &ScrollView::centered>();
    }

  private:
    // The content's edges in the space of the viewport.
    Rect ContentArea() const;
    // How far the content has to move to cover the viewport as it should.
    glm::vec2 Gap() const;
    void Move(glm::vec2 by);

    glm::vec2 speed_{0};  // units a second
    bool dragged_ = false;
};

}  // namespace grindle
