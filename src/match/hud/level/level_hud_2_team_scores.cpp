/*
 * Shows the scores of the user's side and the other side, with bars, a target and a clock.
 * OnLateUpdate watches the world's scores and sets a time in drawAt_. When that time comes, Draw
 * writes the numbers and, where one has changed, sets animateAt, and a later OnLateUpdate plays
 * the animation and the sound. Temporary points come by signal, are held back from the number and
 * lead to a Draw at once. In drawAt_ and animateAt, 0 means that nothing is waiting.
 */
#include "match/hud/level/level_hud_2_team_scores.h"

#include <algorithm>

#include "config/gameplay/level_rules.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "match/hud/level/clock_text.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_signals.h"

namespace grindle {

void LevelHud2TeamScores::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    temporaryScore_ = Connection(scope.Get<TemporaryScoreSignal>(),
                                 Bind<&LevelHud2TeamScores::OnTemporaryScore>(this));
    temporaryScoreReset_ = Connection(scope.Get<TemporaryScoreResetSignal>(),
                                      Bind<&LevelHud2TeamScores::OnTemporaryScoreReset>(this));
}

// Flags give their points back when they go, which may be in the same moment.
void LevelHud2TeamScores::OnDestroy() {
    temporaryScore_.Disconnect();
    temporaryScoreReset_.Disconnect();
}

void LevelHud2TeamScores::OnInjected() {
    // Draw goes through sides_, so they must be filled before it. As shown starts at -1, this
    // first picture sets off no animation.
    sides_ = {Side{team1ScoreTxt, team1Bar, team1ScoreChanged, "3v3-point-gained"},
              Side{team2ScoreTxt, team2Bar, team2ScoreChanged, "3v3-point-spawn"}};
    Draw();
    if (!maxScoreTxt) return;
    const int target = world_->Scores->WinningScore();
    CharArray& text = CharArray::CleanShared();
    if (target > 0) {
        WriteLoc(text, "hud-target", CharReplacer::CleanShared().Bind("score", target));
    }
    maxScoreTxt->SetText(text.View());
}

int LevelHud2TeamScores::TeamOf(size_t side) const {
    const WorldPlayers& players = *world_->Players;
    return side == 0 ? players.UserOrSpectateTeam() : players.InvertedUserOrSpectateTeam();
}

void LevelHud2TeamScores::OnTemporaryScore(Entity& entity, int points) {
    Side& side = sides_[entity.Team() == TeamOf(0) ? 0 : 1];
    side.heldBack += points;
    // An animation that was waiting is dropped, and Draw sets a new one only if the number still
    // changes. With 11 counted, 10 shown and 1 held back, 11 - 1 = 10 and nothing plays; the reset
    // then shows 11 and does set it off.
    side.animateAt = 0;
    Draw();
}

void LevelHud2TeamScores::OnTemporaryScoreReset() {
    for (Side& side : sides_) side.heldBack = 0;
    Draw();
}

void LevelHud2TeamScores::Draw() {
    constexpr double kUntilAnimation = 0.05;
    const int winningScore = world_->Setup.Ruleset.winningScore;
    // Whatever was waiting is drawn with this, also when a signal was the cause.
    drawAt_ = 0;
    for (size_t i = 0; i < sides_.size(); ++i) {
        Side& side = sides_[i];
        const int team = TeamOf(i);
        side.counted = world_->Scores->GetTeamScore(team);
        const int score = std::max(0, side.counted - side.heldBack);
        if (side.shown >= 0 && side.shown != score) {
            side.animateAt = GetEngine().time.game + kUntilAnimation;
        }
        side.shown = score;
        if (side.text) {
            side.text->SetText(CharArray::CleanShared().WriteRaw(score, 2).View());
            if (setTextColours) side.text->SetColour(hooks_->GetTeamColor(team));
        }
        SetActiveIfExists(side.bar, winningScore >= 1);
        // Without a winning score the bar is hidden, and there is nothing to divide by.
        if (!side.bar || winningScore < 1) continue;
        side.bar->SetValue(static_cast<float>(side.counted) / static_cast<float>(winningScore));
    }
}

void LevelHud2TeamScores::OnLateUpdate() {
    constexpr double kUntilShown = 0.5;
    constexpr double kLongest = 1;  // or points that come without a pause would never be shown
    const double now = GetEngine().time.game;
    for (size_t i = 0; i < sides_.size(); ++i) {
        Side& side = sides_[i];
        const int score = world_->Scores->GetTeamScore(TeamOf(i));
        if (std::exchange(side.counted, score) == score) continue;
        if (drawAt_ == 0) changedAt_ = now;
        // Each change puts the picture off by half a second, but no further than one second after
        // the first. Changes at 10.0, 10.3, 10.6 and 10.9 give 10.5, 10.8, 11.0 and 11.0.
        drawAt_ = std::min(now + kUntilShown, changedAt_ + kLongest);
    }
    if (drawAt_ > 0 && now >= drawAt_) Draw();
    for (Side& side : sides_) {
        if (side.animateAt == 0 || now < side.animateAt) continue;
        side.animateAt = 0;
        if (side.changed) side.changed->OnTriggerSequence();
        GetEngine().audio.Post(side.sound);
    }
    if (timeLeftTxt) timeLeftTxt->SetText(ClockText(*world_->Rules));
}

}  // namespace grindle
