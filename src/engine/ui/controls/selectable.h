#pragma once

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/tweens/tween.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/graphic.h"

namespace grindle {

enum class ControlState { Normal, Highlighted, Pressed, Disabled };

// How a control shades its graphic in each of its states, and how fast it changes.
struct ControlShades {
    Colour normal;
    Colour highlighted = Colour::Hex(0xEDF3FF);
    Colour pressed = Colour::Hex(0xB8C4E0);
    Colour disabled{0.65f, 0.65f, 0.7f, 0.6f};
    float seconds = 0.08f;

    static constexpr auto Fields() {
        using S = ControlShades;
        return FieldsOf<&S::normal, &S::highlighted, &S::pressed, &S::disabled, &S::seconds>();
    }
};

// What all controls have in common: they show whether they are pointed at, held or out of order.
// Those that show it in another way override the hooks below.
class Selectable : public Component,
                   public PressHandler,
                   public HoverHandler,
                   public SelectHandler {
  public:
    Graphic* graphic = nullptr;  // that shows the state; by default the one on its own object
    ControlShades shades;

    bool Interactable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Whether the control is interactable and no group around it forbids that.
    bool Works() const;
    ControlState State() const { return state_; }

    void OnCreate() override;
    void OnEnable() override { UpdateState(true); }
    void OnDisable() override;
    void OnPress(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnSelect(bool) override {}

    static constexpr auto Fields() {
        return FieldsOf<&Selectable::graphic, &Selectable::shades, &Selectable::interactable_>();
    }

  protected:
    // Shows another state of the control; instantly when it was not seen before.
    virtual void ShowState(ControlState state, bool instant);
    // Shows the normal state again, at once.
    virtual void ClearState();

  private:
    void UpdateState(bool instant = false);

    ControlState state_ = ControlState::Normal;
    TweenPtr fade_;
    bool interactable_ = true;
    bool pointedAt_ = false;
    bool held_ = false;
};

}  // namespace grindle
