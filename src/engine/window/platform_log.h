#pragma once

namespace grindle {

// What the platform layer has to say goes into our log from then on, on the channel "Sceno".
void PassOnPlatformLog();

}  // namespace grindle
