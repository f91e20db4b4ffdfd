#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/core/live.h"
#include "foundation/routines/tasklets.h"

namespace grindle {

class Container;

// Plays the small scripts that services put behind buttons: lists of lines such as "wait:1.5" or
// "dialog:heroes:7", each a word and what it takes. Whoever knows a word registers it; each line
// begins when the one before it has ended, and none after the end of the login session.
class MacrosRunner : public Live {
  public:
    using Arguments = std::vector<std::string>;
    using MacroHandle = std::function<Routine(Arguments arguments)>;

    void Inject(Container& session);

    // Registers a word; capitals do not matter. A later handle takes the place of an earlier one.
    void Register(std::string_view word, MacroHandle handle);

    // Plays a list of lines. An unknown word is an error in the log, and the end of the list.
    TaskletPtr Execute(std::vector<std::string> lines);

  private:
    Routine Play(std::vector<std::string> lines) const;

    ITaskletRunner* tasklets_ = nullptr;
    std::map<std::string, MacroHandle, std::less<>> handles_;  // by the word in small letters
};

}  // namespace grindle
