/*
 * Redraws the guild season panel from the profile on every update, so it needs no change signals.
 * The guild's points are split over the stages to find the current one, the player's own
 * contribution is set against his daily limit, and both get a countdown by the server's time. A
 * click on the claim button collects the reward and passes it to the meta UI.
 */
#include "menus/social/guild_seasons_ui.h"

#include <algorithm>

#include "config/meta/leaderboards.h"
#include "engine/container/container.h"
#include "foundation/text/time_text.h"
#include "foundation/time/server_time.h"
#include "meta/economy/rewarding_group.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/meta_ui.h"
#include "meta/profile/user_profile.h"

namespace grindle {
namespace {

void ShowPair(int part, int whole, Label& text) {
    text.SetText(CharArray::CleanShared().Write(part).Write(" / ").Write(whole).View());
}

float Share(int part, int whole) {
    // The casts keep the fraction that integer division would drop. The whole must not be 0, so
    // both callers guard against it.
    return static_cast<float>(part) / static_cast<float>(whole);
}

void ShowTimeUntil(DateTime end, DateTime now, Label& text) {
    text.SetText(WriteLoc(CharArray::CleanShared(), end - now, "").View());
}

}  // namespace

void GuildSeasonsUi::Inject(Container& scope) {
    scope.Get(metaUi_, time_, user_);
}

void GuildSeasonsUi::OnStart() {
    claimBtn->Clicked.Add(Bind<&GuildSeasonsUi::OnClaimClicked>(this));
}

void GuildSeasonsUi::OnUpdate() {
    const PlayerGuildSeasons& guild = user_->Profile.GuildSeasons;
    const GuildSeasonTemplate* season = guild.SeasonTemplate();
    // ShowStage relies on this check: with no stages its last index would be -1.
    if (!season || season->rewardStages.empty()) return Object().SetActive(false);
    ShowStage(*season, guild.AllianceTotalizerScore());
    ShowPair(guild.MyContribution(), guild.DailyContributionLimit(), *personalProgressTxt);
    personalProgress->SetValue(
        Share(guild.MyContribution(), std::max(1, guild.DailyContributionLimit())));
    const DateTime now = time_->GetCurrentTime();
    ShowTimeUntil(guild.SeasonEndTime(), now, *guildProgressResetTxt);
    ShowTimeUntil(guild.DailyLimitResetTime(), now, *personalProgressResetTxt);
    claimBtn->SetInteractivity(guild.HasSomethingToClaim() ? Interactivities::Enabled
                                                           : Interactivities::Disabled);
}

// The stage that is under way; beyond the last one, what the guild has more than all of them.
void GuildSeasonsUi::ShowStage(const GuildSeasonTemplate& season, int points) const {
    const int count = static_cast<int>(season.rewardStages.size());
    int stage = 0;
    int done = 0;
    // Each requirement counts from the end of the stage before. With stages of 100 and 200, 150
    // points pass the first, done becomes 100 and the label reads 50 / 200.
    while (stage < count && points >= done + season.rewardStages[stage]->requiredPoints) {
        done += season.rewardStages[stage++]->requiredPoints;
    }
    // Past the end the index stays on the last stage: 350 points in that example read 50 / 200
    // again, now as surplus.
    const int current = std::min(stage, count - 1);
    const int required = season.rewardStages[current]->requiredPoints;
    ShowPair(points - done, required, *guildProgressTxt);
    guildProgress->SetValue(required > 0 ? Share(points - done, required) : 1);
    ShowPair(current, count, *stageTxt);
}

void GuildSeasonsUi::OnClaimClicked(ButtonSymbol&) {
    const std::shared_ptr<RewardingGroup> rewards = user_->Profile.GuildSeasons.ClaimReward();
    if (rewards) metaUi_->ShowReward(rewards);
}

}  // namespace grindle
