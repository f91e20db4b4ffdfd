/*
 * Opens the screens of the menu for players who have little, something or very much. The usual
 * path is to sign in, load the menu, let it run for a moment, find MainMenu and send it to a place
 * with Goto. Where the menu should find a changed profile from the start, the row changes it
 * between the sign-in and the load. The rows of the first area are made from the MenuPlace enum,
 * and those of the second are written out by hand.
 */
#include "app/settings/device_settings.h"
#include "app/signals/scene_signals.h"
#include "config/meta/gear_levels.h"
#include "config/meta/tutorials.h"
#include "config/root/game_config.h"
#include "config/rules/levels.h"
#include "foundation/core/enum_names.h"
#include "gameui/gems/gem_sockets.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "menus/boosters/boosts_list.h"
#include "menus/heroes/screen_hero.h"
#include "menus/main/main_menu.h"
#include "menus/menu_loader.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_level.h"
#include "tour/tour.h"

namespace grindle {
namespace {

// Returns before any frame has run, so callers let the stage run before they look for MainMenu.
void OpenMenu(TourStage& stage, TourData data) {
    stage.SignIn(data);
    stage.program.scopes.App()->Get<MenuLoader>().Load();
}

// The place is a template argument and not a captured value, so each place has a plain function of
// its own to put in its row.
template <int place>
void OpenPlace(TourStage& stage, TourData data) {
    OpenMenu(stage, data);
    stage.Run(0.5);
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(MenuPlace{place}, {});
}
// All places of the menu, by their names: a new one needs no row.
template <int... places>
std::vector<TourRow> RowsOfPlaces(std::integer_sequence<int, places...>) {
    // The pack is expanded into one row for each number: number 0 gives the name of MenuPlace{0}
    // together with OpenPlace<0>.
    return {TourRow{std::string(NameOf(MenuPlace{places})), OpenPlace<places>, 2}...};
}

// The lightbox, which a newcomer is shown first.
void OpenLightbox(TourStage& stage, TourData data) {
    OpenMenu(stage, data);
    PlayerProfile& profile = stage.Session().Get<UserProfile>().Profile;
    // Cleared after the load but before the first run, so the menu starts with a player who has
    // seen no lesson.
    profile.Record().tutorial = {};
    stage.Run(1.5);
    FinishTutorial(profile);  // or the next step would follow this one
}
void OpenTryptic(TourStage& stage, TourData data) {
    const auto& all = stage.program.config.Game.Data().tutorialTryptics;
    const TutorialTryptic& tryptic = data == TourData::Most ? *all.back() : *all.front();
    stage.Ui()
        .AddDialogPrototypeFromAsset<TutorialTrypticDialog>(tryptic.prototype())
        ->Populate(tryptic);
}

// The screen of a hero; for the newcomer one whom he does not have.
void OpenHero(TourStage& stage, TourData data) {
    OpenMenu(stage, data);
    stage.Run(0.5);
    const auto& heroes = stage.program.config.Game.Cache().CharacterEntitiesSorted;
    const EntityTemplate* hero = data == TourData::None ? heroes.back() : heroes.front();
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(MenuPlace::Hero, hero);
}
template <int tab>
void OpenHeroTab(TourStage& stage, TourData data) {
    OpenHero(stage, data);
    // The screen of the hero has to come up after Goto before its tabs can be found.
    stage.Run(0.5);
    stage.Ui().GameUi().Object().FindFirst<ScreenHero>()->tabs->SetTab(tab);
}
void OpenBoxes(TourStage& stage, TourData data) {
    OpenMenu(stage, data);
    if (data == TourData::Most) {
        stage.Session().Get<VideoAdsHelper>().DebugReady = true;
        PlayerProfile& profile = stage.Session().Get<UserProfile>().Profile;
        // The box goes straight into the record, before the menu first runs and before the shop is
        // opened.
        profile.Record().inventory->gachaBoxes_id.push_back("steel-box");
    }
    stage.Run(0.5);
    const CurrencyTemplate* gems = stage.program.config.Game.Cache().GetCurrency("premium");
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(MenuPlace::Shop, gems);
}

// The shop of somebody who has nothing left to make better there.
void OpenShopAtLast(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    // First he gets one of each card, and then the loop below raises all cards in his record to
    // their highest level. The other way round, the new cards would stay low.
    for (const auto& card : profile.Config().characterCards) profile.CharacterCards.Add(&*card, 1);
    for (auto& card : profile.Record().cards->cards) {
        card->level = GetMaxCardLevel(card->template_()->leveling());
    }
    // Loaded here and not by OpenMenu, which would sign in once more and load before the cards are
    // done.
    stage.program.scopes.App()->Get<MenuLoader>().Load();
    stage.Run(0.5);
    // Stays empty unless data is Most, and then the shop is opened without a wish for a currency.
    ScreenLaunchData tab;
    if (data == TourData::Most) tab = stage.program.config.Game.Cache().GetCurrency("premium");
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(MenuPlace::Shop, tab);
}

// The screen on which developers start matches.
void OpenCustom(TourStage& stage, TourData data) {
    auto& device = stage.program.scopes.App()->Get<DeviceSettings>();
    // On while the menu loads and runs for the first time, and off again before the click. The
    // settings live in the app scope, so the mode would otherwise stay on for later rows.
    device.DebugMode.Set(true);
    OpenMenu(stage, data);
    stage.Run(0.5);
    device.DebugMode.Set(false);
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->battleButton->OnClick({});
}
// Boosters: with the most, one runs and one is of no use, as all heroes know what they can learn.
void OpenBoosters(TourStage& stage, TourData data) {
    OpenMenu(stage, data);
    stage.Run(1);
    const auto& boosters = stage.program.config.Game.Data().boosters;
    PlayerProfile& profile = stage.Session().Get<UserProfile>().Profile;
    PlayerBoosters& owned = profile.Boosters;
    if (data != TourData::None) owned.Add(*boosters.front());
    if (data == TourData::Most) {
        // The call for the XP needs a group to put its rewards in; nobody is shown this one.
        RewardingGroup ignored(profile);
        for (const auto& hero : profile.Heroes.GetHeroes()) {
            profile.Heroes.AddHeroXP(*hero->template_(), 1'000'000, ignored);
        }
        owned.Add(*boosters.back());
        owned.StartBooster(*boosters.back());
        // The list has already been built during the first second, so it must be filled again to
        // show what has been added and started since.
        stage.Ui().GameUi().Object().FindFirst<BoostsList>()->Repopulate();
    }
    std::vector<BoosterUi*> slots;
    stage.Ui().GameUi().Object().FindAll(slots);
    // Clicks the last slot that was found; there must be at least one, also for a player without
    // boosters.
    slots.back()->UseButton->OnClick({});
}
void OpenRunes(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const auto& hero = *profile.Heroes.GetHeroes()[0]->template_();
    RewardingGroup ignored(profile);
    // Comes before the XP, and its 100'000 is twice the most that the next line gives.
    profile.Heroes.AddedHeroXpCap(hero, 100'000);
    profile.Heroes.AddHeroXP(hero, data == TourData::Most ? 50'000 : 2'000, ignored);
    // After the XP, as it is what the player rises by.
    profile.Level.TryLevelUp(&ignored);
    if (data != TourData::None) {
        for (const auto& gem : profile.Config().gearGems) {
            // Gems that fit no socket are left out. All the others are owned before one of them is
            // put into the first socket below.
            if (!gem->sockets_id.empty()) profile.Inventory.Add(*gem);
        }
        const GemSocketTemplate& socket = *profile.Config().gemSockets.front();
        profile.Inventory.SetActiveGem(socket, 0, *profile.Config().GetGearGemById("rune-oak"));
    }
    stage.program.scopes.App()->Get<MenuLoader>().Load();
    stage.Run(0.5);
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(MenuPlace::Profile, {});
    stage.Run(1);
    // The search goes to the sockets first and then to the first gem inside them, so that a GemUi
    // elsewhere on the profile is not clicked instead.
    stage.Ui()
        .GameUi()
        .Object()
        .FindFirst<GemSockets>()
        ->Object()
        .FindFirst<GemUi>()
        ->UseButton->OnClick({});
}

// The sequence runs from 0 up to but not including None. So None must stay the last value of the
// enum and the places before it must have no gaps; a place added in front of it gets its row by
// itself.
const TourArea kPlaces(
    "places", RowsOfPlaces(std::make_integer_sequence<int, static_cast<int>(MenuPlace::None)>()));
const TourArea kArea("menu", {{"arenas", OpenMenu, 2},
                              {"lightbox", OpenLightbox, 2.5, 2.5},
                              {"tryptic", OpenTryptic, 1.5, 1.5},
                              {"hero", OpenHero, 2},
                              {"hero_perks", OpenHeroTab<1>, 1},
                              {"hero_abilities", OpenHeroTab<2>, 1},
                              {"custom", OpenCustom, 1},
                              {"boosters", OpenBoosters, 1},
                              {"runes", OpenRunes, 1},
                              {"shop_boxes", OpenBoxes, 2},
                              {"shop_at_last", OpenShopAtLast, 1}});

}  // namespace
}  // namespace grindle
