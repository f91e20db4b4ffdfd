#include "menus/menu_components.h"

#include "engine/prototypes/prototypes.h"
#include "menus/arenas/screen_arenas.h"
#include "menus/heroes/hero_dialog_cards.h"
#include "menus/heroes/screen_hero.h"
#include "menus/heroes/screen_heroes.h"
#include "menus/leaderboards/screen_leaderboards.h"
#include "menus/main/main_menu.h"
#include "menus/profile/main_profile_panel.h"
#include "menus/profile/profile_dialog.h"
#include "menus/shop/screen_shop.h"
#include "menus/shop/shop_item_card_rotation.h"
#include "menus/shop/shop_item_gacha_box.h"
#include "menus/shop/shop_item_video_ad.h"
#include "menus/tournaments/knock_out_tournament_dialog.h"
#include "menus/tournaments/tournament_button.h"
#include "menus/tournaments/tournament_leaderboard_dialog.h"
#include "menus/tournaments/trial_card_tournament_dialog.h"

namespace grindle {

void RegisterMenuComponents(Prototypes& prototypes) {
    prototypes.Register<MainMenu, MenuYard, ScreenArenas, MainArenaSelectButton>();
    prototypes.Register<ProfileDialog, MainProfilePanel>();
    prototypes.Register<ScreenHeroes, MainHeroButton, ScreenHero, HeroDialogCards>();
    prototypes.Register<ScreenShop, ShopCategoryItem, ShopItemGachaBox, ShopItemCardRotation,
                        ShopItemLocked, ShopItemCardRotationTimerUi, ShopItemVideoAd>();
    prototypes.Register<TournamentButton, TournamentRewardPanel>();
    prototypes.Register<KnockOutTournamentPanelUi, TournamentStepPanel, TournamentLifePanel,
                        KnockOutTournamentDialog>();
    prototypes.Register<TrialCardTournamentPanelUi, TrialCardItemUi, TrialCardTournamentDialog,
                        TournamentLeaderboardDialog>();
    prototypes
        .Register<ScreenLeaderboards, LeaderboardsPanel, LeaderboardList, MainLeaderboardItem>();
}

}  // namespace grindle
