#pragma once

#include "config/gameplay/modifiers.h"
#include "meta/economy/purchase.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct BoosterTO;
struct BoosterTemplate;
struct EffectTemplate;

// Boosters help for some battles or for a time. They are kept until the player starts them.
class PlayerBoosters : public AbstractPlayerTOComponent<&PlayerProfileTO::boosters> {
  public:
    std::vector<const BoosterTemplate*> StoredBoosters() const;
    int MaxActiveBoosters() const;

    // Whether a booster helps. Experience is of no use while no hero can learn more: such a one is
    // not for sale, and one in store waits for a time in which it helps.
    bool IsOfUse(const BoosterTemplate& booster) const;
    Purchase Buy(const BoosterTemplate& booster, int priceIndex);
    void Add(const BoosterTemplate& booster);
    // Starts a booster; null without one in store, or when too many run already.
    const BoosterTO* StartBooster(const BoosterTemplate& booster);

    bool IsValidNow(const BoosterTO& booster) const;
    std::vector<const BoosterTO*> FindActiveBoosters() const;
    // Removes boosters that are over; returns whether there were any.
    bool CleanUpExpiredBoosters();
    void IncrementBattleCount();

    // What the running boosters change in a match.
    void AddActiveModifiersToList(List<Box<ValueModifier>>& modifiers) const;

    // How many boosters could be started to some use.
    int GetRoosterCount() const;

    void DebugExpireBoosters();

    void CorrectTimes(const ClockStep& step) override;
};

}  // namespace grindle
