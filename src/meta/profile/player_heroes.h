#pragma once

#include <memory>
#include <string>

#include "config/gameplay/modifiers.h"
#include "meta/profile/player_component.h"

namespace grindle {

class RewardingHeroXpStep;
struct EntityTemplate;
struct PlayerHeroTO;

// The heroes that the player has, and what they have learned. Cards raise how far a hero can get.
class PlayerHeroes : public AbstractPlayerTOComponent<&PlayerProfileTO::heroes> {
  public:
    const List<Box<PlayerHeroTO>>& GetHeroes() const;
    int GetNumOwnedHeroes() const { return static_cast<int>(GetHeroes().size()); }
    bool OwnsHero(const EntityTemplate& hero) const { return GetHeroTO(&hero) != nullptr; }
    const PlayerHeroTO* GetHeroTO(const EntityTemplate* hero) const;
    PlayerHeroTO& GetOrCreateHeroTO(const EntityTemplate& hero);

    // A hero's experience within his level; 0 for one that the player does not have.
    int GetHeroXP(const EntityTemplate* hero) const;
    int GetCumulativeHeroXP(const EntityTemplate* hero) const;  // of all his levels
    int GetHeroLevel(const EntityTemplate* hero) const;         // -1 without him

    // Adds experience, as far as it fits below the cap. Null for no hero; the caller adds the step.
    std::shared_ptr<RewardingHeroXpStep> AddHeroXP(const EntityTemplate& entity, int xpToGive,
                                                   RewardingGroup& group);
    // Adds experience in the same way, and reports it.
    std::shared_ptr<RewardingHeroXpStep> RewardHeroXp(const EntityTemplate& hero, int xpToGive,
                                                      RewardingGroup& group);
    void AddedHeroXpCap(const EntityTemplate& entity, int xp);
    // Lets a hero learn at least so much beyond what every hero can. A new hero begins here.
    void RaiseXpCapTo(const EntityTemplate& entity, int64_t xp);

    // The hero's experience and level as texts: "120 XP", "LEVEL 3"
    std::string GetHeroXPString(const EntityTemplate* hero) const;
    static std::string GetHeroLevelString(int level);

    // Counts a hero's perks that the player has not looked at, and all that waits for him with that
    // one; without a hero, with any.
    int GetPerkRoosterCount(const EntityTemplate* hero) const;
    int GetRoosterCount(const EntityTemplate* hero) const;

    // Adds what the highest perk changes of each hero that the player has unlocked and, where it
    // costs something, bought.
    void AddAllHeroPerksTo(List<Box<ValueModifier>>& modifiers) const;

  private:
    PlayerHeroTO MakeHeroTO(const EntityTemplate& hero, int64_t xpUncapped) const;
    std::shared_ptr<RewardingGroup> TryLevelUp(PlayerHeroTO& hero);
};

}  // namespace grindle
