#include "meta/tournaments/player_trial_card_tournament.h"

#include <algorithm>

#include "config/rules/leaderboards.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "foundation/logging/logger.h"
#include "foundation/utils/lists.h"
#include "meta/economy/rewards_system.h"
#include "meta/leaderboards/leaderboard_api.h"
#include "meta/match/world_result.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

constexpr int kCleared = -1;  // the next score fills it

// Whether another attempt would not change the answer.
bool IsRefusal(const HttpReply& reply) {
    constexpr int64_t kTooSlow = 408, kTooMany = 429;
    return reply.error.empty() && reply.status / 100 == 4 && reply.status != kTooSlow &&
           reply.status != kTooMany;
}

}  // namespace

// A total that was not delivered before the program ended is delivered now.
void PlayerTrialCardTournament::Inject(Container& scope) {
    scope.Get(tasklets_);
    leaderboards_ = &scope.Get<LeaderboardApi>();
    ProcessScoresList();
    if (cardsSpent_ > 0) SubmitScore();
}

// --- Cards

int PlayerTrialCardTournament::GetScoreAtIndex(int index) const {
    const bool exists = index >= 0 && index < static_cast<int>(Read().scores.size());
    return exists ? Read().scores[static_cast<size_t>(index)] : kCleared;
}

PlayerTrialCardTournament::CardRank PlayerTrialCardTournament::GetCardRankAtIndex(int index) const {
    if (cardsSpent_ == 0) return CardRank::AboveAverage;
    if (Contains(worstIndexes_, index)) return CardRank::WorstOnes;
    const int score = GetScoreAtIndex(index);
    return score < 0 || score < totalScore_ / cardsSpent_ ? CardRank::BelowAverage
                                                          : CardRank::AboveAverage;
}

// Marks the worst cards, once there are enough. Of equal ones the first stay marked.
void PlayerTrialCardTournament::ProcessScoresList() {
    const auto& scores = Read().scores;
    const size_t marked = static_cast<size_t>(std::max(0, Template().removeScoresCount));
    worstIndexes_.clear();
    totalScore_ = cardsSpent_ = 0;
    for (int i = 0; i < static_cast<int>(scores.size()); ++i) {
        const int score = GetScoreAtIndex(i);
        if (score < 0) continue;
        totalScore_ += score;
        ++cardsSpent_;
        if (worstIndexes_.size() < marked) {
            worstIndexes_.push_back(i);
            continue;
        }
        int* best = nullptr;
        for (size_t at = worstIndexes_.size(); at-- > 0;) {
            int& other = worstIndexes_[at];
            if (!best || GetScoreAtIndex(other) > GetScoreAtIndex(*best)) best = &other;
        }
        if (best && score < GetScoreAtIndex(*best)) *best = i;
    }
    if (cardsSpent_ < Template().removeScoresCount) worstIndexes_.clear();
}

void PlayerTrialCardTournament::TryAddScore(int score) {
    auto& scores = Data().scores;
    const auto cleared = std::ranges::find(scores, kCleared);
    if (static_cast<int>(scores.size()) < TotalCards()) {
        scores.push_back(score);
    } else if (cleared != scores.end()) {
        *cleared = score;
    } else {
        Logger::Warn("Tournament: " + Id() + " couldn't find free card slot!?");
        return;
    }
    Logger::Info("Tournament: " + Id() + " adding score", score);
    OnScoresChanged();
}

void PlayerTrialCardTournament::OnScoresChanged() {
    ProcessScoresList();
    rank_.reset();
    SubmitScore();
}

bool PlayerTrialCardTournament::CanPayToRemoveBadScores() const {
    const int count = Template().removeScoresCount;
    return IsActive() && count > 0 && cardsSpent_ >= count &&
           !Template().removeScoresCostEscalations.empty();
}

Purchase PlayerTrialCardTournament::PayToRemoveBadScores() {
    if (!CanPayToRemoveBadScores()) return {};
    const Weak<PlayerTrialCardTournament> self(this);
    Purchase purchase(GetCostRemoveBadScores(Template(), Read().numberOfLivesBought),
                      Id() + "-cards", "tournament",
                      [self](RewardingGroup&) { self->RemoveBadScores(); });
    // The offer stands for as many cleared cards as the player was shown the price of.
    purchase.IsOffered = [self, bought = Read().numberOfLivesBought] {
        return self && self->CanPayToRemoveBadScores() &&
               self->Read().numberOfLivesBought == bought;
    };
    return purchase;
}

void PlayerTrialCardTournament::RemoveBadScores() {
    ++Data().numberOfLivesBought;
    for (const int worst : worstIndexes_) Data().scores[static_cast<size_t>(worst)] = kCleared;
    OnScoresChanged();
}

// --- The leaderboard

