/*
 * Moves a cart along the layout's path according to who holds its control zone, and turns that
 * movement into score. Each tick handles the clock first, then moves the progress kept in line_,
 * sends the cart there, and finally scores by checkpoint or by distance unless a reset is pending.
 * Overtime narrows the limits in line_, and reaching them ends the match. SetParent has to run
 * before anything else, as it sets up rules_, line_, kart_ and zone_.
 */
#include "simulation/level/level_payload_manager.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/core/world_teams.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/pathfinding/entity_path_obstacle.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

constexpr FixedNumber kZero = FixedNumber::Zero;
constexpr int MoveSpeedDivide = 120;  // speed 1 takes two minutes for the whole path
constexpr int kAttack = 1;
constexpr int kDefence = 2;

}  // namespace

void LevelPayloadManager::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    rules_ = As<LevelRulePayload>(&world.Rules->Rule());
    if (world.Rules->NumberOfTeams() != 2) {
        throw KavoException(WorldErrorCodes::Config,
                            "NumberOfTeams must be 2 to use KavoEngine.LevelPayloadManager");
    }
    if (!world.Layout->TugOfWarPath) {
        throw KavoException(WorldErrorCodes::Config, "Tug of war path not found in layout.");
    }
    line_ = std::make_unique<LineProgress>(*world.Layout->TugOfWarPath, rules_->checkpointed);
    SpawnKart();
    if (IsSingleDirection()) {
        // The mask has one bit per team number, so 1 << 1 lets team 1 alone capture the zone.
        zone_->CapturableTeamsMask = 1 << kAttack;
        world.Layout->GetTeamSpawnPointOverrideHandle = [this](int team) {
            return GetTeamSpawnPoint(team);
        };
        world.Teams->SetName(kAttack, "Attack");
        world.Teams->SetName(kDefence, "Defence");
        // The defenders start one point ahead, so attackers who have scored nothing are behind
        // from the start.
        world.Scores->AddTeamScore(kDefence, 1);
        Scored();
    } else {
        SetProgress(FixedNumber::Half);
    }
    // Comes last because it needs the line, the cart and the starting progress. It jumps, as there
    // is no earlier place to move from.
    PlaceKart(kZero, true);
}

void LevelPayloadManager::SpawnKart() {
    kart_ = World->entityFactory->Create(rules_->kart(), World->Players->Neutral());
    kart_->AddComponent(std::make_unique<EntityPathObstacle>());
    World->Entities->Add(*kart_);
    zone_ = kart_->ControlZone;
    if (!zone_) {
        throw KavoException(WorldErrorCodes::Config,
                            "Kart entity does not have EntityControlZone.");
    }
    zone_->PauseWhileContested = rules_->stopWhileContested;
    kart_->Positioning->SetWalkCollisionMask(0);
    World->EntitiesToPreload.push_back(rules_->kart());
    World->Layout->ObjectiveInterests.push_back(zone_);
}

bool LevelPayloadManager::IsSingleDirection() const {
    return rules_->singleDirection;
}

FixedNumber LevelPayloadManager::ResetDelay() const {
    // The setting is in hundredths: 250 means 2.5 seconds. A result of 0 or less turns resets off.
    return FixedNumber::FromTwoDecimal(rules_->resetCountdownSecsAtEachScore2dp);
}

void LevelPayloadManager::Tick() {
    ProcessGameTime();
    // ProcessGameTime may just have ended the match, after which nothing may move or score.
    if (World->HasEnded()) return;
    SetProgress(Progress());  // what the closing path moves is nobody's merit
    // Read after the limits were applied again, so that ScoreDistance counts what the teams pushed
    // and not what the closing ends did.
    const FixedNumber before = Progress();
    progressDelta_ = NextDelta();
    SetProgress(before + progressDelta_);
    PlaceKart(progressDelta_, false);
    // The cart can still be pushed while a reset is due, but that scores nothing.
    if (IsWaitingForReset()) {
        if (World->Time() > resetTime_) ResetKart();
    } else if (progressDelta_ != 0 || World->Rules->IsInOvertime()) {
        if (rules_->checkpointed) {
            ScoreCheckpoints();
        } else {
            ScoreDistance(Progress() - before);
        }
    }
}

