#pragma once

namespace grindle {

// Whether a developer started the program, with GRINDLE_DEBUG=1. He sees more, players never do.
bool IsDeveloperRun();

}  // namespace grindle
