#pragma once

namespace grindle {

class Container;

// Records for the log collector name who plays from then on, and his region once it is known.
void NamePlayerInLog(Container& session);
// Records name nobody from then on, as nobody is signed in any more.
void NameNobodyInLog();

}  // namespace grindle
