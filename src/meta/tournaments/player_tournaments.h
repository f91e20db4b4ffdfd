#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "meta/profile/player_component.h"
#include "meta/tournaments/player_tournament.h"

namespace grindle {

// The tournaments that the player can see, or still has something to claim from. Its matches are
// told here, and go to the tournament that they are played for.
class PlayerTournaments : public AbstractPlayerTOComponent<&PlayerProfileTO::tournaments> {
  public:
    static constexpr std::string_view CH = "tournaments";

    using Tournaments = std::vector<std::unique_ptr<IPlayerTournament>>;
    const Tournaments& ActiveTournaments() const { return active_; }
    // The active tournaments, after looking which have come and gone meanwhile.
    const Tournaments& GetVisibleTournaments();
    // The player's side of a tournament; null for none, and for one that does not matter to him.
    IPlayerTournament* FindTournamentHandler(const TournamentTemplate* tournament) const;
    // Drops a tournament with all that is saved of it.
    void RemoveActiveTournament(IPlayerTournament& tournament);

    // Counts a match that the player has left as lost, unless he may still find back into it.
    // Called where he can be in none.
    void ForfeitLeftMatches();
    // Forgets a match that was not worth anything, or of which nobody can say it yet. Returns
    // whether its tournament still waited for it.
    bool ForgetMatch(const WorldSetupTO& setup);
    // How an earlier match has ended, of which nobody could say it before.
    void OpenMatchFinished(const WorldResult& result);
    void OpenMatchForfeited(const WorldSetupTO& setup);

    void Inject(Container& scope) override { scope_ = &scope; }
    void OnAllComponentsPopulated() override;
    void CorrectTimes(const ClockStep& step) override;
    void MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) override;
    void MatchFinished(const MatchReport& match, RewardingGroup& rewards) override;
    void MatchForfeited(const WorldSetupTO& setup) override;

  private:
    bool IsShown(const TournamentTemplate& tournament, const IPlayerTournament* known) const;
    // Adds a tournament with its saved record, if there is one. Null for an unknown kind.
    IPlayerTournament* AddTournamentHandler(const TournamentTemplate& tournament,
                                            PlayerTournamentTO* saved);
    template <class Kind>
    std::unique_ptr<IPlayerTournament> Make(const TournamentTemplate& tournament,
                                            PlayerTournamentTO* saved);
    bool ComesBack(const MatchJoinInfoTO* wayBack) const;
    void ForfeitMatches();

    Container* scope_ = nullptr;
    Tournaments active_;
    std::set<std::string> unknown_;  // kinds that newer data has, and the log knows of
};

}  // namespace grindle
