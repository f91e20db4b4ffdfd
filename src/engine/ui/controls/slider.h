#pragma once

#include "engine/ui/controls/selectable.h"
#include "engine/ui/ui_rect.h"
#include "foundation/signals/signal.h"

namespace grindle {

// Shows a number between two others, and lets the player drag it unless it is not interactable:
// then it is a progress bar.
class Slider : public Selectable, public DragHandler {
  public:
    UiRect* fill = nullptr;    // grows from the left of its parent
    UiRect* handle = nullptr;  // moves along its parent
    Signal<float> changed;

    float Value() const { return value_; }
    void SetValue(float value);
    float Min() const { return min_; }
    float Max() const { return max_; }
    void SetRange(float min, float max);

    void OnCreate() override;
    void OnPress(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override {}

    static constexpr auto Fields() {
        return FieldsOf<&Slider::fill, &Slider::handle, &Slider::value_, &Slider::min_,
                        &Slider::max_, &Slider::whole_>(Selectable::Fields());
    }

  private:
    void Show();

    float value_ = 0;
    float min_ = 0;
    float max_ = 1;
    bool whole_ = false;  // whole numbers only
};

}  // namespace grindle
