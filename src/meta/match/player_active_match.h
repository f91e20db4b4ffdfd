#pragma once

#include <string>

#include "config/transfer/match.h"
#include "foundation/routines/routine.h"
#include "meta/match/room_results.h"
#include "meta/profile/player_component.h"

namespace grindle {

class MetaUi;
class RejoinLevelSignal;

// The match against others that the player is in, so that he finds back into it after a crash. One
// that he cannot go back to is settled: by the result that the room has left, or as a defeat. He
// reads of it when the menu opens. As long as nobody says how it stands, it is kept, until he
// begins another one against others: from then on PlayerOpenMatches looks after it.
class PlayerActiveMatch : public AbstractPlayerTOComponent<&PlayerProfileTO::activeMatch> {
  public:
    // The way back into the player's match; null when he is in none.
    const MatchJoinInfoTO* MatchJoinInfo() const { return Read().matchJoinInfo.Get(); }
    void ForgetMatch();
    // Hands the match over to whoever looks after it now.
    MatchJoinInfoTO TakeMatch();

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
    // Asks for the result of the room where there is no way back, and settles the match. Who waits
    // for it may then open the menu. Without an answer the next login asks again.
    Routine OnRejoinFailedTask();
    void ConsiderLostDueToMatchRejoinFail();
    // Settles the match by its result. Throws if there is none, or he was not in it to the end.
    // Who has seen the match end reads that only its result counts for him.
    void OnRejoinedFinishedMatch(const WorldResultTO& result, bool hasSeenEnd = false);
    // Whether the player has lost or won in that room already. He must not enter it again, or it
    // would count twice, or for nothing.
    bool IsSettled(const std::string& roomId) const;
    void SettleRoom(const std::string& roomId);
    // The same for the match that he has left, once it has counted for a tournament.
    void SettleRoom();
    // Whether the player may still get into a room where something was so at that time.
    bool MayComeBackSince(int64_t timeMsecs) const;

    static std::string HasEnded();  // for the player to read
    void TellWhenMenuOpens(const std::string& text);

    void Inject(Container& scope) override;
    void OnAllComponentsPopulated() override;
    void MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) override;
    void CorrectTimes(const ClockStep& step) override;

  private:
    bool CanRejoinWith(const std::string& data, const std::string& rules) const;
    bool IsOutdated() const;
    void SettleMatch();
    int CostOf(int penalty) const;  // in trophies
    void ShowTrophiesWhenMenuOpens(int trophyChange);

    RoomResults results_;
    RejoinLevelSignal* rejoin_ = nullptr;
    MetaUi* ui_ = nullptr;
    bool isKept_ = false;
};

}  // namespace grindle
