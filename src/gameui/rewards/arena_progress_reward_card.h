#pragma once

#include "config/transfer/profile.h"
#include "config/transfer/profile_inventory.h"
#include "gameui/arenas/arena_panel_ui.h"
#include "gameui/rewards/abstract_reward_card.h"

namespace grindle {

// How a match has filled the chest of its arena.
class ArenaProgressRewardCard : public AbstractRewardCard {
  public:
    ArenaPanelUi* arenaPanel = nullptr;

    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;

    static constexpr auto Fields() {
        return FieldsOf<&ArenaProgressRewardCard::arenaPanel>(AbstractRewardCard::Fields());
    }

  private:
    int Progress() const { return shown_.chestProgress; }
    void ShowProgress(int progress);

    PlayerArenaProgressTO shown_;
    const LevelTemplate* level_ = nullptr;
};

}  // namespace grindle
