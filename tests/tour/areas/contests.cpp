/*
 * Shows tournaments, the buttons that lead to them, and leaderboards. Most scenes do not wait for
 * a configured tournament to be in the right state: PlanLadder and PlanCards fill in a plan and a
 * progress of their own, and Contest::Begin sets the times around the profile's present and builds
 * the handler. The stage holds such a contest, so the dialogs can refer to it after the scene's
 * function has returned. The later ladders are different, as they play the profile's own
 * tournaments through purchases and debug matches.
 */
#include "config/meta/arenas.h"
#include "config/meta/requirements.h"
#include "config/meta/tournaments.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/ui/layout/layout_group.h"
#include "menus/leaderboards/screen_leaderboards.h"
#include "menus/menu_loader.h"
#include "menus/tournaments/knock_out_tournament_dialog.h"
#include "menus/tournaments/tournament_button.h"
#include "menus/tournaments/tournament_leaderboard_dialog.h"
#include "menus/tournaments/trial_card_tournament_dialog.h"
#include "meta/economy/player_monies.h"
#include "meta/tournaments/player_tournaments.h"
#include "protostore/json/tessel_json.h"
#include "tour/tour.h"

namespace grindle {
namespace {

using enum TournamentTimeState;

// A tournament of its own, which the configuration does not know.
template <class Handler>
struct Contest {
    // Whoever prepares a contest fills in the plan and the progress before Begin, which builds the
    // handler from both.
    typename Handler::TemplateOf plan;
    typename Handler::DataOf progress;
    // Declared last, so it is destroyed before the plan and the progress that it was built from.
    std::unique_ptr<Handler> handler;

