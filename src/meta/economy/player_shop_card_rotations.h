#pragma once

#include <chrono>
#include <vector>

#include "meta/economy/purchase.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct CardRotationShopItemTemplate;
struct CharacterCardTemplate;
struct PlayerShopCardRotationTO;

// The cards that the shop offers the player. They change with a clock; each copy costs more than
// the one before, until the card is sold out.
class PlayerShopCardRotations
    : public AbstractPlayerTOComponent<&PlayerProfileTO::shopCardRotations> {
  public:
    // The time until all offers change; a day when they never do.
    std::chrono::milliseconds TimeLeftToNextRotation() const;
    // What a place of the shop offers now. Its card may be null: there was none to choose.
    const PlayerShopCardRotationTO& FindRotationTo(const CardRotationShopItemTemplate& shopItem);
    // Whether there is a card that could be offered, and is not.
    bool HasOthers() const { return !FindCandidates().empty(); }

    // The currency of an offer; null without a card or a price.
    const CurrencyTemplate* GetCurrencyToBuy(const PlayerShopCardRotationTO& rotation) const;
    int GetCostAmountToBuy(const PlayerShopCardRotationTO& rotation) const;  // 0: sold out
    // Buys one copy, as long as the offer stands at this price.
    Purchase BuyCard(const PlayerShopCardRotationTO& rotation);

    void CorrectTimes(const ClockStep& step) override;

  private:
    void EnsureTimeValid();
    std::vector<const CharacterCardTemplate*> FindCandidates() const;
    const CharacterCardTemplate* FindNextRandomCard() const;
    const PlayerShopCardRotationTO* Find(std::string_view shopItemId) const;
};

}  // namespace grindle
