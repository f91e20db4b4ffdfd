#include "app/constants/app_config.h"

#include <cstdlib>

namespace grindle {
namespace {

std::string Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

}  // namespace

AppConfig AppConfig::FromEnvironment() {
    return {.LOGSTASH_PATH = Variable("GRINDLE_LOG_HOST"),
            .GAME_SERVICE_URL = Variable("GRINDLE_GAME_URL"),
            .VEXASYNC_URL_PREFIX = Variable("GRINDLE_MATCHMAKING_URL"),
            .VEXASYNC_MULTIPLAYER_URL_PREFIX = Variable("GRINDLE_MULTIPLAYER_URL"),
            .GATEWAY = Variable("GRINDLE_GATEWAY"),
            .ATTRIBUTION_KEY = Variable("GRINDLE_ATTRIBUTION_KEY")};
}

}  // namespace grindle
