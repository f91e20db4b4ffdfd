#pragma once

#include "gameui/screens/screen_base.h"

namespace grindle {

// Where developers start any match. Its panels do all the work.
class ScreenBattleCustom : public ScreenBase {};

}  // namespace grindle
