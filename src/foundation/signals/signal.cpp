#include "foundation/signals/signal.h"

#include "foundation/logging/logger.h"
#include "foundation/signals/fast_signal.h"
#include "foundation/utils/lists.h"

namespace grindle {

bool BaseSignal::Contains(const AnyCallback& callback) const {
    return grindle::Contains(GetInvocationList(), callback);
}

void BaseSignal::Validate(const std::function<void(const AnyCallback&)>& failed) const {
    for (const AnyCallback& callback : GetInvocationList()) {
        if (!callback.Alive()) failed(callback);
    }
}

void BaseFastSignal::ReportSkippedDispatch() const {
    Logger::WarnCh("world", "Skipped a signal that was already dispatching.");
}

}  // namespace grindle
