#include "worldview/voices/halfway_calls.h"

#include <algorithm>

#include "config/gameplay/level_rules.h"
#include "engine/container/container.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_signals.h"

namespace grindle {

void HalfwayCalls::Inject(Container& scope) {
    scope.Get(world_, conversation_);
}

HalfwayCalls::Stage HalfwayCalls::StageNow() const {
    const int half = world_->Setup.Ruleset.winningScore / 2;
    const int scores[] = {world_->Scores->GetTeamScore(1), world_->Scores->GetTeamScore(2)};
    if (half < 1 || std::max(scores[0], scores[1]) < half) return Stage::None;
    return std::min(scores[0], scores[1]) > half ? Stage::Both : Stage::First;
}

// The last seconds begin late, by the time before the round: the end is a time of the world, while
// the other clock begins with the round.
bool HalfwayCalls::IsLate() const {
    if (silentInLastSeconds == 0) return false;
    const FixedNumber left = world_->Rules->EndTime() - world_->Rules->TimeSinceStart();
    return left.FloatValue() <= silentInLastSeconds;
}

// Who comes back into a match is told nothing that everybody knows.
void HalfwayCalls::OnUpdate() {
    if (!world_->IO->CaughtUpToLive()) return;
    const Stage now = StageNow();
    if (stage_ == Stage::Unknown) stage_ = now;
    if (now <= stage_) return;
    const WorldPlayers& players = *world_->Players;
    const int ours = world_->Scores->GetTeamScore(players.UserOrSpectateTeam());
    const int theirs = world_->Scores->GetTeamScore(players.InvertedUserOrSpectateTeam());
    if (stage_ == Stage::None) {
        const bool weAreThere = ours >= world_->Setup.Ruleset.winningScore / 2;
        Say(weAreThere ? "medal-team-15points-first" : "medal-enemy-15points-first");
        stage_ = Stage::First;
    }
    if (now != Stage::Both || IsLate()) return;
    Say(ours >= theirs ? "medal-enemy-15points-second" : "medal-team-15points-second");
    stage_ = Stage::Both;
}

void HalfwayCalls::Say(const char* line) const {
    conversation_->Dispatch(line, nullptr, IngameConversationPlayMode::Queue);
}

}  // namespace grindle