    // Overwrites the id, texts, icons, times and levels of the plan, even those copied from a
    // known tournament. Other fields stay as the caller has set them.
    Handler& Begin(TourStage& stage, TournamentTimeState state, bool isLarge) {
        constexpr int64_t kHour = 3'600'000;
        PlayerProfile& profile = stage.Session().Get<UserProfile>().Profile;
        // How long ago the start was, in milliseconds; negative means that it is still to come. A
        // teased one starts in two hours, within its teaser of four. An active one began an hour
        // ago and has three left. An ended one began five hours ago and was over after four.
        const int64_t before = state == TEASE ? -2 * kHour : state == ACTIVE ? kHour : 5 * kHour;
        plan.id = "tour";
        plan.name = isLarge ? "The Grand Tournament of All Seven Yards" : "Night Shift";
        plan.description = isLarge ? "Whoever climbs up to its end will be remembered in all "
                                     "workshops of this town."
                                   : "Only for tonight.";
        plan.uiIcon_id = plan.uiImage_id = "icons/star";
        // Changing this moves the states: the teaser must stay longer than two hours, and the
        // duration between one hour and five.
        plan.teaserDurationMsecs = plan.durationMsecs = 4 * kHour;
        plan.startDateTimeMsecs = profile.NowMs() - before;
        plan.levels_id = {"scrapyard"};
        handler = std::make_unique<Handler>(profile.Tournaments, plan, progress);
        handler->Inject(stage.Session());
        return *handler;
    }
};
// The reference stays good for as long as the stage keeps what it holds, so callers need not own
// the contest.
template <class Handler>
Contest<Handler>& Hold(TourStage& stage) {
    const auto contest = std::make_shared<Contest<Handler>>();
    stage.held.push_back(contest);
    return *contest;
}

// A reward of a single sum. PlanCards also takes that sum out again to use it as a price.
RewardTemplate Pays(uint32_t currency, int amount) {
    RewardTemplate reward;
    Money& money = reward.monies.emplace_back().Make();
    money.currency_id = currency;
    money.amount = amount;
    return reward;
}

const UIMainMenuTournaments& Assets(TourStage& stage) {
    return *stage.program.config.Game.Data().uiFrontEnd->tournaments;
}

// --- The ladder

PlayerKnockOutTournament& PlanLadder(TourStage& stage, TournamentTimeState state, int at, int lives,
                                     bool isLarge, const Box<RequirementTemplate>& asks = {}) {
    auto& contest = Hold<PlayerKnockOutTournament>(stage);
    const auto& known = *stage.program.config.Game.Data().GetTournamentById("iron-ladder");
    // Starts from a copy of a real ladder, because its sequence and costs are needed and Begin
    // does not supply them. The cast demands that this id belongs to a knockout tournament.
    contest.plan = static_cast<const KnockoutTournamentTemplate&>(known);
    if (isLarge) {
        // Long ladders and numbers of four digits, to see whether they fit. The first ladder must
        // have at least one step.
        for (auto& ladder : contest.plan.sequence) ladder->endsAtPosition = 20;
        contest.plan.enrollCost->amount = contest.plan.newLifeStartsAt->amount = 9'999;
        contest.plan.sequence[0]->steps[0]->rewards = Pays(1, 9'999);
    }
    contest.plan.requirement = asks;
    // A negative position means that the player has not enrolled: -1 gives position 0 without
    // enrollment, while 0 gives the same position with it.
    contest.progress.enrolled = at >= 0;
    contest.progress.atPosition = std::max(0, at);
    contest.progress.numberOfLives = std::max(0, lives);
    return contest.Begin(stage, state, isLarge);
}

void ShowLadder(TourStage& stage, PlayerKnockOutTournament& tournament) {
    stage.Ui()
        .AddDialogPrototypeFromAsset<KnockOutTournamentDialog>(Assets(stage).knockoutDialog())
        ->Populate(tournament);
}

// Without data the player has yet to enroll. With the most he stands at 7 of 20 and has no lives
// left; otherwise he is at 2 with two lives.
void OpenLadder(TourStage& stage, TourData data) {
    stage.SignIn(data);
    ShowLadder(stage, data == TourData::None   ? PlanLadder(stage, ACTIVE, -1, 0, false)
                      : data == TourData::Most ? PlanLadder(stage, ACTIVE, 7, 0, true)
                                               : PlanLadder(stage, ACTIVE, 2, 2, false));
}
// A ladder before it begins, after it with nothing, and with something to claim.
void OpenClosedLadder(TourStage& stage, TourData data) {
    stage.SignIn(data);
    // The ended ladder with nothing to claim is one that the player entered and never climbed, at
    // position 0, and not one that he never entered.
    ShowLadder(stage, data == TourData::Ordinary ? PlanLadder(stage, TEASE, -1, 0, false)
                      : data == TourData::None   ? PlanLadder(stage, ENDED, 0, 0, false)
                                                 : PlanLadder(stage, ENDED, 5, 3, false));
}
// A player at the top of the first ladder, at the top of the last one, and far up on that.
void OpenClimbedLadder(TourStage& stage, TourData data) {
    stage.SignIn(data);
    const auto& known = static_cast<const KnockoutTournamentTemplate&>(
        *stage.program.config.Game.Data().GetTournamentById("iron-ladder"));
    const int last = static_cast<int>(known.sequence.size()) - 1;
    const int ladder = data == TourData::Ordinary ? 0 : last;
    const int top = known.sequence[static_cast<size_t>(ladder)]->endsAtPosition;
    // With a ladder that ends at 10, the player stands at 10 in the first two cases and at 9 with
    // the most data.
    PlayerKnockOutTournament& tournament =
        PlanLadder(stage, ACTIVE, data == TourData::Most ? top - 1 : top, 1, false);
    // PlanLadder has no parameter for this, so it is set on the finished tournament. It has to
    // happen before the dialog is populated.
    const_cast<PlayerKnockoutTournamentTO&>(tournament.Read()).prestigeIndex = ladder;
    ShowLadder(stage, tournament);
}

// The ladders of somebody who has played for weeks, among his arenas: he is out on the first one,
// and far up on that of this week, or at its top.
void OpenLaddersLater(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    profile.Monies.SetTrophies(1'000);
    for (const auto& each : profile.Tournaments.GetVisibleTournaments()) {
        auto& ladder = dynamic_cast<PlayerKnockOutTournament&>(*each);
        // Told by its having several sequences, not by its place in the list.
        const bool isFirst = ladder.GetNumberOfSequences() > 1;
        // Stops at the first ladder with a single sequence, so ladders listed after that one stay
        // unplayed too.
        if (data == TourData::None && !isFirst) break;
        // Filled up again for each ladder, so that what one has cost does not keep the player out
        // of the next.
        profile.Monies.Set(1u, 5'000);
        TryPurchase(profile, ladder.EnrollInTournament());
        // Buys until a purchase is refused, which is what ends the loop.
        while (TryPurchase(profile, ladder.PrestigeTournament())) {
        }
        const int steps = data == TourData::Most ? ladder.GetNumberOfStepsInTournament() : 8;
        for (int step = 0; step < steps; ++step) ladder.DebugMatchWon();
        // Claims all there is while the player still has lives; only after that does he lose them
        // on the first ladder.
        while (ladder.ClaimNextClaimableReward()) {
        }
        while (isFirst && ladder.HasLivesLeft()) ladder.DebugMatchLost();
    }
    // Comes last, so that the menu is built from the finished profile.
    stage.program.scopes.App()->Get<MenuLoader>().Load();
}
// Needs at least one active tournament after the ladders were played, and the last of them must be
// a knockout, or the cast throws.
void OpenLadderOfTheWeek(TourStage& stage, TourData data) {
    OpenLaddersLater(stage, data);
    stage.Run(0.5);
    auto& ladders = stage.Session().Get<UserProfile>().Profile.Tournaments;
    ShowLadder(stage, dynamic_cast<PlayerKnockOutTournament&>(*ladders.ActiveTournaments().back()));
}

// --- The cards

PlayerTrialCardTournament& PlanCards(TourStage& stage, TournamentTimeState state,
                                     List<int32_t> scores, bool isLarge,
                                     const Box<RequirementTemplate>& asks = {}) {
    auto& contest = Hold<PlayerTrialCardTournament>(stage);
    contest.plan.requirement = asks;
    contest.plan.numCards = 5;
    contest.plan.removeScoresCount = 2;
    // The price is copied out of a reward that lives only until the end of this statement.
    contest.plan.removeScoresCostEscalations.push_back(*Pays(2, isLarge ? 9'999 : 15).monies[0]);
    for (const int place : {1, 2, 3}) {
        auto& row = contest.plan.leaderboardRewards.emplace_back().Make();
        row.minPos = place;
        // Whole numbers only: the places 1, 2 and 3 get 100, 50 and 33.
        row.rewards = Pays(2, 100 / place);
    }
    contest.progress.scores = std::move(scores);
    return contest.Begin(stage, state, isLarge);
}

void ShowCards(TourStage& stage, PlayerTrialCardTournament& tournament) {
    stage.Ui()
        .AddDialogPrototypeFromAsset<TrialCardTournamentDialog>(Assets(stage).trialCardDialog())
        ->Populate(tournament);
}

// Shows none, three or five scores of five cards, so the set is full only with the most data.
void OpenCards(TourStage& stage, TourData data) {
    stage.SignIn(data);
    ShowCards(stage, data == TourData::None ? PlanCards(stage, ACTIVE, {}, false)
                     : data == TourData::Most
                         ? PlanCards(stage, ACTIVE, {9'999, 1'234, 7, 8'888, 5'432}, true)
                         : PlanCards(stage, ACTIVE, {20, 7, 13}, false));
}
void OpenClosedCards(TourStage& stage, TourData data) {
    stage.SignIn(data);
    // The lists name their type because a conditional expression cannot choose between bare
    // braces.
    ShowCards(stage, PlanCards(stage, data == TourData::Ordinary ? TEASE : ENDED,
                               data == TourData::Most ? List<int32_t>{20, 7, 13} : List<int32_t>(),
                               false));
}

// --- What stands among the arenas

void OpenButtons(TourStage& stage, TourData data) {
    // Both buttons are in the same state. The ladder is not enrolled in while it is teased,
    // whereas the cards have their three scores in each state.
    stage.SignIn(data);
    const TournamentTimeState state = data == TourData::None       ? TEASE
                                      : data == TourData::Ordinary ? ACTIVE
                                                                   : ENDED;
    const bool isLarge = data == TourData::Most;
    SceneObject& row = stage.Show("ui/panel");
    row.Get<UiRect>()->SetSizeDelta({590, 470});
    row.Add<RowGroup>().SetStyle(
        {.spacing = 14, .align = {0.5f, 0.5f}, .resizeWidth = false, .resizeHeight = false});
    stage.Show<TournamentButton>("tournaments/knockout_card", row)
        .Populate(PlanLadder(stage, state, data == TourData::None ? -1 : 2, 2, isLarge));
    stage.Show<TournamentButton>("tournaments/trial_card", row)
        .Populate(PlanCards(stage, state, {isLarge ? 999'999 : 20, 7, 13}, isLarge));
}

// --- Leaderboards

std::vector<LeaderboardData> MakeScores(PlayerProfile& profile, TourData data) {
    // Scores fall from entry to entry, so the list is in order as it is made: 400, 369, 338, 307,
    // 276 for five, and 999999 down to 999900 for a hundred. The third entry has the id of the
    // player himself, and the second has no guild.
    std::vector<LeaderboardData> best;
    const int count = data == TourData::None ? 0 : data == TourData::Most ? 100 : 5;
    for (int i = 0; i < count; ++i) {
        LeaderboardData& entry = best.emplace_back();
        entry.Id = i == 2 ? profile.Varnel() : "player-" + std::to_string(i);
        entry.Score = data == TourData::Most ? 999'999 - i : 400 - i * 31;
        if (i == 4) continue;  // nothing is known of him
        LeaderboardUserData& user = entry.User.emplace();
        // Wide letters after a tag that is never closed try both the width and the handling of
        // markup in names.
        user.name = data == TourData::Most ? "<b>WWWWWWWWWWWWWWWWWWWWWWWWWWW" : "Fox " + entry.Id;
        user.avatarId = 1;
        user.division = profile.Config().trophyDivisions.back()->id;
        user.level = "scrapyard";
        if (i != 1) user.guildName = data == TourData::Most ? user.name : "The Cogs";
    }
    return best;
}

// Tournaments as those see them for whom they are not open yet.
void OpenForOthers(TourStage& stage, TourData data) {
    stage.SignIn(data);
    // Asks for 99 heroes, to keep the tournament closed to the player.
    const auto asks = TesselJson::Deserialize<RequirementTemplate>(
        R"({"requirements": [{"_type": "RequireHeroCount", "numOwnedHeroes": 99}]})");
    if (data == TourData::Most) return ShowCards(stage, PlanCards(stage, ACTIVE, {}, true, asks));
    ShowLadder(stage, PlanLadder(stage, ACTIVE, -1, 0, false, asks));
}

// The made-up scores go in after Populate, which gets the tournament itself. Without data the list
// is shown empty.
void OpenPlaces(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    auto* dialog = stage.Ui().AddDialogPrototypeFromAsset<TournamentLeaderboardDialog>(
        Assets(stage).trialCardRankingsDialog());
    dialog->Populate(PlanCards(stage, ACTIVE, {1}, false));
    dialog->list->Show(MakeScores(profile, data));
}

// Without data the list is not touched at all, so the panel stays as it comes up by itself.
void OpenLeaderboards(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    auto& panel = *stage.Show("menu/screen_leaderboards").Get<LeaderboardsPanel>();
    if (data != TourData::None) panel.list->Show(MakeScores(profile, data));
}

const TourArea kArea("contests", {{"buttons", OpenButtons},
                                  {"ladder", OpenLadder},
                                  {"ladder_closed", OpenClosedLadder},
                                  {"ladder_climbed", OpenClimbedLadder},
                                  {"ladders_later", OpenLaddersLater, 2},
                                  {"ladder_of_the_week", OpenLadderOfTheWeek, 2},
                                  {"cards", OpenCards},
                                  {"cards_closed", OpenClosedCards},
                                  {"for_others", OpenForOthers},
                                  {"places", OpenPlaces},
                                  {"leaderboards", OpenLeaderboards}});

}  // namespace
}  // namespace grindle
