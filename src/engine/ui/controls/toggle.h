#pragma once

#include "engine/ui/controls/selectable.h"
#include "foundation/signals/signal.h"

namespace grindle {

// A switch: a click turns it on or off.
class Toggle : public Selectable, public ClickHandler {
  public:
    SceneObject* mark = nullptr;  // active while it is on
    Signal<bool> changed;

    bool IsOn() const { return on_; }
    void SetOn(bool on);

    void OnCreate() override;
    void OnClick(const PointerEvent& event) override;

    static constexpr auto Fields() {
        return FieldsOf<&Toggle::mark, &Toggle::on_>(Selectable::Fields());
    }

  private:
    bool on_ = false;
};

}  // namespace grindle
