/*
 * Ties a component to its match and reaches configuration and logs through it. SetParent must come
 * before Config, ConfigCache and WriteLog, which use Setup unchecked; HasLogging, IsVerbose and
 * WriteError test it and so work earlier too, an error then being dropped.
 */
#include "simulation/core/component.h"

#include "simulation/core/world.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void AbstractComponent::SetParent(GameWorld& world) {
    World = &world;
    Setup = &world.Setup;
}

const GameConfig& AbstractComponent::Config() const {
    return Setup->Config;
}
const GameConfigCache& AbstractComponent::ConfigCache() const {
    return Setup->ConfigCache;
}

bool AbstractComponent::HasLogging() const {
    return Setup && Setup->LogHandler;
}
bool AbstractComponent::IsVerbose() const {
    return HasLogging() && Setup->VerboseMode;
}

void AbstractComponent::WriteLog(std::initializer_list<LogValue> pieces) const {
    Setup->LogHandler(pieces);
}

void AbstractComponent::WriteError(std::initializer_list<LogValue> pieces) const {
    if (Setup && Setup->LogErrorHandler) Setup->LogErrorHandler(JoinLog(pieces));
}

}  // namespace grindle
