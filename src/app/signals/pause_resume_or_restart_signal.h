#pragma once

#include "foundation/signals/signal.h"

namespace grindle {

enum class PauseResumeOrRestart { Paused, Resumed, Restarting };

// The player goes away from the program, comes back, or was away for so long that it starts anew.
class PauseResumeOrRestartSignal : public Signal<PauseResumeOrRestart> {};

}  // namespace grindle
