/*
 * Chooses the leaderboards that the player may see, offers them as tabs and hands the selected one
 * to the list, which loads and shows it. The first OnEnable makes the tabs and opens a
 * leaderboard; later ones only reload a list that has grown old. GotoGroup is the one way to
 * change the selection, and may be called before the tabs exist: the choice is then kept until
 * MakeTabs takes it up.
 */
#include "menus/leaderboards/screen_leaderboards.h"

#include <algorithm>
#include <any>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/arenas.h"
#include "config/meta/leaderboards.h"
#include "config/rules/leaderboards.h"
#include "config/rules/ui_measures.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

const LeaderboardGroup* LeaderboardOf(const ButtonSymbol& tab) {
    // The type must match what MakeTabs stores, const included, or any_cast throws.
    return std::any_cast<const LeaderboardGroup*>(tab.UserData);
}

// The leaderboards that the player may see. Those that his matches count for come first.
std::vector<const LeaderboardGroup*> FindVisible(const GameConfig& config,
                                                 const std::string& region) {
    const bool hasGuilds = OrDefault(config.featuresConfig).guilds;
    std::vector<const LeaderboardGroup*> visible;
    for (const auto& leaderboard : config.leaderboards) {
        const bool isSeen = leaderboard && leaderboard->visible;
        // Leaderboards bound to guilds are left out when the guild feature is off.
        if (isSeen && (hasGuilds || !leaderboard->guildBound)) visible.push_back(leaderboard.Get());
    }
    std::ranges::stable_sort(visible, {}, &LeaderboardGroup::ordering);
    const auto own = std::ranges::find_if(
        visible, [&](const auto* leaderboard) { return AdmitsRegion(*leaderboard, region); });
    // Only the first leaderboard that admits the region moves to the front, and the others keep
    // their order: A, B, C with C as the match becomes C, A, B.
    if (own != visible.end()) std::rotate(visible.begin(), own, own + 1);
    return visible;
}

}  // namespace

void LeaderboardsPanel::OnCreate() {
    HideIfParented(tabPrototype, &Object());
    HideIfParented(playerRow, &Object());
    HideIfParented(guildRow, &Object());
}

void LeaderboardsPanel::Inject(Container& scope) {
    scope.Get(gameConfig_, assets_, user_, matchmaking_);
}

void LeaderboardsPanel::OnEnable() {
    constexpr double kFresh = 5;
    // The flag is set before MakeTabs runs, as GotoGroup would otherwise return without loading.
    if (!std::exchange(started_, true)) {
        MakeTabs();
    } else if (leaderboard_ && list->IsOlderThan(kFresh)) {
        Load();
    }
}

void LeaderboardsPanel::MakeTabs() {
    const auto leaderboards = FindVisible(gameConfig_->Data(), matchmaking_->RegionString());
    SetActiveIfExists(noLeaderboardsMessage, leaderboards.empty());
    SetActiveIfExists(list, !leaderboards.empty());
    // A single leaderboard gets no tab, since there is nothing to choose.
    if (leaderboards.size() > 1) {
        for (const LeaderboardGroup* leaderboard : leaderboards) {
            auto* tab = assets_->InstantiateInjected(tabPrototype, tabsContainer);
            tab->Object().SetActive(true);
            tab->SetText(leaderboard->name);
            tab->UserData = leaderboard;
            tab->Clicked.Add(Bind<&LeaderboardsPanel::OnTabClicked>(this));
            tabs_.push_back(tab);
        }
    }
    // A leaderboard asked for earlier wins over the first visible one. The field is cleared before
    // GotoGroup, which would otherwise take it for the one already shown and load nothing.
    const LeaderboardGroup* first = leaderboard_;
    if (!first && !leaderboards.empty()) first = leaderboards.front();
    leaderboard_ = nullptr;
    if (first) GotoGroup(*first);
}

void LeaderboardsPanel::OnTabClicked(ButtonSymbol& tab) {
    GotoGroup(*LeaderboardOf(tab));
}

void LeaderboardsPanel::GotoGroup(const LeaderboardGroup& leaderboard) {
    if (&leaderboard == leaderboard_) return;
    leaderboard_ = &leaderboard;
    if (!started_) return;  // shown with the tabs
    for (ButtonSymbol* tab : tabs_) {
        // The tab of the current leaderboard is disabled, which marks it and keeps it from being
        // pressed again.
        tab->SetInteractivity(LeaderboardOf(*tab) == leaderboard_ ? Interactivities::Disabled
                                                                  : Interactivities::Enabled);
    }
    Load();
}

void LeaderboardsPanel::Load() {
    // Needs a selected leaderboard; OnEnable checks for one and GotoGroup has just set it.
    // Lifetime leaderboards show no levels.
    LeaderboardList::Contents contents{.Key = leaderboard_->databaseKey,
                                       .RowPrototype = playerRow,
                                       .ShowsLevel = !leaderboard_->lifetime};
    // Without a guild row, guild leaderboards fall back to the player row.
    if (leaderboard_->guildBound && guildRow) contents.RowPrototype = guildRow;
    if (leaderboard_->seasonBound) {
        // The list keeps this callback and runs it when the scores arrive, so the panel must still
        // exist then.
        contents.Correct = [this](std::vector<LeaderboardData>& best) { ReduceOldScores(best); };
    }
    list->Load(std::move(contents));
}

// A score of an earlier season is what its end has left of it.
void LeaderboardsPanel::ReduceOldScores(std::vector<LeaderboardData>& best) const {
    const PlayerArenaSeasons& seasons = user_->Profile.ArenaSeasons;
    const ArenaSeasonTemplate* season = seasons.PlayerSeason();
    // With no season of the player to compare with, the scores stay as they came.
    if (!season) return;
    const int hash = LeaderboardApi::SeasonHash(season->id);
    for (LeaderboardData& data : best) {
        // Both season and cycle must match for a score to count as current, so the same season in
        // another cycle is old. Entries without user data cannot be judged and keep their score.
        const bool isOld = data.User && (data.User->season != hash ||
                                         data.User->cycle != seasons.PlayerSeasonCycle());
        if (isOld) data.Score = seasons.SquishUsingSeason(data.Score, 1);
    }
}

void ScreenLeaderboards::SetCustomScreenLaunchData(const ScreenLaunchData& data) {
    // Launch data of another kind, or a null leaderboard, leaves the selection as it is.
    const auto* leaderboard = std::get_if<const LeaderboardGroup*>(&data);
    if (leaderboard && *leaderboard) panel->GotoGroup(**leaderboard);
}

}  // namespace grindle
