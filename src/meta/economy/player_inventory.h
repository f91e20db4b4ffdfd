#pragma once

#include "config/gameplay/modifiers.h"
#include "config/transfer/profile_inventory.h"
#include "meta/economy/purchase.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct GachaBoxTemplate;
struct GemChain;
struct GemSocketTemplate;
struct GemTO;
struct GemTemplate;

// Boxes that wait to be opened, gems and perks. Gems are stacked, and change what the player's
// heroes can do once they are in a socket; players know them as runes. Perks are bought once.
class PlayerInventory : public AbstractPlayerTOComponent<&PlayerProfileTO::inventory> {
  public:
    // Buys a box, which is opened at once.
    Purchase Buy(const GachaBoxTemplate& box, int priceIndex);
    std::vector<const GachaBoxTemplate*> GachaBoxes() const;
    // Opens a box that waits; null when there is none such.
    std::shared_ptr<RewardingGroup> OpenUserGachaBox(const GachaBoxTemplate& box, int index);

    const List<Box<GemTO>>& StoredGems() const { return Read().storedGems; }
    const List<Box<GemChain>>& ActiveGems() const { return Read().activeGems; }
    const GemTO* GetStoredGem(const GemTemplate* gem) const;
    const GemChain* GetActiveGemChain(const GemSocketTemplate* socket) const;
    void Add(const GemTemplate& gem);
    Purchase Buy(const GemTemplate& gem, int priceIndex);
    // Sells a gem; false for one that nobody buys. Throws for one that is not stored.
    bool Sell(const GemTemplate& gem);
    // Puts a stored gem into a place of the socket, or behind the last one, and what was there
    // back. False when it does not fit, or the place is not open yet. Throws for a gem that is not
    // stored.
    bool SetActiveGem(const GemSocketTemplate& socket, int slotIndex, const GemTemplate& gem);
    void ClearActiveGem(const GemSocketTemplate& socket, int slotIndex);
    // How many places of a socket the player's level has opened.
    int GetSlotCount(const GemSocketTemplate& socket) const;

    // Perks without a price are always active.
    bool IsPerkActive(const GemTemplate& perk) const;
    Purchase BuyPerk(const GemTemplate& perk, int priceIndex);
    void DebugClearPerksBought();

    // What gems and perks change in a match.
    void AddAllPassiveModifierTo(List<Box<ValueModifier>>& modifiers) const;

    // How many gems could be placed.
    int GetGemRoosterCount() const;

  private:
    void Store(const std::string& gem);
    void TakeStored(const GemTemplate& gem);
    GemChain& GetOrCreateChain(const GemSocketTemplate& socket);
};

}  // namespace grindle
