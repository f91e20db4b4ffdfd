#pragma once

#include <string>
#include <vector>

#include "config/transfer/match.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fixed_number.h"
#include "simulation/core/component.h"

namespace grindle {

class WorldPlayer;
struct AiTemplate;

// Fills the teams with bots in the first seconds of a match, makes room again when people join, and
// plays for people who are away.
class LevelAiManager : public AbstractWorldComponent {
  public:
    struct AIPlayer {
        WorldPlayer* Player;
        const AiTemplate* Kind;
        const AiTemplate* Template;  // how he plays now: as that kind, or as its opponents do
    };

    const char* Name() const override { return "LevelAiManager"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

    // Makes later bots all of one kind, instead of the kind that fits the players.
    void OverrideAiTemplate(const AiTemplate* bot);
    Locker AddOrRemoveFillerAisLock;   // no bot comes or goes while it is held
    FixedNumber AiFillStartTimeShift;  // added to the clock by which they come
    // Takes one bot out, whatever its team is now, but never the given player.
    void RemoveAi(const WorldPlayer* except);

    std::vector<AIPlayer> EachAiPlayers() const;  // without people who are away

    void TakeOverPlayer(WorldPlayer& player);
    void RemoveTakenOverPlayer(WorldPlayer& player);

  private:
    using Team = std::vector<AIPlayer>;
    int GetWantedCount(int team) const;
    void AddAiToTeam(int team);
    const AiTemplate* FitToTeam(const AiTemplate& kind, int team) const;
    void RefitAll();
    void Refit(AIPlayer& ai, const AiTemplate& bot) const;
    void RemoveOneOf(std::vector<AIPlayer> bots);
    WorldPlayerTO MakePlayer(const AiTemplate& bot, int averageTrophies) const;
    std::string FindName() const;
    int FindAveragePlayersTrophies() const;
    List<Box<CharacterTO>> CreateRandomCharacterCards(const AiTemplate& bot, int trophies) const;
    void Play(const AIPlayer& ai) const;

    std::vector<Team> fillers_;  // team 1 first
    std::vector<Team> takenOver_;
    int fillCountPerTeam_ = 0;
    ptrdiff_t people_ = 0;  // who play, at the last look
    int aiIndex_ = 100;
    const AiTemplate* override_ = nullptr;
};

// Hands the hero of somebody who does nothing for a while to a bot, and back as soon as he acts.
class LevelPlayersAiTakeovers : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelPlayersAiTakeovers"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

  private:
    LevelAiManager* manager_ = nullptr;
};

}  // namespace grindle
