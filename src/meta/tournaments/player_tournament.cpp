#include "meta/tournaments/player_tournament.h"

#include "engine/math/chance.h"
#include "meta/economy/requirements.h"
#include "meta/match/player_open_matches.h"
#include "meta/match/world_result.h"
#include "meta/profile/player_profile.h"
#include "meta/tournaments/player_tournaments.h"

namespace grindle {

IPlayerTournament::IPlayerTournament(PlayerTournaments& owner, const TournamentTemplate& tournament,
                                     PlayerTournamentTO& data)
    : owner_(owner), template_(tournament), data_(data) {}

PlayerProfile& IPlayerTournament::Profile() const {
    return owner_.Profile();
}

void IPlayerTournament::MarkDirty() const {
    Profile().MarkDirty();
}

DateTime IPlayerTournament::Date() const {
    return Profile().Date();
}

TournamentTimeState IPlayerTournament::TimeState() const {
    return GetState(template_, Date());
}

std::string IPlayerTournament::MissingRequirement() const {
    if (HasEntered()) return "";
    return Requirements::GetRequirement(Profile(), template_.requirement.Get());
}

const LevelTemplate* IPlayerTournament::GetLevelToPlay() const {
    std::vector<const LevelTemplate*> levels;
    for (const LevelTemplate* level : template_.levels()) {
        if (level) levels.push_back(level);
    }
    if (levels.empty()) return nullptr;
    const int drawn = Profile().Random().Range(0, static_cast<int>(levels.size()));
    return levels[static_cast<size_t>(drawn)];
}

void IPlayerTournament::Remove() {
    owner_.RemoveActiveTournament(*this);
}

// --- Matches

void IPlayerTournament::TournamentMatchStarted() {
    data_.matchInProgress = true;
    MarkDirty();
}

bool IPlayerTournament::ForgetMatch() {
    if (!data_.matchInProgress) return false;
    data_.matchInProgress = false;
    MarkDirty();
    return true;
}

bool IPlayerTournament::AwaitsResult() const {
    return data_.matchInProgress || Profile().OpenMatches.IsAnyOf(Id());
}

void IPlayerTournament::TournamentMatchFinished(const WorldResult& result) {
    if (ForgetMatch()) CountMatch(result);
}
bool IPlayerTournament::TournamentMatchForfeited() {
    const bool wasLeft = ForgetMatch();
    if (wasLeft) CountForfeit();
    return wasLeft;
}

}  // namespace grindle
