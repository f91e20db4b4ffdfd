/*
 * Gives matchmaking a player with fixed answers, some of which a test can change through the
 * fields.
 */
#pragma once

#include "config/meta/arenas.h"
#include "net/match/matchmaking/match_player.h"

namespace grindle {

struct TestPlayer : IMatchPlayer {
    std::string Varnel() const override { return "account"; }
    std::string Name() const override { return "Ann"; }
    int Trophies() const override { return trophies; }
    const TrophyDivision& Division() const override { return division; }
    MultiplayerMode Mode() const override { return mode; }
    WorldPlayerTO CreateWorldPlayerTO(const ArenaTemplate*) const override {
        WorldPlayerTO player;
        player.varnel = Varnel();
        return player;
    }
    Replacements Descriptions() const override { return {{"cmsVersion", "7"}}; }
    // Refuses exactly one id. The default "none" is unlike the ids that TestPhotonService gives
    // out, such as "room1", so those may be entered.
    bool MayEnter(const std::string& room) const override { return room != settledRoom; }
    bool AlwaysAlone() const override { return alone; }

    int trophies = 1000;
    TrophyDivision division;
    MultiplayerMode mode = MultiplayerMode::VexaSyncUdp;
    bool alone = false;
    std::string settledRoom = "none";
};

}  // namespace grindle
