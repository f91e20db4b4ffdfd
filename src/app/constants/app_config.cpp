/*
 * Builds the deployment's settings from environment variables, read anew at each call and kept
 * nowhere here; a variable that is not set becomes an empty string, except for the event region.
 */
#include "app/constants/app_config.h"

#include <cstdlib>

namespace grindle {
namespace {

std::string Variable(const char* name, const char* otherwise = "") {
    const char* value = std::getenv(name);
    // getenv gives null for an unset variable, and a std::string must not be made from null. One
    // that is set but empty counts as set, so an empty GRINDLE_EVENT_REGION stays empty and does
    // not become "us-east-1".
    return value ? value : otherwise;
}

}  // namespace

AppConfig AppConfig::FromEnvironment() {
    // Designated initializers have to keep the order in which AppConfig declares its fields, so
    // both lists move together.
    return {.LOGSTASH_PATH = Variable("GRINDLE_LOG_HOST"),
            .GAME_SERVICE_URL = Variable("GRINDLE_GAME_URL"),
            .VEXASYNC_URL_PREFIX = Variable("GRINDLE_MATCHMAKING_URL"),
            .VEXASYNC_MULTIPLAYER_URL_PREFIX = Variable("GRINDLE_MULTIPLAYER_URL"),
            .GATEWAY = Variable("GRINDLE_GATEWAY"),
            .LEADERBOARDS_URL = Variable("GRINDLE_LEADERBOARDS_URL"),
            .OBB_PATH = Variable("GRINDLE_EXPANSION_URL"),
            .ATTRIBUTION_KEY = Variable("GRINDLE_ATTRIBUTION_KEY"),
            .KINESIS_STREAM_NAME = Variable("GRINDLE_EVENT_STREAM"),
            .KINESIS_IDENTITY_POOL = Variable("GRINDLE_EVENT_POOL"),
            .KINESIS_REGION = Variable("GRINDLE_EVENT_REGION", "us-east-1"),
            .KINESIS_TEST_URL = Variable("GRINDLE_EVENT_TEST_URL"),
            .DEVICE_FARM_TEST_API = Variable("GRINDLE_DEVICE_FARM"),
            .DEVICE_FARM_TEST_DEBUG_API = Variable("GRINDLE_DEVICE_FARM_DEBUG"),
            .CONSOLE_PASSWORD = Variable("GRINDLE_CONSOLE_PASSWORD"),
            .CONSOLE_SALT = Variable("GRINDLE_CONSOLE_SALT"),
            .CONSOLE_MAIL = Variable("GRINDLE_CONSOLE_MAIL"),
            .SPECTATED_ROOM = Variable("GRINDLE_SPECTATED_ROOM")};
}

}  // namespace grindle
