#pragma once

#include <string>

#include "config/transfer/match.h"
#include "foundation/routines/routine.h"
#include "meta/profile/player_component.h"

namespace grindle {

class GameWebService;
class MetaUi;
class RejoinLevelSignal;
struct AppConfig;

// The match against others that the player is in, so that he finds back into it after a crash. One
// that he cannot go back to is settled: by the result that the room has left, or as a defeat. He
// reads of it when the menu opens. As long as nobody says how it stands, it is kept.
class PlayerActiveMatch : public AbstractPlayerTOComponent<&PlayerProfileTO::activeMatch> {
  public:
    // Null when he is in none.
    const MatchJoinInfoTO* MatchJoinInfo() const { return Read().matchJoinInfo.Get(); }
    void ForgetMatch();

    // When he leaves it, and does not come back. 0 in no such match.
    int MostTrophiesForLeaving() const;

    bool ShouldTryRejoin() const;
    // At the login. Whether he is on his way back.
    bool TryRejoin();

    // When nobody answers on the way back: the match may go on, so it stays as it is. He reads the
    // reason in the menu, if there is one.
    void KeepMatch(const std::string& reason);
    bool IsIn(const std::string& roomId) const;
    // For which team he has played in it. 0: its result does not know him.
    int TeamIn(const WorldResultTO& result) const;
    // Since then no other one has begun.
    bool IsKept() const { return isKept_ && MatchJoinInfo(); }
    // Where there is no way back: asks for the result of the room, and settles the match. Who waits
    // for it may then open the menu. Without an answer the next login asks again.
    Routine OnRejoinFailedTask();
    void ConsiderLostDueToMatchRejoinFail();
    // Throws when there is no match, or the user was not in it to the end.
    void OnRejoinedFinishedMatch(const WorldResultTO& result);
    // Whether he has lost or won there already. He must not enter such a room again, or it would
    // count twice, or for nothing.
    bool IsSettled(const std::string& roomId) const;
    // The match that he has left has counted for a tournament.
    void SettleRoom();

    void Inject(Container& scope) override;
    void MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) override;
    void CorrectTimes(const ClockStep& step) override;

  private:
    bool CanRejoinWith(const std::string& data, const std::string& rules) const;
    bool IsOutdated() const;
    void SettleMatch();
    bool MayComeBackTo(const SettledRoomTO& room) const;
    int CostOf(int penalty) const;  // in trophies
    void TellWhenMenuOpens(const std::string& text);
    void ShowTrophiesWhenMenuOpens(int trophyChange);

    GameWebService* web_ = nullptr;
    const AppConfig* deployment_ = nullptr;
    RejoinLevelSignal* rejoin_ = nullptr;
    MetaUi* ui_ = nullptr;
    bool isKept_ = false;
};

}  // namespace grindle