void PlayerTrialCardTournament::SubmitScore() {
    isDelivered_ = false;
    if (!leaderboards_->IsAvailable() || (delivery_ && !delivery_->Finished())) return;
    delivery_ = tasklets_->StartTasklet(Deliver());
}

// Delivers totals one at a time, or an older one could arrive after a newer one; again and again,
// as only the last one counts.
Routine PlayerTrialCardTournament::Deliver() {
    constexpr double kLongestPause = 60;
    const Weak<PlayerTrialCardTournament> self(this);
    co_await NextFrame{};
    if (!self) co_return;
    LeaderboardGroup leaderboard;
    leaderboard.databaseKey = LeaderboardKey();
    leaderboard.name = Template().name;
    leaderboard.enabled = true;
    for (double pause = 2; self;) {
        const int total = totalScore_;
        const auto exchange = leaderboards_->Submit(Profile(), leaderboard, total);
        if (!exchange) co_return;
        co_await exchange;
        if (!self) co_return;
        const HttpReply& reply = exchange->Reply();
        if (reply.error.empty() && reply.status == 200) {
            isDelivered_ = total == totalScore_;
            if (isDelivered_) co_return;
            continue;
        }
        Logger::Warn("Leaderboard submit for tournament", Id(), "error:", reply.error,
                     reply.status);
        // The leaderboard takes no more scores. What came before the end counts.
        isDelivered_ = IsRefusal(reply) && TimeState() == TournamentTimeState::ENDED;
        if (isDelivered_) co_return;
        co_await RealSeconds{pause};
        pause = std::min(pause * 2, kLongestPause);
    }
}

std::optional<int> PlayerTrialCardTournament::LeaderboardRank() {
    constexpr int64_t kFreshMs = 30'000;
    if (cardsSpent_ < 1) return {};
    const int64_t now = DateTimeToUnixMs(Date());
    const int64_t end = DateTimeToUnixMs(GetEndTime(Template()));
    const bool hasEndedMeanwhile = now >= end && rankAskedMs_ < end;
    const bool isFresh =
        rank_ && !hasEndedMeanwhile && now >= rankAskedMs_ && now < rankAskedMs_ + kFreshMs;
    const bool isLoading = rankLoading_ && !rankLoading_->Finished();
    // A place says nothing before his last total has arrived.
    if (!isFresh && !isLoading && isDelivered_ && leaderboards_->IsAvailable()) {
        rankLoading_ = tasklets_->StartTasklet(LoadRank());
    }
    return rank_;
}

Routine PlayerTrialCardTournament::LoadRank() {
    constexpr double kPause = 5;
    const Weak<PlayerTrialCardTournament> self(this);
    const int64_t asked = DateTimeToUnixMs(Date());
    const int total = totalScore_;
    const auto position = std::make_shared<LeaderboardApi::Position>();
    Routine load =
        leaderboards_->LoadPlayerPosition(LeaderboardKey(), Profile().Varnel(), position);
    co_await std::move(load);
    if (!self) co_return;
    if (position->Place > 0 && total == totalScore_) {
        rank_ = position->Place;
        rankAskedMs_ = asked;
    } else if (!position->Failed && position->Place == 0) {
        SubmitScore();
    }
    co_await RealSeconds{kPause};
}

// --- The end

bool PlayerTrialCardTournament::IsReadyToClaim() {
    return TimeState() == TournamentTimeState::ENDED && LeaderboardRank() && isDelivered_ &&
           rankAskedMs_ >= DateTimeToUnixMs(GetEndTime(Template()));
}

PlayerTrialCardTournament::Claimed PlayerTrialCardTournament::ClaimRewards() {
    if (!IsReadyToClaim()) return {};
    Claimed claimed{.Place = *rank_};
    const auto* reward = FindRewardForPos(LeaderboardRewards(), claimed.Place);
    if (reward && reward->rewards) {
        claimed.Rewards = std::make_shared<RewardingGroup>(Profile());
        RewardsSystem::ClaimRewards(reward->rewards.Get(), nullptr, *claimed.Rewards);
    }
    const std::string id = Id();
    Remove();
    if (claimed.Rewards) claimed.Rewards->Finish(id);
    return claimed;
}

void PlayerTrialCardTournament::TryRemoveDueToExpiry() {
    if (HasEntered() && TimeState() != TournamentTimeState::ENDED) return;
    if (totalScore_ < 1) Remove();
}

bool PlayerTrialCardTournament::CanPlay() const {
    return IsActive() && cardsSpent_ < TotalCards() && MissingRequirement().empty();
}

void PlayerTrialCardTournament::CountMatch(const WorldResult& result) {
    TryAddScore(result.UserTeamScore());
}

const ScenoAsset* PlayerTrialCardTournament::ArenaTournamentButtonPrototype() const {
    return TournamentUiOf(Profile().Config()).trialCardArenaButton();
}

}  // namespace grindle
