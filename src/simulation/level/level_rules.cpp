#include "simulation/level/level_rules.h"

#include <algorithm>
#include <cstdio>

#include "config/gameplay/levels.h"
#include "foundation/math/fixed_math.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void LevelRules::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    if (Rule().steps.empty()) throw KavoException(WorldErrorCodes::Config, "Empty rule steps.");
    const auto seconds = [](int value) { return FixedNumber::FromInt(std::max(value, 0)); };
    if (!Setup->SetupTO.devSkipStart) startTime_ = seconds(Rule().startTimeSeconds);
    endTimeFromStart_ = seconds(Rule().endTimeSeconds);
    if (endTimeFromStart_ > 0) endTime_ = startTime_ + endTimeFromStart_;
}

const LevelRuleTemplate& LevelRules::Rule() const {
    return Setup->Ruleset;
}

void LevelRules::Tick() {
    const FixedNumber time = FixedMath::Max(FixedNumber::Zero, TimeSinceStart());
    const auto hasBegun = [&](size_t index) {
        return time >= FixedNumber::FromTwoDecimal(Rule().steps[index]->fromSeconds2dp);
    };
    if (!hasBegun(stepIndex_)) {  // scripts may turn the clock back
        Log("Revered back to level rule step 0 ");
        SetStep(0);
    }
    while (stepIndex_ + 1 < Rule().steps.size() && hasBegun(stepIndex_ + 1)) {
        SetStep(stepIndex_ + 1);
        Log("Progressed to level rule step ", stepIndex_);
    }
}

void LevelRules::SetStep(size_t index) {
    stepIndex_ = index;
    NextStep.Dispatch();
}

FixedNumber LevelRules::TimeSinceStart() const {
    return World->Time() - startTime_;
}

bool LevelRules::WithinActiveTime() const {
    return World->Time() >= startTime_ && (World->Time() < endTime_ || endTime_ <= 0);
}

void LevelRules::HoldAt(FixedNumber secondsSinceStart) {
    const FixedNumber passed = TimeSinceStart() - secondsSinceStart;
    if (passed <= 0) return;
    startTime_ += passed;
    if (endTime_ > 0) endTime_ += passed;
}

void LevelRules::AddTime(FixedNumber seconds) {
    if (endTime_ <= 0) return;  // a round without an end does not get one
    endTime_ += seconds;
    endTimeFromStart_ += seconds;
}

void LevelRules::AddOverTime(FixedNumber seconds) {
    AddTime(seconds);
    if (!std::exchange(isInOvertime_, true)) OvertimeEntered.Dispatch();
}

std::string LevelRules::GetTimeForDisplay() const {
    const FixedNumber target = startTime_ >= World->Time() ? startTime_ : endTime_;
    const int left = FixedMath::RoundToInt(target - World->Time());
    if (left < 0) return {};
    char text[24];
    std::snprintf(text, sizeof text, "%02d:%02d", left / 60, left % 60);
    return text;
}

int LevelRules::NumberOfTeams() const {
    return std::max(Rule().numTeams, 1);
}

int LevelRules::MaxNumberOfPlayers() const {
    const int limit = Setup->SetupTO.devMaxPlayers;
    return limit >= 1 ? std::min(Rule().maxPlayers, limit) : Rule().maxPlayers;
}

int LevelRules::PlayersPerTeam() const {
    return std::max(1, MaxNumberOfPlayers() / NumberOfTeams());
}

bool LevelRules::ShouldRefundScoreOnRevive() const {
    return Rule().heroReviving && Rule().heroReviving->refundScoreOnRevive;
}
bool LevelRules::UseInGameAchievements() const {
    const LevelSettingsTemplate* settings = Setup->Level.levelSettings();
    return settings && settings->useInGameAchievements;
}
bool LevelRules::AwardHeroXP() const {
    const LevelSettingsTemplate* settings = Setup->Level.levelSettings();
    return settings && settings->awardHeroXP;
}
bool LevelRules::AwardWeaponXP() const {
    const LevelSettingsTemplate* settings = Setup->Level.levelSettings();
    return settings && settings->awardWeaponXP;
}

std::string LevelRules::GetControlZoneName(size_t index) const {
    const auto* zones = As<LevelRuleControlZone>(&Rule());
    return zones && index < zones->zoneNames.size() ? zones->zoneNames[index] : std::string();
}

bool LevelRules::CanScore(int team, const List<int>& teamScores) const {
    const int cap = Rule().canScoreDifferenceCap;
    if (cap <= 0 || team < 1 || team > static_cast<int>(teamScores.size())) return true;
    // A team's lead is measured against the first other team only.
    const size_t other = team == 1 ? 1 : 0;
    const int others = other < teamScores.size() ? teamScores[other] : 0;
    return teamScores[static_cast<size_t>(team - 1)] - others < cap;
}

}  // namespace grindle
