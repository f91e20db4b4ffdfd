#pragma once

#include "engine/objects/component.h"

namespace grindle {

class ButtonSymbol;

// Stands beside a button that pays, sells or leaves: no key does that.
class OnlyByHand : public Component {};

// Whether the button can be pressed, and a click in its middle would reach it.
bool IsWithinReach(const ButtonSymbol& button);
// Presses the button by a key, which does no more than that click.
void Strike(ButtonSymbol& button);

}  // namespace grindle
