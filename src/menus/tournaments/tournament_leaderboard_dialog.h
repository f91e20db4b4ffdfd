#pragma once

#include "gameui/dialogs/base_dialog.h"
#include "menus/leaderboards/leaderboard_list.h"

namespace grindle {

class PlayerTrialCardTournament;

// All places of a tournament, each with what it will pay.
class TournamentLeaderboardDialog : public BaseDialog {
  public:
    LeaderboardList* list = nullptr;
    MainLeaderboardItem* rowPrototype = nullptr;

    void Populate(const PlayerTrialCardTournament& tournament) const;

    void OnCreate() override;

    static constexpr auto Fields() {
        using T = TournamentLeaderboardDialog;
        return FieldsOf<&T::list, &T::rowPrototype>(BaseDialog::Fields());
    }
};

}  // namespace grindle
