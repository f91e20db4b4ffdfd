#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>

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
    bool IsCritical = true;          // the program ends after a few; not for trouble from outside
    bool EndsProgram = false;        // with its button, as beginning anew would not help
};

// Where incidents go. One ends the session; the next start shows it, and its button begins anew.
// Until then all others are only consequences of the first, and are dropped.
class ErrorHandling : public Live {
  public:
    static constexpr int kForceQuitAfterCriticalCount = 10;

    std::function<void(const ErrorIncident&)> ShowIncident;
    // Begins the game anew. Without it, incidents are shown where they happen.
    std::function<void()> ForceRestart;
    std::function<void()> Quit;
    // Sees each incident before it is handled.
    std::function<void(const ErrorIncident&)> PreIncidentHandling;

    void Throw(const ErrorIncident& incident);
    void ThrowNonCritical(const std::string& message, int errorCode);

    bool HasQueued() const { return queued_.has_value(); }
    std::optional<ErrorIncident> PopQueued() { return std::exchange(queued_, std::nullopt); }

  private:
    std::optional<ErrorIncident> queued_;
    int criticalCount_ = 0;
};

}  // namespace grindle
