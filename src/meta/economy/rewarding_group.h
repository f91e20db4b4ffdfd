#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

class AnalyticEventSignal;
class PlayerProfile;
class RewardingGroup;
struct ScenoAsset;
struct UIRewardingConfig;

// One thing that an event has changed for the player. It keeps the facts of that moment, so that
// screens may show it later. The kinds stand in rewarding_steps.h.
class RewardingStep {
  public:
    virtual ~RewardingStep() = default;

    std::string Name;
    std::string CategoryName;  // a heading above it and what follows; may be empty
    // The caps of a hero before the step has raised them.
    int HeroLevelCapBefore = 0;
    int HeroXpCapBefore = 0;
    int HeroXpUncapped = 0;

    // Takes a later step of the same kind into this one.
    virtual bool TryCollateWith(const RewardingStep&) { return false; }
    // Takes a step of a later match into this one, if it has brought the same.
    virtual bool TryJoinWith(const RewardingStep& later) { return TryCollateWith(later); }
    virtual std::shared_ptr<RewardingStep> Copy() const = 0;
    virtual void SendAnalytic(const RewardingGroup&, std::string_view /*source*/,
                              AnalyticEventSignal&) const {}
    // Screens that show the step in full size, one after the other.
    virtual std::vector<const ScenoAsset*> GetScreenAssets(const UIRewardingConfig&) const {
        return {};
    }
};

// All that one event (a match, a box, a new level) has brought, in the order in which it was given.
// The first who asks for the finished steps closes it.
class RewardingGroup {
  public:
    using Steps = std::vector<std::shared_ptr<const RewardingStep>>;

    explicit RewardingGroup(PlayerProfile& profile);

    PlayerProfile& Profile;
    // Whether the group ends with the progress of the player's own level, if there was any.
    bool AddPlayerLevelingAtFinilization = true;

    bool HasRewards() const { return !steps_.empty(); }
    // A heading for the steps that come from now on and have none of their own.
    void SetCategoryNameNewSteps(std::string_view name) { currentCategoryName_ = name; }
    // Throws once the group is closed, as Add does; to be asked before anything is given.
    void CheckOpen() const;
    void Add(std::shared_ptr<RewardingStep> step);
    void Add(const Steps& steps);
    // Adds what a level of the player has brought that was reached meanwhile. It is shown last, so
    // its money comes on top of all other.
    void AddPlayerLevelingReward(const RewardingGroup& reward);
    int GetPlayerLevelingMoney(std::optional<uint32_t> currencyId) const;

    const Steps& RawSteps() const { return steps_; }
    const Steps& GetFinalizedSteps();
    // Steps as the player sees them: like rewards are one, cards come by what they mean to him.
    const Steps& GetCollatedSteps();

    // Reports the group: once, however often it is called.
    void SendAnalytic(AnalyticEventSignal& analyticsEvents, std::string_view source);
    // Ends the group when all has been given: reports it and saves the profile, so it may be seen.
    void Finish(std::string_view source);

    // How many boxes are being opened into the group, one inside the other.
    int OpenBoxes = 0;

  private:
    void Append(std::shared_ptr<const RewardingStep> step);
    void PutPlayerLevelingMoneyLast();

    Steps steps_;
    Steps collatedSteps_;
    std::shared_ptr<RewardingGroup> playerLevelingRewards_;
    std::string currentCategoryName_;
    int playerLevelBefore_;
    int playerXpBefore_;
    bool finalized_ = false;
    bool collated_ = false;
    bool analyticsSent_ = false;
};

}  // namespace grindle
