#pragma once

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "config/gameplay/enums.h"
#include "config/transfer/match.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;
class WorldPlayer;
struct CharacterCardTemplate;
struct EntityTemplate;

// Everybody who takes part, and who plays on which team with which hero.
class WorldPlayers : public AbstractWorldComponent {
  public:
    using Players = std::vector<WorldPlayer*>;

    WorldPlayers();
    ~WorldPlayers() override;
    const char* Name() const override { return "WorldPlayers"; }
    int Ordering() const override { return 20; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    const Players& ActivePlayers() const { return active_; }  // in the order they joined
    const Players& LeftPlayers() const { return left_; }
    WorldPlayer* FindActive(int uid) const;  // 0 is the neutral player
    WorldPlayer* FindActiveOrLeft(int uid) const;
    WorldPlayer* FindActiveOrLeftByVarnel(const std::string& varnel) const;
    Players EachTeamMember(int team) const;

    WorldPlayer& Neutral() const { return *GetNpcPlayerForTeam(0); }
    // Owns what scripts put into the arena for a team; null for a team that the level has not.
    WorldPlayer* GetNpcPlayerForTeam(int team) const;

    // The person at this device: null in worlds without one, and until his join came back.
    WorldPlayer* User() const { return user_; }
    // The user's number, given by the relay. Another account may say that it is his, but nobody
    // else has his number. 0 where frames are only played again: there the account has to do.
    int UserNumber() const { return userNumber_; }
    void SetUserNumber(int number);
    // False while somebody else has the user's player, or the user comes back with a new number.
    bool IsUserIn() const;
    Entity* UserEntity() const;
    int UserTeam() const;
    int UserOrSpectateTeam() const;
    int InvertedUserOrSpectateTeam() const { return GetInvertedTeam(UserOrSpectateTeam()); }
    static int GetInvertedTeam(int team) { return team == 2 ? 1 : 2; }

    Signal<WorldPlayer&> TeamChanged;
    Signal<WorldPlayer&> PlayerEntityRevived;
    Signal<int, int> UserTeamChanged;                    // now, before
    Signal<> UserTeamJoinFailed;                         // that team was full
    YesNoAuto UserChooseEntityResult = YesNoAuto::Auto;  // Auto: not answered yet
    bool UserWantsToChangeClass = false;                 // both for the UI alone
    bool UserIsChangingClass = false;
    bool ChangeToInactivePlayerWhenLeaving = false;

    // --- Joining and leaving

    // Takes what the relay says of a player: the record, when there is one, is his identity.
    void OnRelayJoinInput(int playerId, Box<WorldPlayerTO> playerTO);
    // Takes what the player asks for. It says who he is only where the relay did not.
    void OnJoinInput(int playerId, int team, const std::string& varnel,
                     Box<WorldPlayerTO> playerTO);
    void OnPlayerLeftInput(int playerId);
    WorldPlayer& Join(Box<WorldPlayerTO> playerTO, int uid, int team);
    void Leave(WorldPlayer& player);

    // Puts a player into a team; -1 picks one. Refused when the team is full of people.
    void TrySetTeam(WorldPlayer& player, int team);
    // Set by a mode that says itself who plays with whom; 0: it does not care.
    std::function<int(const WorldPlayer&)> GetTeamOverrideHandle;
    void ForceSetTeam(WorldPlayer& player, int team);
    int PickATeamToJoin(const WorldPlayer& player) const;

    // --- Heroes

    bool IsHeroSelectable(const EntityTemplate* hero, bool isDevMode, bool isAi, int aiTeam) const;
    const std::vector<const EntityTemplate*>& GetAiHeroTemplates(int team) const;
    // How many players of a team use each hero.
    std::unordered_map<const EntityTemplate*, int> GetHeroesUsedCounts(
        int team, const WorldPlayer* except) const;
    // Chooses the player's next hero by its card; null when he may not have him. Choosing the hero
    // whom he plays calls another one off. No card: one that the configuration does not know.
    const CharacterTO* PlayerChooseEntity(WorldPlayer& player, const CharacterCardTemplate* card,
                                          bool debugMode);
    std::vector<const CharacterCardTemplate*> FindAllCardChoices(bool isDevMode, bool isAi,
                                                                 int team) const;
    std::vector<const CharacterTO*> FindAvailableCardChoices(const WorldPlayer& player,
                                                             bool isDevMode, bool isAi) const;
    const CharacterTO* GetCardChoiceForAi(const WorldPlayer& player) const;
    bool UserCanChangeClassNow() const;
    void OnUserStartedChooseEntity() { UserChooseEntityResult = YesNoAuto::Auto; }

  private:
    WorldPlayer& Make(Box<WorldPlayerTO> playerTO, int uid) const;
    WorldPlayer* FindFirstByVarnel(const std::string& varnel) const;
    WorldPlayer* FindFor(int playerId, const std::string& varnel) const;
    void FindUser();
    void GoAway(WorldPlayer& player);
    bool KeepsPlace(const WorldPlayer& player) const;
    WorldPlayer& Enter(WorldPlayer* known, int playerId, Box<WorldPlayerTO> playerTO);
    void Joined(WorldPlayer& player, int team);
    void OnWorldEnded();

    mutable std::vector<std::unique_ptr<WorldPlayer>> all_;
    Players active_;
    Players left_;
    mutable Players npcs_;  // by team
    WorldPlayer* user_ = nullptr;
    int userNumber_ = 0;
    int lastFormerUid_ = 255;  // the relay's numbers are bytes
};

}  // namespace grindle
