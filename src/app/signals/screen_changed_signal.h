#pragma once

#include <string>

#include "foundation/signals/signal.h"

namespace grindle {

struct ScreenInfo {
    std::string ScreenName;
};

// A screen or a dialog is shown: for the trail that tells what somebody did before a crash.
class ScreenChangedSignal : public Signal<const ScreenInfo&> {};

}  // namespace grindle
