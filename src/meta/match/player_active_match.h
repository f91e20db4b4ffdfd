#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/transfer/match.h"
#include "foundation/routines/routine.h"
#include "meta/profile/player_component.h"

namespace grindle {

class GameWebService;
class ITaskletRunner;
class MetaUi;
class RejoinLevelSignal;
class Tasklet;
struct AppConfig;

// The match against others that the player is in, so that he finds back into it after a crash. One
// that he cannot go back to is settled: by the result that the room has left, or as a defeat. He
// reads of it when the menu opens. As long as nobody says how it stands, it is kept. Whoever plays
// against others meanwhile has several open matches, and each counts once its result is known.
class PlayerActiveMatch : public AbstractPlayerTOComponent<&PlayerProfileTO::activeMatch> {
  public:
    // The way back into the player's match; null when he is in none.
    const MatchJoinInfoTO* MatchJoinInfo() const { return Read().matchJoinInfo.Get(); }
    void ForgetMatch();
    // Forgets the open ones, too.
    void ForgetAllMatches();

    // What it costs at most to leave the match and not to come back. 0 in no such match.
    int MostTrophiesForLeaving() const;

    bool ShouldTryRejoin() const;
    // Leads back into the match at the login; returns whether the player is on his way.
    bool TryRejoin();

    // Keeps the match when nobody answers on the way back: it may go on. The player reads the
    // reason in the menu, if there is one.
    void KeepMatch(const std::string& reason);
    bool IsIn(const std::string& roomId) const;
    // The team for which the player has played in the match; 0 when its result does not know him.
    int TeamIn(const WorldResultTO& result) const;
    // Whether the match was kept, and no other one against others has begun since.
    bool IsKept() const { return isKept_ && MatchJoinInfo(); }
    // Whether a match for the tournament is open beside the one that he is in.
    bool IsOpenFor(const std::string& tournamentId) const;
    // Asks for the result of the room where there is no way back, and settles the match. Who waits
    // for it may then open the menu. Without an answer the next login asks again.
    Routine OnRejoinFailedTask();
    // Goes on asking how the open matches have ended, until all are settled.
    void AskForOpenMatches();
    void ConsiderLostDueToMatchRejoinFail();
    // Settles the match by its result. Throws if there is none, or he was not in it to the end.
    // Who has seen the match end reads that only its result counts for him.
    void OnRejoinedFinishedMatch(const WorldResultTO& result, bool hasSeenEnd = false);
    // Whether the player has lost or won in that room already. He must not enter it again, or it
    // would count twice, or for nothing.
    bool IsSettled(const std::string& roomId) const;
    // Settles the room of a match that he has left, once it has counted for a tournament.
    void SettleRoom();

    void TellWhenMenuOpens(const std::string& text);

    void Inject(Container& scope) override;
    void MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) override;
    void CorrectTimes(const ClockStep& step) override;

  private:
    bool CanRejoinWith(const std::string& data, const std::string& rules) const;
    bool IsOutdated() const;
    void SettleMatch(const MatchJoinInfoTO& match);
    void SettleRoom(const MatchJoinInfoTO& match);
    bool MayComeBackSince(int64_t timeMsecs) const;
    int TeamIn(const WorldResultTO& result, const MatchJoinInfoTO& match) const;
    struct Settled {
        std::string scores;
        int trophies = 0;  // what it has brought or cost
    };
    Settled Count(const MatchJoinInfoTO& match, const WorldResultTO& result);
    std::vector<std::string> OpenRooms() const;
    Routine SettleOpenMatches();
    void SettleOpenMatch(const std::string& roomId, const std::optional<WorldResultTO>& result);
    int CostOf(int penalty) const;  // in trophies
    void TellInMenu(const std::string& text);
    void ShowTrophiesWhenMenuOpens(int trophyChange);

    GameWebService* web_ = nullptr;
    const AppConfig* deployment_ = nullptr;
    RejoinLevelSignal* rejoin_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;
    std::shared_ptr<Tasklet> asking_;
    MetaUi* ui_ = nullptr;
    bool isKept_ = false;
};

}  // namespace grindle
