#pragma once

namespace grindle {

class Container;

// What the log collector gets names who plays from then on, and his region as soon as that is known.
void NamePlayerInLog(Container& session);
// Nobody is signed in any more.
void NameNobodyInLog();

}  // namespace grindle