// --- The cart

FixedNumber LevelPayloadManager::NextDelta() const {
    const LevelRuleStepTemplate& step = World->Rules->CurrentStep();
    const FixedNumber deltaTime = World->TickDeltaTime();
    // Speed is a share of the whole path per second: a setting of 100 with a multiplier of 1 gives
    // 1/120.
    const FixedNumber speed = FixedNumber::FromTwoDecimal(step.kartMoveSpeed2dp) / MoveSpeedDivide *
                              SpeedMultiplier.Value();
    // The cart is fast enough to keep up with the point it is sent to.
    kart_->Positioning->SpeedModifiers.SetBaseValue(speed * line_->TotalLength() * 2);
    FixedNumber delta = deltaTime * speed;
    // This is -1 when nobody holds the zone, hence the check for more than 0 below.
    const int extra = zone_->WinningEntitiesCount() - 1;
    if (extra > 0 && step.kartMoveMultiPerExtraPlayer2dp > 0) {
        // The bonus is a share of the basic step: with a setting of 50 and three pushing, the step
        // grows by 0.5 * 2 and so doubles.
        delta += FixedNumber::FromTwoDecimal(step.kartMoveMultiPerExtraPlayer2dp) * delta * extra;
    }
    const bool stopped = rules_->stopWhileContested && zone_->Contested();
    const int pushing = stopped ? 0 : zone_->OwningTeam();
    if (pushing == 1) return delta;
    // Whenever team 1 isn't pushing, a stop through contest included, a one-way cart rolls back.
    // Neither SpeedMultiplier nor extra players change that speed.
    if (IsSingleDirection()) {
        return -deltaTime *
               (FixedNumber::FromTwoDecimal(rules_->kartRollbackSpeed2dp) / MoveSpeedDivide);
    }
    return pushing == 2 ? -delta : kZero;
}

void LevelPayloadManager::PlaceKart(FixedNumber delta, bool jump) {
    constexpr FixedNumber kAhead = FixedNumber::FromTwoDecimal(2);
    // The cart is put midway between two points 0.02 to either side, 0.48 and 0.52 for a progress
    // of 0.5, which rounds off corners and also yields a direction while it rests.
    const FVector behind = line_->GetPosition(Progress() - kAhead);
    const FVector ahead = line_->GetPosition(Progress() + kAhead);
    const FVector position = FVector::Lerp(behind, ahead, FixedNumber::Half);
    if (jump) {
        kart_->SetPosition(position);
    } else {
        kart_->SetTargetPosition(position);
    }
    const FVector direction = (ahead - behind).Normalized();
    // A one-way cart looks ahead even when it rolls back. In the two-way mode it looks where it
    // moves, and stands across the path at rest.
    kart_->SetFacing(IsSingleDirection() || delta > 0 ? direction
                     : delta < 0                      ? -direction
                                                      : direction.GetCross());
}

void LevelPayloadManager::ResetKart() {
    // Both flags are cleared, so all checkpoints can score again; the scores themselves stay.
    for (auto& checkpoint : line_->Checkpoints) checkpoint.reached = checkpoint.removed = false;
    SetProgress(FixedNumber::Half);
    PlaceKart(kZero, true);
    resetTime_ = FixedNumber::NegativeOne;
    // Dispatched last, so that listeners find the cart in the middle and no reset pending.
    Reset.Dispatch();
}

// --- Scoring

int LevelPayloadManager::GetTeamForCheckPointIndex(int index) const {
    // With six checkpoints in the two-way mode, 0 to 2 lie on the side of team 1 and 3 to 5 on
    // that of team 2. In the one-way mode all count as the defenders' side.
    return IsSingleDirection() || index >= HalfOfCheckpoints() ? 2 : 1;
}

