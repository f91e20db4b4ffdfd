#pragma once

#include <map>
#include <string>

namespace grindle {

struct AiTemplate;
class GameConfigCache;

struct HeroSum {
    int kills = 0;
    int deaths = 0;
    int matches = 0;  // with a winner, that he was played in to the end
    int wins = 0;
};

// What one match, or many, came to.
struct MatchSum {
    int matches = 0;
    int wins[3] = {};  // of nobody, team 1, team 2
    int endless = 0;
    int newcomerWins = 0;
    int short_ = 0;     // over within a minute
    int oneSided = 0;   // the loser has less than a quarter of the winner's points
    int comebacks = 0;  // the winner was behind at half-time
    double seconds = 0;

    // Seconds of all players together.
    double secondsPlayed = 0;
    double secondsDead = 0;
    double secondsOfPeace = 0;  // alive, and far from any fight
    int peaces = 0;

    std::map<std::string, HeroSum> heroes;

    void Add(const MatchSum& other);
};

struct MatchKind {
    std::string level;
    const AiTemplate* bots = nullptr;      // null: those who fit the trophies
    const AiTemplate* newcomer = nullptr;  // plays one; null: there is none
    bool hasRival = false;  // another newcomer, who joins the other team a second later
    int trophies = -1;      // of the player whom they come for; below 0: there is none
};

// Lets bots play a match to its end.
MatchSum PlayMatch(const GameConfigCache& config, const MatchKind& kind, int seed);

}  // namespace grindle
