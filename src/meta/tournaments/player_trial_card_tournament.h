#pragma once

#include <optional>

#include "config/meta/leaderboards.h"
#include "foundation/routines/tasklets.h"
#include "meta/economy/purchase.h"
#include "meta/tournaments/player_tournament.h"

namespace grindle {

class LeaderboardApi;

// Each match fills a card with the score of the player's team. The sum is his entry on a
// leaderboard of its own, and his place there decides the reward. The worst cards can be cleared
// for a price, and played again.
class PlayerTrialCardTournament
    : public AbstractPlayerTournament<TrialCardTournamentTemplate, PlayerTrialCardTournamentTO> {
  public:
    enum class CardRank { WorstOnes, BelowAverage, AboveAverage };

    using AbstractPlayerTournament::AbstractPlayerTournament;

    int TotalScore() const { return totalScore_; }
    int CardsSpent() const { return cardsSpent_; }
    int TotalCards() const { return Template().numCards; }
    int GetScoreAtIndex(int index) const;  // -1 for a card that is not played
    CardRank GetCardRankAtIndex(int index) const;

    // How many cards are cleared for the price: those that are marked as the worst.
    int PayToRemoveScoresCount() const { return Template().removeScoresCount; }
    bool CanPayToRemoveBadScores() const;
    Purchase PayToRemoveBadScores();

    std::string LeaderboardKey() const { return "tour-cards-" + Id(); }
    const List<Box<LeaderboardRewardTemplate>>& LeaderboardRewards() const {
        return Template().leaderboardRewards;
    }
    // The player's place; none until it is known. Whoever keeps asking sees a fresh one.
    std::optional<int> LeaderboardRank();

    // Whether the place can be claimed: it was read after the end, with all that he has played.
    bool IsReadyToClaim();
    struct Claimed {
        int Place = 0;                            // 0 while it cannot be claimed
        std::shared_ptr<RewardingGroup> Rewards;  // null for a place that pays nothing
    };
    // Gives the reward and ends the tournament for the player, and this object with it.
    Claimed ClaimRewards();

    void DebugAddPoints(int score) { TryAddScore(score); }

    bool CanPlay() const override;
    bool HasEntered() const override { return !Read().scores.empty() || AwaitsResult(); }
    void TryRemoveDueToExpiry() override;
    const ScenoAsset* ArenaTournamentButtonPrototype() const override;
    void Inject(Container& scope) override;

  private:
    void CountMatch(const WorldResult& result) override;
    void CountForfeit() override { TryAddScore(0); }
    void TryAddScore(int score);
    void RemoveBadScores();
    void ProcessScoresList();
    void OnScoresChanged();

    void SubmitScore();
    Routine Deliver();
    Routine LoadRank();

    int totalScore_ = 0;
    int cardsSpent_ = 0;
    std::vector<int> worstIndexes_;

    const LeaderboardApi* leaderboards_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;
    TaskletPtr delivery_;
    bool isDelivered_ = false;
    TaskletPtr rankLoading_;
    std::optional<int> rank_;
    int64_t rankAskedMs_ = 0;
};

}  // namespace grindle