void LevelPayloadManager::ScoreCheckpoints() {
    // Reconstructs the stretch covered in this tick. Both ends belong to it, so a cart that stops
    // exactly on a checkpoint reaches it.
    const FixedNumber before = Progress() - progressDelta_;
    const FixedNumber low = FixedMath::Min(Progress(), before);
    const FixedNumber high = FixedMath::Max(Progress(), before);
    for (size_t i = 0; i < line_->Checkpoints.size(); ++i) {
        const LineProgress::Checkpoint& checkpoint = line_->Checkpoints[i];
        // In overtime the closing ends of the path bring the outer checkpoints to the cart.
        const FixedNumber at = line_->GetClampedProgress(checkpoint.progress);
        if (at < low || at > high) continue;
        if (!checkpoint.reached && !checkpoint.removed) {
            ReachCheckpoint(static_cast<int>(i));
        } else if (IsSingleDirection() && Progress() < checkpoint.progress) {
            SetProgress(checkpoint.progress);  // no way back behind it
        }
    }
    // With resets on, the end of the path doesn't end the match outside overtime; the winning
    // score in ReachCheckpoint does.
    if (ResetDelay() <= 0 || World->Rules->IsInOvertime()) EndIfAtEnd();
}

void LevelPayloadManager::ReachCheckpoint(int index) {
    line_->Checkpoints[static_cast<size_t>(index)].reached = true;
    // The point goes to the opponents of the side the checkpoint lies on.
    const int team = WorldPlayers::GetInvertedTeam(GetTeamForCheckPointIndex(index));
    LevelScores& scores = *World->Scores;
    const bool resets = ResetDelay() > 0;
    if (!World->Rules->IsInOvertime() || IsSingleDirection() || resets) {
        scores.AddTeamScore(team, 1);
        World->Rules->AddTime(FixedNumber::FromTwoDecimal(rules_->addSecondsPerCheckpoint2dp));
        if (resets) {
            resetTime_ = World->Time() + ResetDelay();
            const int winner = scores.GetWinningTeam();
            // A winning score of 0 means there is no limit, and the match goes on after the reset.
            if (winner > 0 && scores.WinningScore() > 0 &&
                scores.GetTeamScore(winner) >= scores.WinningScore()) {
                World->End();
            }
        }
    } else {
        // In two-way overtime without resets the first checkpoint decides: with six checkpoints
        // the team's score is set to 3, whatever it was.
        scores.SetTeamScore(team, HalfOfCheckpoints());
    }
    Scored();
}

void LevelPayloadManager::ScoreDistance(FixedNumber moved) {
    if (moved == 0) return EndIfAtEnd();  // a cart that rests at its end earns nothing
    const int most = std::max(10, rules_->winningScore);
    const int team = moved > 0 ? 1 : 2;
    FixedNumber& pushed = teamProgress_[team - 1];
    // Each team's pushing adds up and is never taken back, so ground that is lost and won again
    // counts twice.
    pushed += FixedMath::Abs(moved);
    // With a winning score of 20, half the path pushed gives 0.5 * 20 / 2 = 5 points.
    World->Scores->SetTeamScore(team, (pushed * most / 2).IntValue());
    Scored();
    EndIfAtEnd();
}

void LevelPayloadManager::Scored() {
    if (const EffectTemplate* effect = rules_->scoreEffectOnEntity()) {
        kart_->Effects->Add(*effect, kart_, kart_->Modifiers, nullptr);
    }
}

void LevelPayloadManager::EndIfAtEnd() {
    if (Progress() >= line_->MaxProgress ||
        (!IsSingleDirection() && Progress() <= line_->MinProgress)) {
        World->End();
    }
}

// --- Time and overtime

bool LevelPayloadManager::IsKartInContestedState() const {
    if (!rules_->stopWhileContested) return false;
    const int winning = zone_->CurrentlyWinningTeam();
    // Also true without a contest, when the team ahead in the zone isn't the one that leads the
    // score.
    return zone_->Contested() || (winning > 0 && winning != World->Scores->GetWinningTeam());
}

void LevelPayloadManager::ProcessGameTime() {
    const LevelRules& rules = *World->Rules;
    if (rules.EndTime() <= 0) return;
    // Has to come before the check of the end time, because overtime decides for itself when the
    // match is over.
    if (rules.IsInOvertime()) return TickOvertime();
    if (World->Time() < rules.EndTime()) return;
    const bool someoneLeads = World->Scores->GetWinningTeam() > 0;
    const bool foughtFor = rules_->goOvertimeIfContested && IsKartInContestedState();
    // A tie goes to overtime, and so does a lead while the cart is fought for, if the rules allow
    // it. Any other lead ends the match, as does an overtime of less than a second.
    if (rules_->overtimeSeconds < 1 || (someoneLeads && !foughtFor)) return World->End();
    isInContestedOvertime_ = someoneLeads;
    ChangeToOvertime();
}

