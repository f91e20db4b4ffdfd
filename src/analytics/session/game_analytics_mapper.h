#pragma once

#include "analytics/loggers/analytics_logger.h"

namespace grindle {

// Turns flat names into the groups that the service knows: "attributes:ig_item" becomes "ig_item"
// in "attributes". What is in "root" stands at the top. Only the first event of a session describes
// the device.
class GameAnalyticsMapper : public AnalyticsMapper {
  public:
    // Groups the values of an event; throws when a plain value has the name of a group.
    void MapEvents(AnalyticEvent& event) const override;
};

}  // namespace grindle
