/*
 * Joins the states of a selectable control with a signal for its clicks.
 */
#pragma once

#include "engine/ui/controls/selectable.h"
#include "foundation/signals/signal.h"

namespace grindle {

class Button : public Selectable, public ClickHandler {
  public:
    Signal<> clicked;

    void OnClick(const PointerEvent& event) override;
};

}  // namespace grindle
