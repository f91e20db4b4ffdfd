/*
 * Ends the world by time or by score. With no countdown the score signal ends it at once; with
 * one, Tick measures how long the winning score has been held and announces the seconds left.
 */
#include "simulation/level/default_level_round_end_tracker.h"

#include <algorithm>

#include "foundation/math/fixed_math.h"
#include "simulation/core/world.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"

namespace grindle {

void DefaultLevelRoundEndTracker::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    countdown_ = FixedNumber::FromTwoDecimal(world.Rules->Rule().countdownSecsAtWinningScore2dp);
    // With a winning score of zero, a change to a score of 0 would already pass as a win.
    if (world.Scores->WinningScore() > 0) {
        world.Scores->TeamScoreChanged.Add(
            Bind<&DefaultLevelRoundEndTracker::OnTeamScoreChanged>(this));
    }
}

void DefaultLevelRoundEndTracker::OnTeamScoreChanged(int team, int score) {
    if (countdown_ > 0 || score < World->Scores->WinningScore()) return;
    Log("WON ", team);
    World->End();
}

void DefaultLevelRoundEndTracker::Tick() {
    const FixedNumber endTime = World->Rules->EndTime();
    // An end time of zero or less means no limit.
    if (endTime > 0 && World->Time() >= endTime) return World->End();
    const int winningScore = World->Scores->WinningScore();
    if (winningScore < 1 || countdown_ <= 0) return;
    // The score can fall again, and then the countdown starts over from its full length.
    if (World->Scores->GetHighestScore() < winningScore) {
        timeSinceWinningScore_ = FixedNumber::Zero;
        return;
    }
    const FixedNumber before = timeSinceWinningScore_;
    timeSinceWinningScore_ += World->TickDeltaTime();
    // Announces when the rounded second changes. With a countdown of 5, going from 1.45 to 1.55
    // turns 1 into 2, and the 3.45 seconds left are shown as 3.
    if (FixedMath::RoundToInt(before) != FixedMath::RoundToInt(timeSinceWinningScore_)) {
        AnnounceSecondsLeft();
    }
    if (timeSinceWinningScore_ >= countdown_) World->End();
}

void DefaultLevelRoundEndTracker::AnnounceSecondsLeft() const {
    const int left = FixedMath::RoundToInt(countdown_ - timeSinceWinningScore_);
    LevelRuleMessage message;
    message.text = std::to_string(std::max(0, left));
    message.textShowSeconds2dp = 800;
    if (auto* messaging = World->FindComponent<LevelRuleMessaging>()) {
        messaging->MessageTriggered.Dispatch(message);
    }
}

}  // namespace grindle
