#include "net/match/photon/photon_rooms.h"

#include <algorithm>

#include "config/gameplay/gameplay_settings.h"
#include "config/root/game_config.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "net/match/contract/network_setup.h"

namespace grindle {
namespace {

constexpr const char* kPluginName = "InputLockstepPlugin";

constexpr const char* kSetup = "setup";
constexpr const char* kName = "name";
// The service can search for properties with names like these.
constexpr const char* kTrophies = "C0";
constexpr const char* kArena = "C1";

template <class T>
const T* Find(const PhotonProperties& properties, const char* key) {
    const auto found = properties.find(key);
    return found == properties.end() ? nullptr : std::get_if<T>(&found->second);
}

// Values are a part of the filter's text, so none may end its own quotes.
std::string Quoted(std::string_view text) {
    std::string quoted = "\"";
    for (const char c : text) quoted.append(c == '"' ? 2 : 1, c);
    return quoted + '"';
}

}  // namespace

RoomPtr PhotonRooms::Read(const PhotonRoom& room, const IMatchApp& app) {
    const auto made = std::make_shared<MultiplayerRoom>(
        MultiplayerRoom{.id = room.id, .maxPlayers = room.maxPlayers});
    const auto* setup = Find<std::vector<uint8_t>>(room.properties, kSetup);
    if (!setup) return made;
    try {
        made->setup = ReadNetworkSetup(*setup, app);
    } catch (const OtherVersionError&) {
        made->hasOtherVersion = true;
        return made;
    } catch (const Error& error) {  // somebody else has written it
        Logger::WarnCh("multiplayer", "Broken setup of room", room.id, error);
        return made;
    }
    if (const auto* name = Find<std::string>(room.properties, kName)) made->name = *name;
    made->playerCount = room.playerCount;
    return made;
}

PhotonRoomOptions PhotonRooms::Describe(const WorldSetupTO& setup, const IMatchPlayer& player,
                                        const GameConfig& config, const std::string& name) {
    const Bytes bytes = setup.ToBytes();
    PhotonRoomOptions options{.maxPlayers = ExpectedMaxPlayers(setup, config),
                              .plugins = {kPluginName},
                              .properties = {{kSetup, std::vector(bytes.begin(), bytes.end())},
                                             {kName, name},
                                             {kTrophies, player.Trophies()},
                                             {kArena, setup.arena_id}}};
    if (const auto& settings = config.GameplaySettings) {
        options.playerTtlMs = settings->multiplayerPlayerReserveTimeSecs * 1000;
        options.emptyRoomTtlMs = settings->multiplayerEmptyRoomReserveTimeSecs * 1000;
    }
    return options;
}

std::string PhotonRooms::GetOpponentsFilter(const WorldSetupTO& setup, const IMatchPlayer& player,
                                            const GameConfig& config) {
    const RatingWindow opponents = GetOpponents(player, config);
    const std::string trophies = kTrophies;
    return trophies + " >= " + std::to_string(opponents.lowest) + " and " + trophies +
           " <= " + std::to_string(opponents.highest) + " and " + kArena +
           " == " + Quoted(setup.arena_id);
}

int PhotonRooms::ExpectedMaxPlayers(const WorldSetupTO& setup, const GameConfig& config) {
    int players = MaxPlayersOf(&setup);
    if (setup.devMaxPlayers >= 1) players = std::min(setup.devMaxPlayers, players);
    if (config.GameplaySettings) players += config.GameplaySettings->photonMaxPlayersCountAdd;
    return static_cast<uint8_t>(players);  // all that the service has room for
}

}  // namespace grindle
