#include "meta/tournaments/player_knock_out_tournament.h"

#include <algorithm>
#include <limits>

#include "config/meta/rewards.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "foundation/logging/logger.h"
#include "foundation/math/nearest_int.h"
#include "meta/economy/rewards_system.h"
#include "meta/match/player_open_matches.h"
#include "meta/match/world_result.h"
#include "meta/profile/player_profile.h"

namespace grindle {

// --- The ladder

const TournamentSequenceTemplate* PlayerKnockOutTournament::GetSequence(int prestigeIndex) const {
    const bool exists = prestigeIndex >= 0 && prestigeIndex < GetNumberOfSequences();
    return exists ? Template().sequence[static_cast<size_t>(prestigeIndex)].Get() : nullptr;
}

int PlayerKnockOutTournament::GetNumberOfStepsInTournament() const {
    const TournamentSequenceTemplate* ladder = GetSequence(std::max(0, Read().prestigeIndex));
    return ladder ? ladder->endsAtPosition : -1;
}

bool PlayerKnockOutTournament::HasFinishedCurrentSequence() const {
    return IsActive() && IsEnrolledInTournament() &&
           Read().atPosition >= GetNumberOfStepsInTournament();
}

const RewardTemplate* PlayerKnockOutTournament::GetRewardsAt(int prestigeIndex,
                                                             int position) const {
    const TournamentSequenceTemplate* ladder = GetSequence(prestigeIndex);
    if (!ladder) return nullptr;
    const auto pays = [&](const auto& step) {
        return step && step->position == position && step->rewards;
    };
    const auto found = std::ranges::find_if(ladder->steps, pays);
    return found == ladder->steps.end() ? nullptr : (*found)->rewards.Get();
}

std::vector<int> PlayerKnockOutTournament::GetPayingPositions(int above, int upTo) const {
    std::vector<int> positions;
    const TournamentSequenceTemplate* ladder = GetSequence(Read().prestigeIndex);
    if (!IsEnrolledInTournament() || !ladder) return positions;
    for (const auto& step : ladder->steps) {
        if (!step || !step->rewards) continue;
        if (step->position > std::max(0, above) && step->position <= upTo) {
            positions.push_back(step->position);
        }
    }
    std::ranges::sort(positions);
    positions.erase(std::unique(positions.begin(), positions.end()), positions.end());
    return positions;
}

std::vector<const RewardTemplate*> PlayerKnockOutTournament::GetRewardsAt(
    const std::vector<int>& positions) const {
    std::vector<const RewardTemplate*> rewards;
    for (const int position : positions) {
        rewards.push_back(GetRewardsAt(Read().prestigeIndex, position));
    }
    return rewards;
}

std::vector<const RewardTemplate*> PlayerKnockOutTournament::GetEligiableRewards() const {
    return GetRewardsAt(GetPayingPositions(Read().claimedRewardPosition, Read().atPosition));
}

std::vector<const RewardTemplate*> PlayerKnockOutTournament::GetRewardsAhead() const {
    return GetRewardsAt(GetPayingPositions(Read().atPosition, std::numeric_limits<int>::max()));
}

// Steps wait for the end of the run before they can be claimed, unless they pay at once.
int PlayerKnockOutTournament::GetNextClaimablePosition() const {
    if (!IsEnrolledInTournament()) return 0;
    const bool goesOn = HasLivesLeft() && TimeState() != TournamentTimeState::ENDED &&
                        Read().atPosition < GetNumberOfStepsInTournament();
    if (goesOn && !Template().getRewardsWhenReachThem) return 0;
    const std::vector<int> unclaimed =
        GetPayingPositions(Read().claimedRewardPosition, Read().atPosition);
    return unclaimed.empty() ? 0 : unclaimed.front();
}

std::shared_ptr<RewardingGroup> PlayerKnockOutTournament::ClaimNextClaimableReward() {
    const int position = GetNextClaimablePosition();
    if (position == 0) return nullptr;
    auto rewards = std::make_shared<RewardingGroup>(Profile());
    RewardsSystem::ClaimRewards(GetRewardsAt(Read().prestigeIndex, position), nullptr, *rewards);
    Data().claimedRewardPosition = position;
    rewards->Finish(Id());
    return rewards;
}

// --- What is for sale

Purchase PlayerKnockOutTournament::Offer(const Money* price, std::string_view item,
                                         Condition isOffered, Action give) {
    if (!(this->*isOffered)()) return {};
    const Weak<PlayerKnockOutTournament> self(this);
    Purchase purchase(price, Id() + "-" + std::string(item), "tournament",
                      [self, give](RewardingGroup& rewards) { (self.Get()->*give)(rewards); });
    purchase.IsOffered = [self, isOffered] { return self && (self.Get()->*isOffered)(); };
    return purchase;
}

bool PlayerKnockOutTournament::CanEnroll() const {
    return IsActive() && !IsEnrolledInTournament() && MissingRequirement().empty();
}
bool PlayerKnockOutTournament::CanBuyLife() const {
    return IsActive() && IsEnrolledInTournament() && !HasFinishedCurrentSequence();
}
bool PlayerKnockOutTournament::CanPrestigeTournament() const {
    return IsActive() && IsEnrolledInTournament() &&
           Read().prestigeIndex < GetNumberOfSequences() - 1;
}

Purchase PlayerKnockOutTournament::EnrollInTournament() {
    return Offer(Template().enrollCost.Get(), "entry", &PlayerKnockOutTournament::CanEnroll,
                 &PlayerKnockOutTournament::Enroll);
}

Purchase PlayerKnockOutTournament::BuyLife() {
    Money price = OrDefault(Template().newLifeStartsAt);
    price.amount = GetCostToBuyLife(Template(), Read().numberOfLivesBought);
    return Offer(&price, "life", &PlayerKnockOutTournament::CanBuyLife,
                 &PlayerKnockOutTournament::AddLife);
}

Purchase PlayerKnockOutTournament::PrestigeTournament() {
    return Offer(Template().enrollCost.Get(), "ladder",
                 &PlayerKnockOutTournament::CanPrestigeTournament,
                 &PlayerKnockOutTournament::BeginNextLadder);
}

void PlayerKnockOutTournament::Enroll(RewardingGroup&) {
    Data().enrolled = true;
    Data().dateAheadMsecs = Profile().DateAheadMsecs();
    BeginLadder(0);
}

void PlayerKnockOutTournament::AddLife(RewardingGroup&) {
    Data().numberOfLives = NearestInt(int64_t{Data().numberOfLives} + 1);
    Data().numberOfLivesBought = NearestInt(int64_t{Data().numberOfLivesBought} + 1);
}

void PlayerKnockOutTournament::BeginNextLadder(RewardingGroup& rewards) {
    for (const RewardTemplate* owed : GetEligiableRewards()) {
        RewardsSystem::ClaimRewards(owed, nullptr, rewards);
    }
    BeginLadder(Read().prestigeIndex + 1);
}

// What nobody could say yet of earlier matches was for the ladder that he has left.
void PlayerKnockOutTournament::BeginLadder(int prestigeIndex) {
    ForgetMatch();
    Profile().OpenMatches.LeaveTournament(Id());
    Data().prestigeIndex = prestigeIndex;
    Data().atPosition = 0;
    Data().claimedRewardPosition = 0;
    Data().numberOfLives = GetNumStartingLives();
    Data().numberOfLivesBought = 0;
}

// --- Matches

bool PlayerKnockOutTournament::CanPlay() const {
    return IsActive() && HasLivesLeft() && !HasFinishedCurrentSequence();
}

void PlayerKnockOutTournament::CountMatch(const WorldResult& result) {
    result.UserWon() ? UserWonTournamentMatch() : UserLostTournamentMatch();
}

void PlayerKnockOutTournament::UserWonTournamentMatch() {
    if (!IsEnrolledInTournament()) return;
    ++Data().atPosition;
    Logger::Info("Tournament: " + Id() + ", match won, now at position =", Read().atPosition,
                 "prestigeIndex =", Read().prestigeIndex);
}

void PlayerKnockOutTournament::UserLostTournamentMatch() {
    if (!IsEnrolledInTournament()) return;
    Data().numberOfLives = std::max(0, Read().numberOfLives - 1);
    Logger::Info("Tournament: " + Id() + ", match lost, still at position =", Read().atPosition,
                 "prestigeIndex =", Read().prestigeIndex, "lives now:", Read().numberOfLives);
}

// --- The end

// A date that jumps takes nothing away that he has paid for: he plays on until it would have ended,
// or longer, when it is still open.
DateTime PlayerKnockOutTournament::Date() const {
    const DateTime today = Profile().Date();
    const DateTime date = Profile().DateBy(Read().dateAheadMsecs);
    const bool isOpen = GetState(Template(), today) == TournamentTimeState::ACTIVE;
    const bool hasEnded = GetState(Template(), date) == TournamentTimeState::ENDED;
    return !IsEnrolledInTournament() || (hasEnded && isOpen) ? today : date;
}

void PlayerKnockOutTournament::TryRemoveDueToExpiry() {
    // The dates of the tournament may have been changed.
    if (IsEnrolledInTournament() && TimeState() != TournamentTimeState::ENDED) return;
    if (GetNextClaimablePosition() > 0) return;
    Logger::Info("Tournament: " + Id() + " has nothing left to claim, removing.");
    Remove();
}

const ScenoAsset* PlayerKnockOutTournament::ArenaTournamentButtonPrototype() const {
    return TournamentUiOf(Profile().Config()).knockoutArenaButton();
}

}  // namespace grindle
