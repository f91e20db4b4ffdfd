#include "meta/match/player_open_matches.h"

#include <algorithm>
#include <utility>

#include "config/gameplay/levels.h"
#include "config/meta/tournaments.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "meta/match/missed_match.h"
#include "meta/match/player_active_match.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_profile.h"
#include "meta/tournaments/player_tournaments.h"

namespace grindle {

void PlayerOpenMatches::Inject(Container& scope) {
    results_.Inject(scope);
    scope.Get(ui_);
}

void PlayerOpenMatches::CorrectTimes(const ClockStep& step) {
    if (Read().openMatches.empty()) return;
    for (auto& match : Data().openMatches) {
        if (match) match->timeMsecs = step.Correct(match->timeMsecs);
    }
}

void PlayerOpenMatches::Forget() {
    if (Profile().ActiveMatch.MatchJoinInfo()) TakeLastMatch();
    if (!Read().openMatches.empty()) Data().openMatches.clear();
}

const MatchJoinInfoTO* PlayerOpenMatches::Find(const std::string& roomId) const {
    for (const auto& match : Read().openMatches) {
        if (match && match->roomId == roomId) return match.Get();
    }
    return nullptr;
}

// --- Tournaments

bool PlayerOpenMatches::IsAnyOf(const std::string& tournamentId) const {
    return std::ranges::any_of(Read().openMatches, [&](const auto& match) {
        return match && match->setup && match->setup->tournament_id == tournamentId;
    });
}

void PlayerOpenMatches::LeaveTournament(const std::string& tournamentId) {
    if (!IsAnyOf(tournamentId)) return;
    for (auto& match : Data().openMatches) {
        if (!match || !match->setup || match->setup->tournament_id != tournamentId) continue;
        match->setup->SetTournament(nullptr);
    }
}

// --- Which there are

// Whoever practises may still go back to his last match. One that he comes back to is open no more.
void PlayerOpenMatches::MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) {
    const PlayerActiveMatch& last = Profile().ActiveMatch;
    const bool isPractice = !wayBack && setup.tournament_id.empty();
    if (isPractice || (wayBack && last.IsIn(wayBack->roomId))) return;
    if (last.IsKept()) TakeLastMatch();
    if (!wayBack || !Find(wayBack->roomId)) return;
    std::erase_if(Data().openMatches,
                  [&](const auto& match) { return match && match->roomId == wayBack->roomId; });
}

// Its tournament may have another match from now on. Where it has counted already, it does not do
// so again.
void PlayerOpenMatches::TakeLastMatch() {
    MatchJoinInfoTO match = Profile().ActiveMatch.TakeMatch();
    match.authPayload = std::nullopt;
    if (match.setup && !Profile().Tournaments.ForgetMatch(*match.setup)) {
        match.setup->SetTournament(nullptr);
    }
    Data().openMatches.emplace_back(std::move(match));
}

// --- How they have ended

std::vector<std::string> PlayerOpenMatches::Rooms() const {
    std::vector<std::string> rooms;
    for (const auto& match : Read().openMatches) {
        if (match) rooms.push_back(match->roomId);
    }
    const PlayerActiveMatch& last = Profile().ActiveMatch;
    if (last.IsKept()) rooms.push_back(last.MatchJoinInfo()->roomId);
    return rooms;
}

Routine PlayerOpenMatches::Settle() {
    constexpr double kPause = 60;
    const Weak<PlayerOpenMatches> self(this);
    while (!Rooms().empty()) {
        const std::vector<std::string> rooms = Rooms();
        for (const std::string& room : rooms) {
            const auto answer = std::make_shared<RoomResults::Answer>();
            Routine asking = results_.Ask(room, answer);
            co_await std::move(asking);
            if (!self) co_return;
            if (!answer->isSilent) OnAnswer(room, answer->result);
        }
        co_await RealSeconds{kPause};
        if (!self) co_return;
    }
}

// Without a result the match may go on for as long as one can come back to it. Then it counts as
// lost for its tournament, and an arena's is forgotten.
void PlayerOpenMatches::OnAnswer(const std::string& roomId,
                                 const std::optional<WorldResultTO>& result) {
    PlayerActiveMatch& last = Profile().ActiveMatch;
    const bool isLast = last.IsKept() && last.IsIn(roomId);
    const MatchJoinInfoTO* match = isLast ? last.MatchJoinInfo() : Find(roomId);
    if (!match) return;
    const bool isKnown = result && MissedMatch::FindTeam(Profile(), *match, *result) != 0;
    if (!isKnown && last.MayComeBackSince(match->timeMsecs)) return;
    if (isLast) TakeLastMatch();
    // Whatever fails from here on, it does not count twice.
    const MatchJoinInfoTO ended = *Find(roomId);
    std::erase_if(Data().openMatches,
                  [&](const auto& other) { return !other || other->roomId == roomId; });
    last.SettleRoom(roomId);
    isKnown ? Count(ended, *result) : Forfeit(OrDefault(ended.setup));
    Profile().SaveNow();
}

void PlayerOpenMatches::Count(const MatchJoinInfoTO& match, const WorldResultTO& result) {
    MissedMatch missed(Profile(), match, result);
    const int trophies = missed.RewardTrophies();
    Profile().Tournaments.OpenMatchFinished(missed.Result());
    std::string text = PlayerActiveMatch::HasEnded() + "\n" + missed.Scores();
    if (trophies != 0) {
        const std::string change = (trophies > 0 ? "+" : "") + std::to_string(trophies);
        text += "\n" + QZLang::Tran("match-trophies", {{"change", change}}, "Trophies: [change]");
    }
    Tell(text);
}

void PlayerOpenMatches::Forfeit(const WorldSetupTO& setup) {
    if (!setup.level()) return;  // the game has it no more, which is not his fault
    const TournamentTemplate* tournament = setup.tournament();
    if (!tournament) return;
    Profile().Tournaments.OpenMatchForfeited(setup);
    const std::string& name = tournament->name.empty() ? tournament->id : tournament->name;
    Tell(QZLang::Tran("match-without-result", {{"tournament", name}},
                      "Nobody can say how your match in [tournament] has ended. It counts as "
                      "lost."));
}

void PlayerOpenMatches::Tell(const std::string& text) const {
    ui_->TellInMenu({"", text, QZLang::Tran("button-continue", "Continue")});
}

}  // namespace grindle
