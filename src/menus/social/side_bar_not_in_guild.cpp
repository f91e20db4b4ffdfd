/*
 * Offers guilds to a player who has none, and an item to create his own. Each enabling or retry
 * runs SearchGuilds, which clears the old rows, waits for recommendations and either hands them to
 * Show or reports the problem.
 */
#include "menus/social/side_bar_not_in_guild.h"

#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "gameui/utils/reveal.h"
#include "meta/guild/guild_call.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "social/guilds/guild_commands.h"

namespace grindle {
namespace {

void Reveal(SceneObject& item, int index) {
    RevealTableItem(item, index, 0.2f, 0.1f, 0.15f);
}

}  // namespace

void SideBarNotInGuild::OnWake() {
    HideIfParented(guildItemPrototype, &Object());
    createGuildItem->Clicked.Add(Bind<&SideBarNotInGuild::OnCreateClicked>(this));
    status->Retried.Add(Bind<&SideBarNotInGuild::Search>(this));
}

void SideBarNotInGuild::Inject(Container& scope) {
    scope.Get(guildService_, assets_, gameConfig_, ui_, user_);
}

// A friend may just have founded a guild. The list is there at once or not at all, so that nothing
// in it moves under a finger.
Routine SideBarNotInGuild::SearchGuilds() {
    constexpr double kSecondsToNotice = 0.4;  // that something was tried
    // The list is emptied before the rows are destroyed, so no dead pointers remain in it during
    // the waits below.
    for (GuildUiItem* row : std::exchange(rows_, {})) row->Object().Destroy();
    createGuildItem->Object().SetActive(false);
    status->ShowBusy();
    const bool hasService = user_->Profile.Guild.HasService();
    // On this way the item for creating a guild stays hidden. After an answer it comes back, even
    // if the search failed.
    if (!hasService) {
        co_await RealSeconds{kSecondsToNotice};
        status->ShowProblem(QZLang::Tran("guild-offline", "Guilds need a connection."));
        co_return;
    }
    // The callback shares both objects with this routine, so they live as long as either needs
    // them. Success is set nowhere but in the callback; a command that ends without calling it
    // counts as failed.
    const auto call = std::make_shared<GuildCall>();
    const auto found = std::make_shared<std::vector<GuildPtr>>();
    const auto command = std::make_shared<GetAllianceRecommendationsCommand>(
        [call, found](std::vector<GuildPtr> guilds) {
            call->succeeded = true;
            *found = std::move(guilds);
        });
    GuildCall::Send(*guildService_, command, call);
    co_await command;
    createGuildItem->Object().SetActive(true);
    if (call->succeeded) {
        Show(*found);
    } else {
        status->ShowProblem(call->error);
    }
}

void SideBarNotInGuild::Show(const std::vector<GuildPtr>& guilds) {
    status->Hide();
    if (guilds.empty()) {
        status->ShowEmpty(QZLang::Tran("guild-none", "There are no guilds yet. Create the first!"));
    }
    int index = 0;
    for (const GuildPtr& guild : guilds) {
        auto* item = assets_->InstantiateInjected(guildItemPrototype, allianceItemsHolder);
        rows_.push_back(item);
        item->Object().SetActive(true);
        item->Populate(guild, user_->Profile.Guild.HasAsked(*guild));
        item->JoinClicked.Add(Bind<&SideBarNotInGuild::OnJoinClicked>(this));
        Reveal(item->Object(), index++);
    }
    // New rows were added behind the item, so it is moved to the end again: among 5 children that
    // is index 4.
    createGuildItem->Object().SetSiblingIndex(allianceItemsHolder->Children().size() - 1);
    // With 3 guilds the rows are revealed as 0, 1 and 2 and this item as 4, one step later than
    // the next in turn.
    Reveal(createGuildItem->Object(), index + 1);
}

void SideBarNotInGuild::OnJoinClicked(GuildUiItem& item) {
    // A new search can destroy the row before the answer comes, so it is held weakly. The profile
    // is marked in either case, which is why the user is captured and not this panel.
    user_->Profile.Guild.JoinGuild(item.Guild(), [user = user_, item = Weak(&item)] {
        user->MarkDirty();
        if (item) item->Populate(item->Guild(), user->Profile.Guild.HasAsked(*item->Guild()));
    });
}

void SideBarNotInGuild::OnCreateClicked(ButtonSymbol&) {
    const auto& guilds = GuildUiOf(gameConfig_->Data());
    ui_->AddDialogPrototypeFromAsset(guilds.createGuildDialog());
}

}  // namespace grindle
