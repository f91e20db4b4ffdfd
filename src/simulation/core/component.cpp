#include "simulation/core/component.h"

#include "simulation/core/world.h"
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

std::string AbstractComponent::Join(std::initializer_list<LogValue> pieces) {
    std::string message;
    for (const LogValue& piece : pieces) message += piece.ToString();
    return message;
}

void AbstractComponent::WriteLog(const std::string& message) const {
    Setup->LogHandler(message);
}

void AbstractComponent::WriteError(const std::string& message) const {
    if (Setup && Setup->LogErrorHandler) Setup->LogErrorHandler(message);
}

}  // namespace grindle
