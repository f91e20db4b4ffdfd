#pragma once

#include <string>
#include <vector>

#include "foundation/logging/console_log.h"

namespace grindle {

// What of the log the console shows.
class LogFilter {
  public:
    ConsoleLevel viewingLevel = ConsoleLevel::Debug;  // and worse
    std::vector<std::string> viewingChannels;         // none: all

    void SetSearchTerm(std::string_view text);
    const std::string& SearchTerm() const { return searchTerm_; }

    bool ShouldShow(const ConsoleLog& log) const;
    // Adds a channel to those that are shown, or takes it away again.
    void ToggleChannel(const std::string& channel);

  private:
    std::string searchTerm_;  // in small letters
};

}  // namespace grindle
