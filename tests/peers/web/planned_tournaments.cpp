/*
 * Adds two tournaments to a game database, with times counted from the moment that the caller
 * gives. Their rules and rewards are fixed JSON; only the dates are worked out here, because a
 * client must find one tournament running and the other still ahead.
 */
#include "peers/web/planned_tournaments.h"

#include "config/meta/tournaments.h"
#include "config/root/game_config.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

constexpr int64_t kMinute = 60'000;

// PlanTournaments picks these by index: the first becomes the open one, the second the coming one.
// Swapping them would swap their times.
constexpr const char* kPlans = R"({"tournaments": [
  {"_type": "TrialCardTournamentTemplate", "id": "night-shift", "name": "Night Shift",
   "description": "Five matches. Your points add up.", "uiIcon_id": "icons/star",
   "uiImage_id": "icons/star",
   "levels_id": ["scrapyard", "clockworks"], "numCards": 5, "removeScoresCount": 2,
   "removeScoresCostEscalations": [
     {"currency_id": 2, "amount": 10}, {"currency_id": 2, "amount": 25}],
   "leaderboardRewards": [
     {"minPos": 1, "maxPos": 1, "rewards": {"gachaBoxes_id": ["steel-box"]}},
     {"minPos": 2, "maxPos": 2, "rewards": {"gachaBoxes_id": ["brass-box"]}},
     {"minPos": 3, "maxPos": 3, "rewards": {"monies": [{"currency_id": 2, "amount": 10}]}}]},
  {"_type": "KnockoutTournamentTemplate", "id": "grand-ladder", "name": "The Grand Ladder",
   "description": "One life, ten steps.", "uiIcon_id": "icons/trophy",
   "uiImage_id": "icons/trophy", "levels_id": ["millpond"],
   "enrollCost": {"currency_id": 2, "amount": 20}, "startingLives": 1,
   "newLifeStartsAt": {"currency_id": 2, "amount": 10}, "eachLifeAfterwardsIsMore": 10,
   "sequence": [{"endsAtPosition": 10, "steps": [
     {"position": 5, "rewards": {"gachaBoxes_id": ["brass-box"]}},
     {"position": 10, "rewards": {"gachaBoxes_id": ["steel-box"]}}]}]}]})";

}  // namespace

void PlanTournaments(GameConfig& config, int64_t nowMs, bool endsSoon) {
    auto plans = TesselJson::Deserialize<GameConfig>(kPlans, TesselJson::Unknown::Refuse);
    TournamentTemplate& open = *plans->tournaments[0];
    open.startDateTimeMsecs = nowMs - 10 * kMinute;
    // Counted from the start, which lies 10 minutes back. So 10 minutes and 20,000 ms leave 20
    // seconds from now, and 70 minutes leave an hour.
    open.durationMsecs = endsSoon ? 10 * kMinute + 20'000 : 70 * kMinute;
    TournamentTemplate& next = *plans->tournaments[1];
    next.startDateTimeMsecs = nowMs + 10 * kMinute;
    next.teaserDurationMsecs = 30 * kMinute;
    // Begins in 10 minutes and lasts 60, so it ends 70 minutes from now.
    next.durationMsecs = 60 * kMinute;
    // Comes last, so that config receives the plans with their dates already set.
    for (const auto& plan : plans->tournaments) config.tournaments.push_back(plan);
}

}  // namespace grindle
