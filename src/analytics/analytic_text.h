#pragma once

#include <string>

#include "analytics/analytic_event.h"

namespace grindle {

// JSON without white space: {"event_type":"ig.collect","attributes":{"ig_item":"wood"}}
std::string ToJson(const AnalyticParams& parameters);

// A value for services that only know texts; groups and lists are JSON.
std::string ToText(const AnalyticValue& value);

}  // namespace grindle
