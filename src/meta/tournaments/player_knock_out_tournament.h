#pragma once

#include "meta/economy/purchase.h"
#include "meta/tournaments/player_tournament.h"

namespace grindle {

// The player pays to enter. Each won match leads one step up the ladder, each other one costs a
// life, and each life that he buys costs more than the last. Steps pay; then there is the next
// ladder. All numbers are -1 for who has not entered.
class PlayerKnockOutTournament
    : public AbstractPlayerTournament<KnockoutTournamentTemplate, PlayerKnockoutTournamentTO> {
  public:
    using AbstractPlayerTournament::AbstractPlayerTournament;

    bool IsEnrolledInTournament() const { return Read().enrolled; }
    int GetPrestigeInTournament() const { return IfEnrolled(Read().prestigeIndex); }
    int GetStepInTournament() const { return IfEnrolled(Read().atPosition); }
    int GetNumberOfLivesInTournament() const { return IfEnrolled(Read().numberOfLives); }
    bool HasLivesLeft() const { return GetNumberOfLivesInTournament() > 0; }
    int GetNumStartingLives() const { return Template().startingLives; }

    int GetNumberOfSequences() const { return static_cast<int>(Template().sequence.size()); }
    // Steps of the ladder that he climbs, or would begin with; -1 without one.
    int GetNumberOfStepsInTournament() const;
    bool HasFinishedCurrentSequence() const;
    // The reward of a step; null when it pays nothing.
    const RewardTemplate* GetRewardsAt(int prestigeIndex, int position) const;
    // Rewards of steps that he has reached and not claimed, whether or not he may claim them yet.
    std::vector<const RewardTemplate*> GetEligiableRewards() const;
    // Rewards of this ladder's steps that he has not reached: the next one skips them.
    std::vector<const RewardTemplate*> GetRewardsAhead() const;

    const Money* GetCostToEnroll() const { return Template().enrollCost.Get(); }
    // Whether he can enter. Nothing can be bought before it begins and after it has ended.
    bool CanEnroll() const;
    Purchase EnrollInTournament();
    Purchase BuyLife();
    bool CanPrestigeTournament() const;
    // Begins the next ladder. What the steps of this one still owe him is paid with it.
    Purchase PrestigeTournament();

    // The lowest step that he may claim now; 0 for none.
    int GetNextClaimablePosition() const;
    // Claims the lowest step. Returns what it has brought; null when there is none.
    std::shared_ptr<RewardingGroup> ClaimNextClaimableReward();

    bool CanPlay() const override;
    bool HasEntered() const override { return IsEnrolledInTournament(); }
    bool WaitsForHim() const override {
        return GetNextClaimablePosition() > 0 || AbstractPlayerTournament::WaitsForHim();
    }
    DateTime Date() const override;
    void TryRemoveDueToExpiry() override;
    const ScenoAsset* ArenaTournamentButtonPrototype() const override;

    void DebugMatchWon() { UserWonTournamentMatch(); }
    void DebugMatchLost() { UserLostTournamentMatch(); }

  private:
    // Steps that pay, above the one position and up to the other, the lowest first.
    std::vector<int> GetPayingPositions(int above, int upTo) const;
    std::vector<const RewardTemplate*> GetRewardsAt(const std::vector<int>& positions) const;
    int IfEnrolled(int number) const { return Read().enrolled ? number : -1; }
    const TournamentSequenceTemplate* GetSequence(int prestigeIndex) const;
    bool CanBuyLife() const;
    using Action = void (PlayerKnockOutTournament::*)(RewardingGroup& rewards);
    using Condition = bool (PlayerKnockOutTournament::*)() const;
    Purchase Offer(const Money* price, std::string_view item, Condition isOffered, Action give);
    void Enroll(RewardingGroup& rewards);
    void AddLife(RewardingGroup& rewards);
    void BeginNextLadder(RewardingGroup& rewards);
    void BeginLadder(int prestigeIndex);

    void CountMatch(const WorldResult& result) override;
    void CountForfeit() override { UserLostTournamentMatch(); }
    void UserWonTournamentMatch();
    void UserLostTournamentMatch();
};

}  // namespace grindle
