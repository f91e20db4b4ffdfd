#pragma once

#include <chrono>
#include <optional>

#include "meta/economy/purchase.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct GachaBoxTemplate;
struct PlayerTimedGachaBoxTO;

// Boxes that take time to open wait in a few slots. One opens at a time, and who does not want to
// wait pays; the price falls with the time.
class PlayerTimedGachaBoxes : public AbstractPlayerTOComponent<&PlayerProfileTO::timedGachaBoxes> {
  public:
    // The next free slot; -1 when all are taken.
    int GetNextFreeBoxIndex() const;
    bool HasCapacityToGetAnotherBox() const { return GetNextFreeBoxIndex() >= 0; }
    // Puts a box into a slot; null without a free one.
    const PlayerTimedGachaBoxTO* TryAdd(const GachaBoxTemplate& box);
    // The box in a slot; null for an empty one.
    const PlayerTimedGachaBoxTO* GetBoxAtIndex(int index) const;

    // The time until a box is open: none while it is not opening; 0 or less when it is ready.
    std::optional<std::chrono::milliseconds> GetTimeToOpen(const PlayerTimedGachaBoxTO& box) const;
    int GetPayToSkipPrice(const PlayerTimedGachaBoxTO& box) const;  // in premium currency
    // Opens a box now, for the price of this moment.
    Purchase PayToSkip(int index);

    // What became of a tap on a slot.
    struct InteractionResult {
        std::shared_ptr<RewardingGroup> OpenedRewards;
        const GachaBoxTemplate* OpenedBox = nullptr;
        bool StartedOpening = false;
        std::optional<int> OpenBoxFirstIndex;  // the slot that has to be emptied before
        std::optional<int> PayToSkipBoxIndex;  // the slot whose wait can be bought off
    };
    InteractionResult InteractWithIndex(int index);

    void CorrectTimes(const ClockStep& step) override;

  private:
    std::optional<int> FindOpening() const;
    void EndBoxOpening(int index, RewardingGroup& rewards);
};

}  // namespace grindle
