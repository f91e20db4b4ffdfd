#pragma once

#include <chrono>
#include <memory>
#include <optional>

#include "config/rules/arena_sequencer.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/signals/connection.h"
#include "meta/economy/purchase.h"
#include "meta/profile/player_component.h"

namespace grindle {

class GameConfigCache;
struct CurrencyTemplate;
struct NotificationParameters;
struct TrophyDivision;

// Where the player stands among the arenas: the division that his trophies have brought him to, the
// arenas that he has opened, and the chest that each family of arenas fills. A full chest opens
// over time.
class PlayerArenas : public AbstractPlayerTOComponent<&PlayerProfileTO::arenas> {
  public:
    Signal<> DivisionChanged;

    // The player's division: reached at once, lost only below a margin. Null if there are none.
    const TrophyDivision* TrophiesDivision();
    // The trophies that his division asks for, while he keeps it with fewer; else 0.
    int KeptTrophies();
    // Whether he has reached a division; none asks for nothing.
    bool HasReached(const TrophyDivision* division);

    // The last arena that is open; null only without any arena.
    const ArenaTemplate* LastUnlockedArena();
    const ArenaTemplate* GetNextArenaToUnlock();  // null after the last
    // Opens an arena. Returns what it brings; null for one that is open already.
    std::shared_ptr<RewardingGroup> UnlockArena(const ArenaTemplate& arena);

    // Which level each arena plays.
    const ArenaSequencer& Sequencer();
    const LevelTemplate* GetLevelNow(const ArenaTemplate& arena);

    // The player's progress in an arena; null for a locked one.
    const PlayerArenaProgressTO* GetArenaProgress(const ArenaTemplate& arena);
    // The time until a chest is open: none while it is not opening; 0 or less when it is ready.
    std::optional<std::chrono::milliseconds> GetTimeToChestFinishOpen(
        const PlayerArenaProgressTO& progress) const;
    bool CanOpenArenaChestNow(const ArenaTemplate& arena);
    // Opens a chest. Returns what was in it; null when it is not ready.
    std::shared_ptr<RewardingGroup> OpenArenaChest(const ArenaTemplate& arena);
    int GetPayToSkipArenaChestPrice(const PlayerArenaProgressTO& progress) const;  // in premium
    // Opens the chest now, for the price of this moment.
    Purchase PayToSkipArenaChest(const ArenaTemplate& arena);

    void DebugSetAllChest();  // makes all chests full
    void DebugSkipAllChestTimes(float timeRemainingSecs);

    void Inject(Container& scope) override;
    void CorrectTimes(const ClockStep& step) override;
    void MatchFinished(const MatchReport& match, RewardingGroup& rewards) override;

  private:
    void OnCurrencyChanged(const CurrencyTemplate& currency, int newValue, int oldValue);
    void SetDivision(const TrophyDivision* division);
    void OnPopulateNotifications(std::vector<NotificationParameters>& list);

    PlayerArenaProgressTO* FindProgress(const ArenaTemplate& arena);
    PlayerArenaProgressTO& CreateAndAddProgress(const ArenaTemplate& arena);
    void EnsureArenaProgressValid(PlayerArenaProgressTO& progress);
    int GetChestProgressTargetCount();
    const GachaBoxTemplate* GetNextGachaBox(PlayerArenaProgressTO& progress);
    const std::vector<const GachaBoxTemplate*>& GetRepeatingSequence();
    void EndArenaChestOpen(PlayerArenaProgressTO& progress, RewardingGroup& rewards);

    Connection moniesChanged_;
    Connection notices_;
    std::optional<ArenaSequencer> sequencer_;
    const GameConfigCache* sequencedFor_ = nullptr;
};

}  // namespace grindle
