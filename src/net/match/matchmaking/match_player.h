#pragma once

#include <string>

#include "config/gameplay/enums.h"
#include "config/rules/matchmaking.h"
#include "config/transfer/match.h"
#include "foundation/text/char_replacer.h"

namespace grindle {

struct ArenaTemplate;
struct GameConfig;
struct TrophyDivision;

// The signed-in player, as those who find him a match see him.
class IMatchPlayer {
  public:
    virtual ~IMatchPlayer() = default;

    virtual std::string Varnel() const = 0;  // the account's id
    virtual std::string Name() const = 0;
    virtual int Trophies() const = 0;
    virtual const TrophyDivision& Division() const = 0;
    virtual MultiplayerMode Mode() const = 0;
    virtual WorldPlayerTO CreateWorldPlayerTO(const ArenaTemplate* arena) const = 0;
    // Texts that describe the player, his device and the app, by their keys.
    virtual Replacements Descriptions() const = 0;
    // Whether the match in that room still counts for the player.
    virtual bool MayEnter(const std::string& /*roomId*/) const { return true; }
    // Whether this is a developer who must not meet anybody.
    virtual bool AlwaysAlone() const { return false; }
};

// The trophies of those whom the player may meet.
RatingWindow GetOpponents(const IMatchPlayer& player, const GameConfig& config);

// The lobby: only players with the same text meet. The format has keys in square brackets, whose
// values are the descriptions of the player and what is given; without a format it is the version.
std::string GetLobby(const IMatchPlayer& player, const GameConfig& config,
                     const std::string& format, const Replacements& values);

}  // namespace grindle
