#pragma once

namespace grindle {

// Passes what the platform layer has to say on to our log, on the channel "Sceno".
void PassOnPlatformLog();

}  // namespace grindle
