/*
 * Moves values whose names have a prefix into nested groups, changing the event in place.
 */
#include "analytics/session/game_analytics_mapper.h"

#include "foundation/core/errors.h"

namespace grindle {
namespace {

AnalyticParams& GroupIn(AnalyticParams& parameters, const std::string& name) {
    if (name == "root") return parameters;
    if (!parameters.Find(name)) parameters.Set(name, AnalyticParams());
    if (auto* group = std::get_if<AnalyticParams>(parameters.Find(name))) return *group;
    throw Error("There is a group and a value with the name " + name + ".");
}

}  // namespace

void GameAnalyticsMapper::MapEvents(AnalyticEvent& event) const {
    AnalyticParams& parameters = event.Params;
    // Walks a copy, because the loop removes and adds entries of the original.
    for (const auto& [name, value] : AnalyticParams(parameters)) {
        const size_t colon = name.find(':');
        // Only the first colon counts: "a:b:c" becomes "b:c" in "a", while ":x" stays as it is.
        if (colon == std::string::npos || colon == 0) continue;
        parameters.Remove(name);
        GroupIn(parameters, name.substr(0, colon)).Set(name.substr(colon + 1), value);
    }
    if (event.EventName != "session.start") parameters.Remove("device");
}

}  // namespace grindle
