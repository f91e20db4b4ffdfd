#include "meta/tournaments/player_tournaments.h"

#include <algorithm>
#include <ranges>

#include "config/transfer/match.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "meta/economy/requirements.h"
#include "meta/match/match_report.h"
#include "meta/match/player_active_match.h"
#include "meta/match/world_result.h"
#include "meta/profile/player_profile.h"
#include "meta/tournaments/player_knock_out_tournament.h"
#include "meta/tournaments/player_trial_card_tournament.h"

namespace grindle {

// --- Which there are

// A tournament that the configuration no longer has is dropped with its progress.
void PlayerTournaments::OnAllComponentsPopulated() {
    active_.clear();
    if (Read().tournaments.empty()) return;
    auto& saved = Data().tournaments;
    std::erase_if(saved, [](const auto& record) { return !record || !record->tournament(); });
    std::vector<PlayerTournamentTO*> records;
    for (auto& record : saved) records.push_back(record.Get());
    for (PlayerTournamentTO* record : records) {
        const TournamentTemplate* tournament = record->tournament();
        if (!FindTournamentHandler(tournament)) AddTournamentHandler(*tournament, record);
    }
}

void PlayerTournaments::CorrectTimes(const ClockStep& step) {
    if (Read().tournaments.empty()) return;
    for (auto& record : Data().tournaments) {
        if (record) record->dateAheadMsecs = step.CorrectDateAhead(record->dateAheadMsecs);
    }
}

bool PlayerTournaments::IsShown(const TournamentTemplate& tournament,
                                const IPlayerTournament* known) const {
    if (!IsVisible(tournament, known ? known->Date() : Profile().Date())) return false;
    return (known && known->HasEntered()) ||
           Requirements::IsRequirementsMet(Profile(), tournament.showRequirement.Get());
}

// A match that has begun before the end counts, also when its result comes later.
const PlayerTournaments::Tournaments& PlayerTournaments::GetVisibleTournaments() {
    for (const auto& tournament : Profile().Config().tournaments) {
        if (!tournament) continue;
        IPlayerTournament* known = FindTournamentHandler(tournament.Get());
        const bool isShown = IsShown(*tournament, known);
        if (!isShown && known && !known->AwaitsResult()) known->TryRemoveDueToExpiry();
        if (isShown && !known) AddTournamentHandler(*tournament, nullptr);
    }
    return active_;
}

IPlayerTournament* PlayerTournaments::FindTournamentHandler(
    const TournamentTemplate* tournament) const {
    if (!tournament) return nullptr;
    const auto found = std::ranges::find_if(
        active_, [&](const auto& active) { return active->Id() == tournament->id; });
    return found == active_.end() ? nullptr : found->get();
}

template <class Kind>
std::unique_ptr<IPlayerTournament> PlayerTournaments::Make(const TournamentTemplate& tournament,
                                                           PlayerTournamentTO* saved) {
    using Record = typename Kind::DataOf;
    auto* record = dynamic_cast<Record*>(saved);
    if (!record) {
        auto& all = Data().tournaments;
        if (saved) {
            Logger::Error(ErrorCodes::Tournaments, "The progress in", tournament.id,
                          "is of another kind, and begins anew");
            std::erase_if(all, [&](const auto& other) { return other.Get() == saved; });
        }
        auto made = std::make_unique<Record>();
        made->tournament_id = tournament.id;
        record = made.get();
        all.push_back(Box<PlayerTournamentTO>(AnyBox(made.release())));
    }
    return std::make_unique<Kind>(*this, static_cast<const typename Kind::TemplateOf&>(tournament),
                                  *record);
}

IPlayerTournament* PlayerTournaments::AddTournamentHandler(const TournamentTemplate& tournament,
                                                           PlayerTournamentTO* saved) {
    std::unique_ptr<IPlayerTournament> added;
    if (dynamic_cast<const KnockoutTournamentTemplate*>(&tournament)) {
        added = Make<PlayerKnockOutTournament>(tournament, saved);
    } else if (dynamic_cast<const TrialCardTournamentTemplate*>(&tournament)) {
        added = Make<PlayerTrialCardTournament>(tournament, saved);
    } else {
        if (unknown_.insert(tournament.id).second) {
            Logger::Error(ErrorCodes::Tournaments, "Tournament handler type not found for",
                          tournament.id);
        }
        return nullptr;
    }
    added->Inject(*scope_);
    return active_.emplace_back(std::move(added)).get();
}

void PlayerTournaments::RemoveActiveTournament(IPlayerTournament& tournament) {
    const std::string id = tournament.Id();
    std::erase_if(active_, [&](const auto& active) { return active.get() == &tournament; });
    std::erase_if(Data().tournaments,
                  [&](const auto& record) { return record->tournament_id == id; });
}

// --- Matches

// Whether the player comes back into his match after the connection or the program had gone.
bool PlayerTournaments::ComesBack(const MatchJoinInfoTO* wayBack) const {
    const MatchJoinInfoTO* last = Profile().ActiveMatch.MatchJoinInfo();
    return wayBack && last && wayBack->roomId == last->roomId;
}

void PlayerTournaments::MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) {
    Logger::InfoCh(CH, "MatchStarted. Tournament:", setup.tournament_id);
    if (ComesBack(wayBack)) return;
    if (!wayBack && Profile().ActiveMatch.IsKept()) return;
    ForfeitMatches();
    if (auto* played = FindTournamentHandler(setup.tournament())) played->TournamentMatchStarted();
}

void PlayerTournaments::MatchFinished(const MatchReport& match, RewardingGroup&) {
    Logger::InfoCh(CH, "MatchFinished. Tournament:", match.Setup.tournament_id);
    if (auto* played = FindTournamentHandler(match.Setup.tournament())) {
        played->TournamentMatchFinished({match.Setup, match.Result, match.Team});
    }
}

void PlayerTournaments::MatchForfeited(const WorldSetupTO& setup) {
    if (setup.tournament_id.empty()) return;
    Logger::InfoCh(CH, "MatchForfeited. Tournament:", setup.tournament_id);
    if (auto* left = FindTournamentHandler(setup.tournament())) left->TournamentMatchForfeited();
}

void PlayerTournaments::ForfeitLeftMatches() {
    if (!Profile().ActiveMatch.IsKept()) ForfeitMatches();
}

void PlayerTournaments::ForfeitMatches() {
    for (const auto& active : active_) {
        if (active->TournamentMatchForfeited()) Profile().ActiveMatch.SettleRoom();
    }
}

bool PlayerTournaments::ForgetMatch(const WorldSetupTO& setup) {
    auto* played = FindTournamentHandler(setup.tournament());
    return played && played->ForgetMatch();
}

void PlayerTournaments::OpenMatchFinished(const WorldResult& result) {
    auto* played = FindTournamentHandler(result.Setup.tournament());
    if (played) played->OpenMatchFinished(result);
}

void PlayerTournaments::OpenMatchForfeited(const WorldSetupTO& setup) {
    if (auto* played = FindTournamentHandler(setup.tournament())) played->OpenMatchForfeited();
}

}  // namespace grindle
