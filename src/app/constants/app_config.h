#pragma once

#include <string>

namespace grindle {

// What the program is called, and where the services of its deployment are. Addresses are settings
// of whoever runs the services; without one its service is not used.
struct AppConfig {
    static constexpr const char* APP_NAME = "Grindle";
    static constexpr const char* APP_BUNDLE_ID = "com.quenzel.grindle";  // in stores and analytics
    static constexpr const char* DEFAULT_ENVIRONMENT = "alpha";

    std::string LOGSTASH_PATH;  // the host that collects errors
    // The game's web service, such as "https://game.example", without a slash at the end.
    std::string GAME_SERVICE_URL;
    std::string VEXASYNC_URL_PREFIX;              // finds matches
    std::string VEXASYNC_MULTIPLAYER_URL_PREFIX;  // knows regions and rooms
    std::string GATEWAY;           // the socket gateway: its host, and a port if it is not 443
    std::string LEADERBOARDS_URL;  // over HTTPS, unless it is on this device
    // The large file that a store delivers beside the program. Without an address it needs none.
    std::string OBB_PATH;

    std::string ATTRIBUTION_KEY;  // for the service that knows where players come from

    // Where events go that tell what players do: a delivery stream of the cloud, and the identity
    // pool that lets the game write there, with its region.
    std::string KINESIS_STREAM_NAME;
    std::string KINESIS_IDENTITY_POOL;
    std::string KINESIS_REGION;
    std::string KINESIS_TEST_URL;  // in place of the cloud

    // Where a program that tests itself learns what to test, or "local". It is no game then, so
    // only a developer's run obeys. The second one is for those who start the tests themselves.
    std::string DEVICE_FARM_TEST_API;
    std::string DEVICE_FARM_TEST_DEBUG_API;

    // The debug console: the digest of its password (without one, players have no console) with its
    // salt, and who gets the logs that are mailed from there.
    std::string CONSOLE_PASSWORD;
    std::string CONSOLE_SALT;
    std::string CONSOLE_MAIL;
    std::string SPECTATED_ROOM;  // that developers look at

    // Reads the deployment's variables: GRINDLE_LOG_HOST, GRINDLE_GAME_URL,
    // GRINDLE_MATCHMAKING_URL, GRINDLE_MULTIPLAYER_URL, GRINDLE_GATEWAY, GRINDLE_LEADERBOARDS_URL,
    // GRINDLE_EXPANSION_URL and GRINDLE_ATTRIBUTION_KEY; GRINDLE_EVENT_STREAM, GRINDLE_EVENT_POOL,
    // GRINDLE_EVENT_REGION ("us-east-1" unless told) and GRINDLE_EVENT_TEST_URL;
    // GRINDLE_DEVICE_FARM and GRINDLE_DEVICE_FARM_DEBUG; GRINDLE_CONSOLE_PASSWORD,
    // GRINDLE_CONSOLE_SALT, GRINDLE_CONSOLE_MAIL and GRINDLE_SPECTATED_ROOM.
    static AppConfig FromEnvironment();
};

}  // namespace grindle
