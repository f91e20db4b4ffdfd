/*
 * Passes a click on only while the control works.
 */
#include "engine/ui/controls/button.h"

namespace grindle {

void Button::OnClick(const PointerEvent&) {
    if (Works()) clicked.Dispatch();
}

}  // namespace grindle