void LevelPayloadManager::ChangeToOvertime() {
    auto& checkpoints = line_->Checkpoints;
    size_t low = 0;
    size_t high = checkpoints.size() - 1;
    if (rules_->overtimeCheckpointType == OvertimeCheckpointType::Nearest) {
        const auto half = static_cast<size_t>(HalfOfCheckpoints());
        // Searches from the middle outwards for a checkpoint not yet reached. Stepping down from
        // index 0 wraps to a huge value, which ends the loop just as the upper bound does.
        const auto nearest = [&](size_t from, int step, size_t none) {
            for (size_t i = from; i < checkpoints.size(); i += static_cast<size_t>(step)) {
                if (!checkpoints[i].reached) return i;
            }
            return none;
        };
        // With six checkpoints of which 2 and 3 are reached, low becomes 1 and high 4, so 0 and 5
        // are removed. A side that is fully reached falls back to its outermost one.
        low = nearest(half - 1, -1, 0);
        high = nearest(half, 1, high);
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            if ((i < low || i > high) && !checkpoints[i].reached) checkpoints[i].removed = true;
        }
    } else {
        // The outermost two remain as the ends; what lies between can no longer score.
        for (size_t i = low + 1; i < high; ++i) checkpoints[i].removed = true;
    }
    line_->MinProgress = checkpoints[low].progress;
    line_->MaxProgress = checkpoints[high].progress;
    // The ends of the path take the same time to the middle, however far away each is.
    minClosing_ = (FixedNumber::Half - line_->MinProgress) / rules_->overtimeSeconds;
    // With ends at 0.2 and 0.8 and 30 seconds of overtime, both come in by 0.01 a second.
    maxClosing_ = (line_->MaxProgress - FixedNumber::Half) / rules_->overtimeSeconds;
    const int uncontested2dp = rules_->overtimeUncontestEndSecs2dp;
    // With an uncontested limit the clock gets just that short span, which TickOvertime keeps
    // refilling.
    World->Rules->AddOverTime(uncontested2dp < 1 ? FixedNumber::FromInt(rules_->overtimeSeconds)
                                                 : FixedNumber::FromTwoDecimal(uncontested2dp));
}

void LevelPayloadManager::TickOvertime() {
    line_->MinProgress += minClosing_ * World->TickDeltaTime();
    line_->MaxProgress -= maxClosing_ * World->TickDeltaTime();
    // The path has closed completely, which ends the match whatever the clock says.
    if (line_->MinProgress >= line_->MaxProgress) return World->End();
    const int uncontested2dp = rules_->overtimeUncontestEndSecs2dp;
    if (uncontested2dp < 1) return;
    const FixedNumber left = World->Rules->EndTime() - World->Time();
    if (World->Scores->GetWinningTeam() == 0 || IsKartInContestedState()) {
        // Fills the clock up to the full span again: with 5 seconds allowed and 3 left, it adds 2.
        // It runs down only while a team leads and the cart isn't fought for.
        World->Rules->AddOverTime(FixedNumber::FromTwoDecimal(uncontested2dp) - left);
    } else if (left <= 0) {
        World->End();
    }
}

// The teams' spawn points move up as the cart does: they lie in pairs along the path.
CircleShape* LevelPayloadManager::GetTeamSpawnPoint(int team) const {
    const auto& points = World->Layout->TeamSpawnPoints().Shared();
    if (points.size() < 3) return nullptr;
    int reached = 0;
    for (const auto& checkpoint : line_->Checkpoints) reached += checkpoint.reached;
    // The first checkpoint reached doesn't move the spawn yet. With six points, 0 or 1 reached
    // gives stage 0, 2 gives stage 1, and 3 or more gives stage 2, the last pair.
    const int stage = std::min(static_cast<int>(points.size()) / 2 - 1, std::max(0, reached - 1));
    // Stage 1 for team 2 is index 1 * 2 + 2 - 1 = 3.
    return points[static_cast<size_t>(stage * 2 + std::clamp(team, 1, 2) - 1)];
}

}  // namespace grindle
