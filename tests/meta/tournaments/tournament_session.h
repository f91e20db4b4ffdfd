#pragma once

#include "config/meta/tournaments.h"
#include "meta/economy/rewarding_group.h"
#include "meta/match/match_report.h"
#include "meta/support/test_session.h"
#include "meta/tournaments/player_tournaments.h"

namespace grindle {

// A session with tournaments, and the means to play them.
struct TournamentSession : TestSession {
    static constexpr int64_t kHour = 3'600'000;

    // Adds a tournament that opens in an hour, and for an hour.
    template <class Kind>
    Kind& Add(const std::string& id) {
        auto tournament = std::make_unique<Kind>();
        Kind& added = *tournament;
        added.id = id;
        added.startDateTimeMsecs = 1'700'000'000'000 + kHour;
        added.teaserDurationMsecs = added.durationMsecs = kHour;
        content.tournaments.push_back(Box<TournamentTemplate>(AnyBox(tournament.release())));
        return added;
    }
    PlayerTournaments& Tournaments() { return Profile().Tournaments; }
    // The player's side of a tournament; null when it does not matter to him.
    template <class Kind>
    Kind* Find(const std::string& id) {
        Tournaments().GetVisibleTournaments();
        const auto* tournament = Profile().Config().GetTournamentById(id);
        return dynamic_cast<Kind*>(Tournaments().FindTournamentHandler(tournament));
    }

    MatchReport Begin(const std::string& id, const MatchJoinInfoTO* wayBack = nullptr) {
        MatchReport report;
        report.Setup.tournament_id = id;
        Profile().TellMatchStarted(report.Setup, wayBack);
        return report;
    }
    void End(MatchReport report, int own, int other) {
        auto& team = report.Result.teams.emplace_back().Make();
        team.team = report.Team = 1;
        team.players.emplace_back().Make().varnel = Profile().Varnel();
        report.Result.scoresByTeam = {own, other};
        RewardingGroup rewards(Profile());
        Tournaments().MatchFinished(report, rewards);
    }
    void Play(const std::string& id, int own, int other) { End(Begin(id), own, other); }

    void RunFor(double seconds) {
        for (double until = time + seconds; time < until;) {
            time += 0.5;
            clock.passed += std::chrono::milliseconds(500);
            tasklets.BeginFrame(time, time);
            tasklets.Step();
        }
    }
    double time = 0;
};

}  // namespace grindle
