#pragma once

#include <chrono>
#include <string_view>

#include "config/root/game_config.h"
#include "config/transfer/match.h"

namespace grindle {

// What is checked before somebody else's records take part in a match. Every participant must come
// to the same answer, so all of this depends on the records and the configuration alone.

// Makes a setup from the network safe to play: it cannot bring a recording, which would turn the
// match into a replay. False when its level cannot be played here, or when it asks for a match of
// developers and this build is not for them.
bool AcceptNetworkSetup(WorldSetupTO& setup, bool isReleaseBuild);

// Whether the configuration knows the card of a choice, and its level.
bool IsFair(const CharacterTO& character);
// Whether a player's choice is fair, whether he can have such boosters, and whether gems and
// boosters can give him such modifiers, and each so often.
bool IsFair(const WorldPlayerTO& player, const GameConfig& config);

// Whether a level is played on this device alone, although others could be found.
bool IsPlayedOffline(const LevelTemplate& level);

// Whether an interrupted match can still be gone back to.
bool CanRejoin(const MatchJoinInfoTO& match, const MultiplayerConfig& config, DateTime now,
               std::string_view cmsVersion, std::string_view engineVersion);

}  // namespace grindle
