#pragma once

#include <optional>
#include <string>
#include <vector>

#include "config/transfer/match.h"
#include "foundation/routines/routine.h"
#include "meta/match/room_results.h"
#include "meta/profile/player_component.h"

namespace grindle {

class MetaUi;

// The matches against others whose end nobody could say yet when the player began another one. Each
// counts once its result is known. The last match, to which he may still go back, is the business
// of PlayerActiveMatch.
class PlayerOpenMatches : public AbstractPlayerTOComponent<&PlayerProfileTO::activeMatch> {
  public:
    // Goes on asking how they have ended, and the last match if that was kept, until all are
    // settled. For the menu: no match is under way there that this could meet.
    Routine Settle();

    // Whether one of them counts for the tournament.
    bool IsAnyOf(const std::string& tournamentId) const;
    // None of them counts for the tournament any more, where the player begins anew.
    void LeaveTournament(const std::string& tournamentId);
    // None of them counts for anything any more, nor does the last match.
    void Forget();

    void Inject(Container& scope) override;
    void MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) override;
    void CorrectTimes(const ClockStep& step) override;

  private:
    std::vector<std::string> Rooms() const;
    const MatchJoinInfoTO* Find(const std::string& roomId) const;
    void OnAnswer(const std::string& roomId, const std::optional<WorldResultTO>& result);
    void TakeLastMatch();
    void Count(const MatchJoinInfoTO& match, const WorldResultTO& result);
    void Forfeit(const WorldSetupTO& setup);
    void Tell(const std::string& text) const;

    RoomResults results_;
    MetaUi* ui_ = nullptr;
};

}  // namespace grindle
