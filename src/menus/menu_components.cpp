/*
 * Registers the component types of the menus with the prototypes, grouped roughly by screen.
 * Nothing is created here: the calls pass only types, and instances come later, when prototypes
 * are instantiated. Code elsewhere then asks those instances for their components by type, as
 * MenuScene does for its MenuYard. A new component of a menu prototype belongs in one of these
 * lists, and the header that declares it among the includes.
 */
#include "menus/menu_components.h"

#include "engine/prototypes/prototypes.h"
#include "menus/arenas/card_row.h"
#include "menus/arenas/screen_arenas.h"
#include "menus/arenas/screen_arenas_character_button.h"
#include "menus/arenas/season_time_remaining_ui.h"
#include "menus/arenas/timed_gacha_boxes_ui.h"
#include "menus/battle/main_multiplayer_panel.h"
#include "menus/battle/screen_battle_custom.h"
#include "menus/boosters/boosts_list.h"
#include "menus/boosters/choose_booster_dialog.h"
#include "menus/heroes/hero_details.h"
#include "menus/heroes/hero_dialog_cards.h"
#include "menus/heroes/hero_gear_detail.h"
#include "menus/heroes/main_heros_panel.h"
#include "menus/heroes/screen_hero.h"
#include "menus/heroes/screen_heroes.h"
#include "menus/heroes/screen_heroes_weapons.h"
#include "menus/leaderboards/screen_leaderboards.h"
#include "menus/main/main_menu.h"
#include "menus/main/main_menu_breadcrumbs.h"
#include "menus/main/main_menu_tab.h"
#include "menus/news/news_feed_alert_ui.h"
#include "menus/news/screen_news_feed.h"
#include "menus/profile/main_profile_panel.h"
#include "menus/profile/profile_dialog.h"
#include "menus/shop/currency_shop_button_for_symbol.h"
#include "menus/shop/screen_shop.h"
#include "menus/shop/shop_item_card_rotation.h"
#include "menus/shop/shop_item_gacha_box.h"
#include "menus/shop/shop_item_video_ad.h"
#include "menus/social/chat_notification_ui_item.h"
#include "menus/social/create_guild_dialog.h"
#include "menus/social/guild_roosters.h"
#include "menus/social/guild_seasons_ui.h"
#include "menus/social/screen_social.h"
#include "menus/social/side_bar_chat_ui.h"
#include "menus/social/side_bar_content_switcher.h"
#include "menus/social/side_bar_dragger.h"
#include "menus/social/side_bar_in_guild.h"
#include "menus/social/side_bar_members_tab.h"
#include "menus/social/side_bar_not_in_guild.h"
#include "menus/tournaments/knock_out_tournament_dialog.h"
#include "menus/tournaments/tournament_button.h"
#include "menus/tournaments/tournament_leaderboard_dialog.h"
#include "menus/tournaments/trial_card_tournament_dialog.h"

namespace grindle {

void RegisterMenuComponents(Prototypes& prototypes) {
    // MenuYard is here because MenuScene takes it from an instance of the prototype menu/yard.
    // MenuScene itself is not in the list, since MenuLoader adds it to its object in code.
    prototypes
        .Register<MainMenu, MainMenuTab, MenuYard, ScreenArenas, CardRow, MainArenaSelectButton>();
    // The types for single entries, TimedGachaBoxUi and BoosterUi, are registered beside those for
    // the whole, as each is a component type of its own.
    prototypes.Register<SeasonTimeRemainingUi, TimedGachaBoxesUi, TimedGachaBoxUi, BoostsList,
                        BoosterUi, ChooseBoosterDialog>();
    prototypes.Register<ProfileDialog, MainProfilePanel>();
    // Only some of these types have a header of their own name above; the others are declared
    // along with a related type.
    prototypes.Register<ScreenBattleCustom, MainCampaignPanel, MainMultiplayerPanel,
                        MainMultiplayerTab, MainLevelSelectButton>();
    prototypes.Register<ScreenHeroes, MainHeroButton, ScreenHero, HeroDialogCards, HeroDetails>();
    // This group crosses folders: the headers of ScreenArenasCharacterButton and
    // MainMenuBreadcrumbs are under arenas and main, so look here before adding either to the
    // group of its folder.
    prototypes
        .Register<ScreenHeroesWeapons, MainHerosPanel, HeroGearDetail, HeroGearSelectionButtons,
                  ScreenArenasCharacterButton, MainMenuBreadcrumbs>();
    prototypes.Register<ScreenShop, ShopCategoryItem, ShopItemGachaBox, ShopItemCardRotation,
                        ShopItemLocked, ShopItemCardRotationTimerUi, ShopItemVideoAd,
                        CurrencyShopButtonForSymbol>();
    // Both roosters of the guild stand here with the side bar, though their header is named after
    // neither of them.
    prototypes.Register<ScreenSocial, SocialPage, SideBarDragger, SideBarContentSwitcher,
                        SideBarNotInGuild, GuildUiItem, CreateGuildDialog, SideBarInGuild,
                        SideBarMembersTab, GuildMemberUiItem, SideBarChatUi, ChatNotificationUiItem,
                        GuildSeasonsUi, GuildSeasonRooster, GuildActivityRooster>();
    prototypes.Register<TournamentButton, TournamentRewardPanel>();
    prototypes.Register<KnockOutTournamentPanelUi, TournamentStepPanel, TournamentLifePanel,
                        KnockOutTournamentDialog>();
    prototypes.Register<TrialCardTournamentPanelUi, TrialCardItemUi, TrialCardTournamentDialog,
                        TournamentLeaderboardDialog>();
    // NewsFeedsUi works with two more types of this list: it copies a NewsFeedThumbnailUi for each
    // story in its row and instantiates a NewsFeedStoryUi for the large view.
    prototypes.Register<ScreenNewsFeed, NewsFeedsUi, NewsFeedStoryUi, NewsFeedThumbnailUi,
                        NewsFeedAlertUi, NewsFeedStoryRotatorUi>();
    prototypes
        .Register<ScreenLeaderboards, LeaderboardsPanel, LeaderboardList, MainLeaderboardItem>();
}

}  // namespace grindle
