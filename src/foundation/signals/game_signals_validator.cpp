/*
 * Puts checks into the add and dispatch hooks of BaseSignal and writes what they find to the error
 * log. A dispatch first goes over the whole list for callbacks whose object is gone; an add is
 * checked before the callback enters the list. Both only report, so the add or dispatch goes on
 * afterwards.
 */
#include "foundation/signals/game_signals_validator.h"

#include "foundation/logging/logger.h"
#include "foundation/signals/signal.h"

namespace grindle {
namespace {

constexpr int kSignalMisuse = 20003;

void Report(std::string_view start, const AnyCallback& callback, std::string_view between,
            std::string_view end) {
    std::string text(start);
    text.append(callback.FunctionName()).append(between).append(callback.DeclaringType());
    Logger::Error(kSignalMisuse, text.append(end));
}

void CheckDispatch(BaseSignal& signal) {
    signal.Validate([](const AnyCallback& dead) {
        Report("Signal validation failed for callback '", dead, "' by '",
               "'. Maybe the component got destroyed without calling Signal.Remove().");
    });
}

void CheckAdd(BaseSignal& signal, const AnyCallback& callback) {
    // The hook runs before the list changes, so a match here is an earlier add: the second Add of
    // a callback reports, the first does not.
    if (signal.Contains(callback)) {
        Report("Signal callback '", callback, "' of '",
               "' was added multiple times. Use AddUnique if you want to lazy add once.");
        return;
    }
    if (!callback.Target()) {
        Report("Anonymous signal callback '", callback, "' of '",
               "' is not allowed.\nIt is because you can never remove them later.");
        // Without a target there is nothing to ask for a path, and the code below dereferences it.
        return;
    }
    const auto pathIfInactive = GameSignalsValidator::PathIfInactive;
    const std::string path = pathIfInactive ? pathIfInactive(*callback.Target()) : std::string();
    if (!path.empty()) {
        Report("Signal callback '", callback, "' of '",
               "' was added while sceno object is disabled in hierachy. @ " + path +
                   ".\nIf it never becomes active, it is never told of its destruction and the "
                   "callback stays for ever.");
    }
}

}  // namespace

void GameSignalsValidator::EnableAllValidations() {
    BaseSignal::DebugPreDispatch = &CheckDispatch;
    BaseSignal::DebugPreAdd = &CheckAdd;
}

}  // namespace grindle
