#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/transfer/match.h"
#include "foundation/core/ref.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/players/emote_limit.h"
#include "simulation/players/entity_stats_tracker.h"

namespace grindle {

class AIController;
class CircleShape;
class Entity;
class GameWorld;
struct AiTemplate;

// A participant of the match: a person, a bot that fills a place, the owner of a team's scripted
// entities, or the neutral one that owns what belongs to the arena. Lives as long as the world.
class WorldPlayer : public Live {
  public:
    WorldPlayer(GameWorld& world, Box<WorldPlayerTO> playerTO, int uid);

    // The relay's number for people (1 and up), 0 for the neutral player, the negative team number
    // for the owners of scripted entities, negative for bots.
    int Uid() const { return uid_; }
    const WorldPlayerTO& PlayerTO() const { return *records_.back(); }
    // Replaces the player's record. Earlier ones stay: heroes and choices still point into them.
    void UpdateTO(Box<WorldPlayerTO> playerTO);
    void SetUid(int uid) { uid_ = uid; }
    int FirstUid;             // who brought the account, and gets it back at any time
    bool HasNewLine = false;  // he came over a new line, and has not said who he is

    const std::string& Name() const { return PlayerTO().name; }
    const std::string& ToString() const { return Name(); }  // for logs, which then lead here
    const std::string& Varnel() const { return PlayerTO().varnel; }
    const std::string& GuildId() const { return PlayerTO().guildId; }
    const List<Box<CharacterTO>>& OwnedCharacters() const { return PlayerTO().characters; }
    std::string GetVersionString() const;
    // What the match result says about the player.
    WorldPlayerTO GetResultTO() const;

    EntityStatsTracker StatsTracker;
    EntityStatsTracker ThisLifeStatsTracker;
    PlayerStats& Stats() { return StatsTracker.Stats; }
    const PlayerStats& Stats() const { return StatsTracker.Stats; }
    PlayerStats& ThisLifeStats() { return ThisLifeStatsTracker.Stats; }

    int Team = 0;
    bool UsedCheat = false;
    int FalseHashes = 0;  // state hashes sent that differ from ours
    EmoteLimit Emotes;    // for views
    uint32_t LastEntityControlledFrame = 0;

    // The current or last hero.
    Entity* GetEntity() const { return entity_; }
    void SetEntity(Entity* entity);
    bool HasActiveEntity() const;

    // The mind that plays the current hero, or null.
    AIController* Ai() const;
    bool HasActiveAi() const;
    void StartAi(const AiTemplate& bot);

    bool IsFillerAi = false;
    bool IsTakenOverByAi() const { return isTakenOverByAi_; }
    void SetTakenOverByAi(bool takenOver);
    FastSignal<bool, bool> TakenOverByAi;  // before, now
    bool IsAiControlled() const { return IsFillerAi || isTakenOverByAi_; }
    bool IsPveNpc() const { return uid_ < 0 && !IsFillerAi; }

    // Choosing and spawning heroes. The characters belong to this player and stay as long.
    bool HeroWaitingToChoose = false;
    const CharacterTO* HeroWaitingToSpawn = nullptr;
    FixedNumber HeroSecondsToRespawn;
    const CharacterTO* SpawnedHeroTO = nullptr;
    std::optional<FixedNumber> HeroChangeTime;  // when a living hero made room for another
    const CharacterTO* DiedHeroTO = nullptr;
    FixedNumber DiedHeroUltimate;
    bool HasLostHero = false;  // and waits for the next one
    // Whether the player has a living hero with this card.
    bool Plays(const CharacterCardTemplate* card) const;
    // Where he came back, until he leaves it: his home in an arena without areas for the teams.
    const CircleShape* CameBackIn = nullptr;
    bool CanChangeClassNow() const;
    // The player's own record of a card, or, when the level lends the hero, one as new.
    const CharacterTO* FindCharacter(const CharacterCardTemplate& card, bool mayBorrow);

    // World time of the player's last sign of life; 0 for one who left but keeps a place.
    FixedNumber LastPlayerInputTime;
    std::optional<FixedNumber> AwaySince;  // the relay says that he is gone
    bool HasUsedNumber = false;            // his number was somebody else's before
    bool HasGivenUpPlace = false;          // his number says that it is somebody else now
    void OnPlayerInput();

    // An input that may be sent twice carries a rising number; false for one that came before.
    bool ReceivedDedupedInput(uint32_t inputIndex);
    uint32_t LastInputIndex() const { return lastReceivedInputIndex_; }

  private:
    GameWorld& world_;
    int uid_;
    std::vector<Box<WorldPlayerTO>> records_;
    std::vector<Box<CharacterTO>> borrowed_;
    Ref<Entity> entity_;
    bool isTakenOverByAi_ = false;
    uint32_t lastReceivedInputIndex_ = 0;
};

}  // namespace grindle
