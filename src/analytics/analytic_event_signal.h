#pragma once

#include "analytics/analytic_event.h"
#include "foundation/signals/signal.h"

namespace grindle {

// Hands the events of the game to whoever reports them. Each session has one.
class AnalyticEventSignal : public Signal<const AnalyticEvent&> {
  public:
    using Signal::Dispatch;
    // An event with up to three values, by name; those that are null are left out.
    void Dispatch(std::string_view eventId, std::string_view paramName = {},
                  AnalyticValue value = {}, std::string_view paramName2 = {},
                  AnalyticValue value2 = {}, std::string_view paramName3 = {},
                  AnalyticValue value3 = {}) {
        Signal::Dispatch(AnalyticEvent(eventId)
                             .AddParam(paramName, std::move(value))
                             .AddParam(paramName2, std::move(value2))
                             .AddParam(paramName3, std::move(value3)));
    }
};

}  // namespace grindle
