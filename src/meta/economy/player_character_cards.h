#pragma once

#include <memory>
#include <vector>

#include "config/transfer/profile_inventory.h"
#include "meta/economy/purchase.h"
#include "meta/profile/player_component.h"

namespace grindle {

class RewardingCharacterCardGainedStep;
class RewardingStep;
struct CharacterCardTO;
struct CharacterCardTemplate;
struct EntityTemplate;

// The player's cards. The first of a hero brings the hero, and one of each hero is selected: that
// one he takes into matches. Copies and money raise a card.
class PlayerCharacterCards : public AbstractPlayerTOComponent<&PlayerProfileTO::cards> {
  public:
    const List<Box<CharacterCardTO>>& CardTOs() const { return Read().cards; }
    // What the player has of a card; null if he does not own it.
    const CharacterCardTO* FindCardTo(const CharacterCardTemplate* card) const;
    int FindLevel(const CharacterCardTemplate* card) const;  // 0 when not owned
    bool IsAtBest(const CharacterCardTemplate& card) const;  // no copy makes it better
    const CharacterCardTO* FindACardForEntity(const EntityTemplate& hero) const;
    const CharacterCardTO* FindCurrentCardSelected(const EntityTemplate& hero) const;
    std::vector<const CharacterCardTemplate*> GetAllSelectedCards() const;
    std::vector<const CharacterCardTemplate*> GetAllOwnedCards() const;
    // The level at which a card enters matches; 0 for one that cannot: the game may have lost it
    // since, or its highest levels.
    static int GetPlayableLevel(const CharacterCardTO& card);

    // Adds copies of a card. Null for no card or no copies; the caller adds the step.
    std::shared_ptr<RewardingCharacterCardGainedStep> Add(const CharacterCardTemplate* card,
                                                          int count);
    // Whether there are copies enough for the next level, whatever it costs.
    bool HasCardsToUpgrade(const CharacterCardTO& card) const;
    // Raises a card to its next level.
    Purchase Upgrade(const CharacterCardTemplate& card);
    void SetCardSelected(const CharacterCardTemplate& card);

    // Counts cards that can be raised and cards that are new, of one hero or of all.
    int GetRoosterCount(const EntityTemplate* hero) const;

    // Nobody is without a card that can be played. Every hero whose card the player owns is his,
    // and has one card selected.
    void OnAllComponentsPopulated() override;

  private:
    void GiveStartingCards();
    CharacterCardTO* Find(const CharacterCardTemplate& card);
    void DetermineAutoSelectionChange(const EntityTemplate& hero);
    void Select(const EntityTemplate& hero, const CharacterCardTO* selected);
    // The experience that all levels of his cards let a hero learn.
    int64_t GetXpUncapped(const EntityTemplate& hero) const;
    void AddHeroLvlUncap(const CharacterCardTemplate& card, int level, RewardingStep* step);
    void RaiseLevel(const CharacterCardTemplate& card, RewardingGroup& rewards);
};

}  // namespace grindle
