#pragma once

#include <functional>
#include <string>

#include "foundation/core/error_codes.h"
#include "foundation/core/live.h"

namespace grindle {

// A failure that the player must hear of.
struct ErrorIncident {
    int ErrorCode = ErrorCodes::NotError;
    std::string FriendlyMessage;     // empty: the game's text for the code
    std::string FriendlyButtonText;  // empty: the usual one
    std::string DebugMessage;        // for the log
    std::string ActionUrl;           // a link that helps
    bool IsCritical = true;          // the program ends after a few of them
};

// Where incidents go.
class ErrorHandling : public Live {
  public:
    std::function<void(const ErrorIncident&)> ShowIncident;

    void Throw(const ErrorIncident& incident);
};

}  // namespace grindle
