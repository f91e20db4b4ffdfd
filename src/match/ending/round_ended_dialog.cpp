#include "match/ending/round_ended_dialog.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_players.h"

namespace grindle {

void RoundEndedDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(world_);
}

void RoundEndedDialog::OnInjected() {
    const WorldPlayers& players = *world_->Players;
    const LevelScores& scores = *world_->Scores;
    const int winner = scores.GetWinningTeam();
    // Who only watched sees it as team 1.
    const int mine = players.UserOrSpectateTeam();
    const int theirs = players.InvertedUserOrSpectateTeam();
    SetAllActive(false, std::vector{YouWon, YouLost, YouDraw});
    SetActiveIfExists(winner == 0 ? YouDraw : winner == mine ? YouWon : YouLost, true);
    if (ScoreText) {
        ScoreText->SetText(std::to_string(scores.GetTeamScore(mine)) + "-" +
                           std::to_string(scores.GetTeamScore(theirs)));
    }
    const std::string result = winner == 0 ? "draw" : winner == mine ? "won" : "lost";
    Audio& audio = GetEngine().audio;
    audio.Post("round-" + result);
    audio.PostSwitch("vo-announcer", "match-" + result);
}

}  // namespace grindle
