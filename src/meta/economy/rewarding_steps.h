#pragma once

#include "config/meta/rewards.h"
#include "config/transfer/match.h"
#include "config/transfer/profile.h"
#include "config/transfer/profile_inventory.h"
#include "meta/economy/rewarding_group.h"

namespace grindle {

struct CharacterEntityTemplate;

template <class Kind>
class RewardingStepOf : public RewardingStep {
  public:
    std::shared_ptr<RewardingStep> Copy() const override {
        return std::make_shared<Kind>(static_cast<const Kind&>(*this));
    }
};

// Money came, or went.
class RewardingMoneyStep : public RewardingStepOf<RewardingMoneyStep> {
  public:
    grindle::Money MoneyBefore;
    grindle::Money Money;

    bool IsTrophies() const;

    bool TryCollateWith(const RewardingStep& later) override;
    void SendAnalytic(const RewardingGroup& parent, std::string_view source,
                      AnalyticEventSignal& analyticsEvents) const override;
    std::vector<const ScenoAsset*> GetScreenAssets(const UIRewardingConfig& config) const override;
};

// Copies of a card were gained.
class RewardingCharacterCardGainedStep : public RewardingStepOf<RewardingCharacterCardGainedStep> {
  public:
    const CharacterCardTemplate* CardGained = nullptr;
    bool HeroJustUnlocked = false;
    int CardLevelBefore = 0;  // 0: a new card
    int CardCountGained = 0;
    int CardCountBefore = 0;

    bool TryCollateWith(const RewardingStep& later) override;
    std::vector<const ScenoAsset*> GetScreenAssets(const UIRewardingConfig& config) const override;
    // Compares two cards: less than 0 when this one is shown first.
    int CompareTo(const RewardingCharacterCardGainedStep& other) const;
};

// A card went up a level.
class RewardingCharacterCardUpgradedStep
    : public RewardingStepOf<RewardingCharacterCardUpgradedStep> {
  public:
    CharacterCardTO CardUpgraded;  // as it is now
    int CardLevelBefore = 0;
    int CardCountBefore = 0;
    int CardCountGained = 0;  // negative: what the level took
};

// A hero has learned something.
class RewardingHeroXpStep : public RewardingStepOf<RewardingHeroXpStep> {
  public:
    int HeroLevelBefore = 0;
    int HeroLevelAfter = 0;
    bool HeroXpBanked = false;
    int HeroXpBefore = 0;
    const CharacterEntityTemplate* HeroLeveling = nullptr;
    int HeroXpGained = 0;
    std::shared_ptr<RewardingGroup> HeroLevelUpRewards;  // null when he reached no new level

    bool TryJoinWith(const RewardingStep& later) override;
};

// The player's own level moved on; the last step of its group.
class RewardingPlayerXpStep : public RewardingStepOf<RewardingPlayerXpStep> {
  public:
    int PlayerLevelBefore = 0;
    int PlayerXpBefore = 0;
    int PlayerLevelAfter = 0;
    int PlayerXpAfter = 0;
    std::shared_ptr<RewardingGroup> PlayerLevelingRewards;  // null when there were none

    bool TryJoinWith(const RewardingStep& later) override;
};

// The chest of an arena got fuller.
class RewardingArenaProgressStep : public RewardingStepOf<RewardingArenaProgressStep> {
  public:
    PlayerArenaProgressTO ArenaProgressed;  // as it was then
    int ArenaProgressBefore = 0;
    const LevelTemplate* ArenaProgressedLevel = nullptr;

    bool TryJoinWith(const RewardingStep& later) override;
};

}  // namespace grindle
