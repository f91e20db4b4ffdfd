#pragma once

#include <string>
#include <vector>

#include "config/transfer/match.h"
#include "simulation/players/player_stats.h"

namespace grindle {

struct ArenaTemplate;
struct EntityTemplate;
struct LevelTemplate;

// What a match that has ended tells about the user. Whoever watched the match fills it in; what it
// is worth is decided here.
struct MatchReport {
    WorldSetupTO Setup;
    WorldResultTO Result;
    std::string Room;  // of the relay

    // The user's team; 0 when he only watched, or got no place.
    int Team = 0;
    // Whether the match was seen to its end, and not while it was still being caught up with.
    bool CaughtUpToLive = false;
    bool UsedCheat = false;
    float MatchSeconds = 0;
    PlayerStats Stats;
    List<Box<ValueModifier>> PassiveModifiers;  // what he had brought along

    bool AwardsHeroXp = false;
    struct HeroXp {
        const EntityTemplate* Hero;
        int Xp;
    };
    std::vector<HeroXp> XpByHero;           // in the order in which they were played
    std::vector<PlayerStatKey> BestPlaces;  // figures in whose ranking he is the first

    bool PlayedAlone = false;  // on this device, which no service has seen
    std::string Region;        // where it was played
    int GuildMembers = 0;      // in the match, with him
    int PlayersPerTeam = 0;
};

}  // namespace grindle
