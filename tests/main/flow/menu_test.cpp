// What players do between matches, with clicks as they do it.
#include <gtest/gtest.h>

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/levels.h"
#include "engine/services/device.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "foundation/core/enum_names.h"
#include "gameui/arenas/arena_panel_ui.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/gems/gem_panel.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "menus/heroes/hero_dialog_cards.h"
#include "menus/heroes/main_hero_button.h"
#include "menus/heroes/screen_hero.h"
#include "menus/heroes/screen_heroes.h"
#include "menus/leaderboards/screen_leaderboards.h"
#include "menus/main/menu_places.h"
#include "menus/profile/main_profile_panel.h"
#include "menus/shop/screen_shop.h"
#include "menus/shop/shop_item_card_rotation.h"
#include "menus/shop/shop_item_gacha_box.h"
#include "menus/shop/shop_item_video_ad.h"
#include "menus/social/screen_social.h"
#include "menus/social/side_bar_dragger.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/player_heroes.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Goes through the menu with presses, jumps and drags, and then compares what the widgets show
// with what the profile holds. Each test starts its own Home and waits for the main menu before it
// does anything. After a press the game has to run for a while, since screens come in and shows
// play over many frames. Where a test needs a rare state, it writes the profile or the game's data
// directly instead of playing up to it. The constant is the id of the money that cards are paid
// with.
constexpr uint32_t kCogs = 1;

// The large card among those of a hero.
CharacterCardUi* FindDetails(const Component& screen) {
    std::vector<CharacterCardUi*> cards;
    screen.Object().FindAll(cards);
    // Only the large card has an upgrade button, so that tells it from the others. Without one the
    // result is null, which callers have to expect while the screen is still being put together.
    const auto found = std::ranges::find_if(
        cards, [](const CharacterCardUi* card) { return card->External_UpgradeBtn; });
    return found == cards.end() ? nullptr : *found;
}

// A new place is named by the data of the screens and, with a tab of its own, by the menu.
TEST(Menus, EachPlaceHasItsScreenAndItsButton) {
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    for (const MenuPlaceRow& row : AllMenuPlaces()) {
        // This row stands for no place, so there is neither a screen nor a button to ask for.
        if (row.place == MenuPlace::None) continue;
        EXPECT_TRUE(row.shown(home.config.Game.Data()))
            << "content/game names no screen for " << NameOf(row.place);
        // The row holds a pointer to a member of the menu. It is null for a place without a tab of
        // its own, and such a place passes.
        EXPECT_TRUE(!row.button || menu->*row.button)
            << "content/prototypes/menu/main.json names no button for " << NameOf(row.place);
    }
}

// A profile that changes all the time would be saved and uploaded every second.
TEST(Menus, NothingIsSavedWhileThePlayerOnlyLooks) {
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    for (const ButtonSymbol* tab : {menu->shopButton, menu->arenasButton, menu->heroesButton}) {
        home.Press(*tab);
        // Opening a tab may well change the profile. Only the three seconds after these are
        // judged.
        home.Run(3);
        const int changes = home.Profile().Changes;
        home.Run(3);
        EXPECT_EQ(home.Profile().Changes, changes) << tab->Object().name;
    }
}

// Feedback has somebody to write to where the game's data names him.
TEST(Menus, FeedbackBeginsAMail) {
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    // The game sees its data as constant. The test writes to it all the same, to try a missing
    // address and a given one in the same Home.
    auto& settings = const_cast<GameConfig&>(home.config.Game.Data()).Settings;
    for (const char* address : {"", "players@example.com"}) {
        settings->feedback->email = address;
        home.Press(*menu->profileButton);
        auto* panel = home.Wait<MainProfilePanel>();
        ASSERT_TRUE(panel);
        // An empty address starts with the closing zero, so the button has to be hidden for the
        // first and shown for the second.
        ASSERT_EQ(panel->feedback->Object().Active(), *address != 0);
        if (!*address) {
            // Goes back out of the profile, so that the next round opens it anew and with the
            // other address.
            home.engine.input.incoming = {{.kind = WindowEvent::Kind::KeyDown, .key = Key::Escape}};
            home.Run(2);
            continue;
        }
        RecordedDevice device;
        // A scope below that of the session, in which whoever asks for a Device gets the recorder.
        // The recorder is declared before it and so outlives it.
        Container scope(home.scopes.Session(), &panel->Object());
        scope.BindInstance(device).As<Device>();
        // The button has already been given its device. Injecting it once more puts the recorder
        // there, so that the press leaves a link to read.
        panel->feedback->Inject(scope);
        home.Press(*panel->feedback);
        home.Run(2);
        ASSERT_EQ(device.links.size(), 1u);
        EXPECT_EQ(device.links[0].find("mailto:players@example.com"), 0u) << device.links[0];
        // This is an encoded opening bracket, as a placeholder that nobody has replaced would
        // leave it.
        EXPECT_EQ(device.links[0].find("%5B"), std::string::npos) << "all is filled in";
        const auto* label = panel->feedback->Object().FindFirst<Label>();
        EXPECT_EQ(label->Text(), address) << "for whoever sends mails from elsewhere";
    }
}

// A weapon is raised once, for the price that was seen, however often its button is hit.
TEST(Menus, AWeaponIsRaisedAndPaidOnce) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    home.Press(*menu->heroesButton);
    auto* hero = home.Wait<MainHeroButton>();
    ASSERT_TRUE(hero);
    ASSERT_TRUE(hero->Owned);
    PlayerCharacterCards& cards = home.Profile().CharacterCards;
    // Refers to the card in the profile itself, so level and copies can be read from it again
    // after the clicks.
    const CharacterCardTO& card = *cards.CardTOs()[0];
    cards.Add(card.template_(), 10);
    home.Press(*hero);
    auto* weapons = home.Wait<HeroDialogCards>();
    ASSERT_TRUE(weapons);
    CharacterCardUi* details = FindDetails(*weapons);
    ASSERT_TRUE(details);
    // The large card has to be the one that got the copies, or the sums below would speak of
    // another weapon.
    ASSERT_EQ(details->CharCard(), card.template_());
    const int cogs = home.Profile().Monies.Get(kCogs);
    const int copies = card.numCards;
    // Read before the first click, because the label later goes on to the price of the next level.
    const int price = details->upgradeCost->Amount();
    // Of five clicks only one may count: one price is paid and two copies are used up.
    for (int click = 0; click < 5; ++click) home.Press(*details->External_UpgradeBtn);
    EXPECT_EQ(card.level, 2);
    EXPECT_EQ(home.Profile().Monies.Get(kCogs), cogs - price);
    EXPECT_EQ(card.numCards, copies - 2);
    // The next level of the weapon is offered once the player has seen this one.
    home.Run(6);
    EXPECT_TRUE(details->External_UpgradeBtn->Object().Active());
    EXPECT_NE(details->upgradeCost->Amount(), price);
}

// Shows that were about to begin end with the tab that he leaves.
TEST(Menus, AWeaponIsSeenAsItIsByWhoComesBackToIt) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    const CharacterCardTO& card = *home.Profile().CharacterCards.CardTOs()[0];
    home.Profile().CharacterCards.Add(card.template_(), 10);
    menu->Goto(MenuPlace::Hero, static_cast<const EntityTemplate*>(card.template_()->entity()));
    // Looked for frame by frame, so that the tab can be left as soon as the screen exists and
    // before its card has had time to appear.
    ScreenHero* screen = nullptr;
    while (!(screen = home.Find<ScreenHero>())) home.Frame();
    // Leaves for the second tab and returns to the first, then looks for the large card again. The
    // second of waiting lets the screen settle.
    const auto leaveAndComeBack = [&] {
        screen->tabs->SetTab(*screen->tabs->GetTab(1));
        home.Run(0.5);
        screen->tabs->SetTab(*screen->tabs->GetTab(0));
        home.Run(1);
        return FindDetails(*screen);
    };
    home.Frame();
    CharacterCardUi* details = leaveAndComeBack();
    ASSERT_TRUE(details) << "he was faster than the card";
    home.Press(*details->External_UpgradeBtn);
    // This is in the middle of the show, where the button is hidden. Coming back has to give the
    // finished state instead: level 2, and the button ready again.
    home.Run(0.3);
    EXPECT_FALSE(details->External_UpgradeBtn->Object().Active());
    details = leaveAndComeBack();
    EXPECT_EQ(details->LevelBar->levelTxt->Text(), "2");
    EXPECT_TRUE(details->External_UpgradeBtn->Object().Active());

    // The player leaves once more while he is told that the hero may learn more.
    const HeroLevelBar& hero = *details->entityPortrait->lvlBar;
    PlayerHeroTO& learner = home.Profile().Heroes.GetOrCreateHeroTO(*card.template_()->entity());
    // The hero is put at the end of both level and experience, so that the next upgrade has a
    // reason to tell him that his cap rises.
    learner.heroLevel = learner.heroLevelCap;
    learner.heroXP = learner.heroXPCap;
    home.Press(*details->External_UpgradeBtn);
    // Stops at the very frame in which the message appears, so that the tab is left while it is
    // still shown. After 600 frames the next line fails instead of waiting for ever.
    for (int i = 0; i < 600 && !hero.capRisesTxt->Object().Active(); ++i) home.Frame();
    ASSERT_TRUE(hero.capRisesTxt->Object().Active());
    // A copy, because the label is compared with it after its text has changed.
    const std::string told(hero.xpTxt->Text());
    EXPECT_FALSE(hero.reachedCapGO->Active()) << "it would hide that";
    leaveAndComeBack();
    EXPECT_FALSE(hero.capRisesTxt->Object().Active());
    EXPECT_NE(hero.xpTxt->Text(), told);
}

// The screen of a hero tells its parts whom it shows, those behind other tabs included.
TEST(Menus, AHeroIsSeenInAllHisTabs) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    const auto* hero = home.Profile().ConfigCache().CharacterEntitiesSorted.front();
    menu->Goto(MenuPlace::Hero, static_cast<const EntityTemplate*>(hero));
    auto* screen = home.Wait<ScreenHero>();
    ASSERT_TRUE(screen);
    home.Press(*screen->tabs->GetTab(1));
    home.Run(0.5);
    EXPECT_TRUE(home.Find<GemPanel>());
    home.Press(*screen->tabs->GetTab(2));
    home.Run(0.5);
    auto* ability = home.Find<ClassInfoAbilityElement>();
    ASSERT_TRUE(ability);
    // This part was behind another tab when the screen was given its hero, and still has to show
    // the first ability of that same hero.
    EXPECT_EQ(ability->nameTxt->Text(), hero->abilitiesInfo[0]->name);
}

// Cards that wait for their turn in the middle would cover what is there.
TEST(Menus, HeroCardsAreUnseenUntilTheyFly) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    menu->Goto(MenuPlace::Heroes, {});
    // Long enough for the cards to exist, and too short for the first one to have set off.
    home.Run(0.1);
    auto* first = home.Find<MainHeroButton>();
    ASSERT_TRUE(first);
    const CanvasGroup& group = *first->Object().Get<CanvasGroup>();
    EXPECT_EQ(group.alpha, 0) << "the last one flies first";
    // An unseen card must let touches through as well, or it would catch those meant for what lies
    // under it.
    EXPECT_FALSE(group.blocksTouches);
    home.Run(2);
    EXPECT_EQ(group.alpha, 1);
    EXPECT_TRUE(group.blocksTouches);
}

// Guilds and leaderboards are turned off each for itself.
TEST(Menus, SocialPagesGoWithTheirFeature) {
    const CapturedLog log;
    for (const auto& [guilds, leaderboards] :
         {std::pair(true, true), {true, false}, {false, true}, {false, false}}) {
        Home home;
        // Both switches are set before the wait for the menu, which shows or hides its social
        // button by them.
        FeaturesConfig& features = *const_cast<GameConfig&>(home.config.Game.Data()).featuresConfig;
        features.guilds = guilds;
        features.leaderboards = leaderboards;
        auto* menu = home.Wait<MainMenu>();
        ASSERT_TRUE(menu);
        ASSERT_EQ(menu->socialButton->Object().Active(), guilds || leaderboards);
        // With both turned off there is no button to press, and the hidden button was all there is
        // to check.
        if (!guilds && !leaderboards) continue;
        // The news are opened first, so that the jump to the leaderboard has something to leave.
        menu->Goto(MenuPlace::News, {});
        menu->Goto(MenuPlace::Leaderboard, {});
        EXPECT_FALSE(menu->tabs->CurrentTab()) << "the news are left";
        home.Press(*menu->socialButton);
        home.Run(1);
        auto* screen = home.Find<ScreenSocial>();
        ASSERT_TRUE(screen);
        // Each feature that is on counts as 1, so both together give two tabs and one alone gives
        // one.
        EXPECT_EQ(screen->tabsArea->Children().size(), size_t{guilds} + size_t{leaderboards});
        // The guilds come first where they are on. Only without them is the leaderboard the page
        // that is seen at once.
        EXPECT_EQ(home.Find<LeaderboardsPanel>() != nullptr, !guilds);
    }
}

// The division that he needs is seen without reading.
TEST(Menus, ALockedArenaShowsTheDivisionThatOpensIt) {
    const CapturedLog log;
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    std::vector<ArenaPanelUi*> arenas;
    home.Find<MainMenu>()->Object().FindAll(arenas);
    // A new profile is expected to have at least one locked arena, and the first that is found is
    // looked at.
    const auto locked = std::ranges::find_if(
        arenas, [](const ArenaPanelUi* arena) { return arena->LockedContainer->Active(); });
    ASSERT_NE(locked, arenas.end());
    EXPECT_EQ((*locked)->DivisionRequirementImage->GetSprite(),
              home.engine.ui.icons->Find("division-copper-2"));
}

// Copies of a card get dearer with each one that is bought. Who cannot pay is told, and loses
// nothing.
TEST(Menus, CardsInTheShopGetDearer) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    home.Press(*menu->shopButton);
    auto* offer = home.Wait<ShopItemCardRotation>();
    ASSERT_TRUE(offer);
    // He gets exactly the price, so the first card leaves him with 0 and the second cannot be
    // paid.
    home.Profile().Monies.Set(kCogs, offer->priceUi->Amount());
    const int price = offer->priceUi->Amount();
    home.Press(*offer->buyButton);
    home.Run(12);  // the card is shown
    EXPECT_EQ(home.Profile().Monies.Get(kCogs), 0);
    EXPECT_GT(offer->priceUi->Amount(), price);
    // Points into the profile, so the last line sees the copies as they are after the second try.
    const CharacterCardTO* bought =
        home.Profile().CharacterCards.FindCardTo(offer->cardUi->CharCard());
    ASSERT_TRUE(bought);
    const int copies = bought->numCards;
    // Now he has nothing left: a dialog has to come up, and the number of copies stays.
    home.Press(*offer->buyButton);
    home.Run(1);
    EXPECT_TRUE(home.Get<RootUI>().Dialogs().HasDialog());
    EXPECT_EQ(bought->numCards, copies);
}

TEST(Menus, TheShopSaysWhenNoCardIsLeftToBuy) {
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    for (auto& card : home.Profile().Record().cards->cards) {
        // Written straight into the record before the shop is opened, since the shop chooses its
        // offers by it. The highest level depends on how the card is levelled.
        card->level = GetMaxCardLevel(card->template_()->leveling());
    }
    home.Press(*menu->shopButton);
    home.Run(1);
    const auto* shop = home.Find<ScreenShop>();
    ASSERT_TRUE(shop);
    EXPECT_FALSE(home.Find<ShopItemCardRotation>());
    EXPECT_TRUE(shop->allAtBestMessage->Active());
    EXPECT_FALSE(shop->noItemsMessage->Active());

    // He has fallen back below the division of a card that he already owns.
    home.Profile().CharacterCards.Add(home.Profile().Config().GetCharacterCardById(5), 1);
    // Goes to another tab and back, so that the shop is opened anew and takes notice of the added
    // card.
    menu->Goto(MenuPlace::Heroes, {});
    home.Run(1);
    home.Press(*menu->shopButton);
    home.Run(1);
    shop = home.Find<ScreenShop>();
    ASSERT_TRUE(shop);
    EXPECT_FALSE(home.Find<ShopItemCardRotation>());
    EXPECT_FALSE(shop->allAtBestMessage->Active()) << "one can still get better";
    EXPECT_TRUE(shop->noItemsMessage->Active());
    menu->Goto(MenuPlace::Shop, home.Profile().Monies.PremiumCurrency());
    home.Run(0.5);
    // The box speaks only of the weapons that are in it. So it may say this although the message
    // for all cards is hidden because of the one just added.
    EXPECT_EQ(home.Find<ShopItemGachaBox>()->boxUi->descTxt->Text(),
              "You have all its weapons at their best already.");
}

TEST(Menus, TheShopListsAVideoWhileThereIsOne) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    const CurrencyTemplate* gems = home.Profile().Monies.PremiumCurrency();
    menu->Goto(MenuPlace::Shop, gems);
    home.Run(1);
    // Off, on and off again, since the offer also has to vanish after it has been there.
    for (const bool isReady : {false, true, false}) {
        home.Get<VideoAdsHelper>().DebugReady = isReady;
        home.Run(0.1);
        menu->Goto(MenuPlace::Shop, gems);  // as the button beside the gems does
        EXPECT_EQ(home.Find<ShopItemVideoAd>() != nullptr, isReady);
    }
}

TEST(Menus, TheGameAsksBeforeItCloses) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    const Application& application = home.engine.application;
    // The first button refuses and the second agrees. Refusing comes first, as the wish to quit
    // has to be still unspoken for it.
    for (const size_t answer : {0, 1}) {
        home.Press(*menu->quitButton);
        home.Run(1);
        EXPECT_FALSE(application.QuitAsked());
        auto* dialog = home.Find<BasicDialog>();
        ASSERT_TRUE(dialog);
        home.Press(*dialog->buttons[answer]);
        home.Run(1);
        EXPECT_EQ(application.QuitAsked(), answer == 1);
    }
}

// The drawer goes with the finger, gives a little at its end, and what is in it rests while it is
// closed.
TEST(Menus, TheDrawerFollowsTheFinger) {
    const CapturedLog log;
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    auto* drawer = home.Find<SideBarDragger>();
    ASSERT_TRUE(drawer);
    const UiRect& panel = *drawer->Object().Get<UiRect>();
    const float closed = panel.AnchoredPosition().x;
    const SceneObject& content = *drawer->Contents[0];
    // Without the limit the panel goes on past its open place, but less and less: a pull of 20
    // brings it to 15.8, one of 50 to 25.6, and one of 200 only to 37.5.
    for (const auto& [pulled, goes] : {std::pair(20, 15.8f), {50, 25.6f}, {200, 37.5f}}) {
        drawer->SetAnchorX(static_cast<float>(pulled), false);
        EXPECT_NEAR(panel.AnchoredPosition().x, goes, 0.05f);
    }
    // With the limit the same pull of 200 ends at 0, which is the open place.
    drawer->SetAnchorX(200, true);
    EXPECT_EQ(panel.AnchoredPosition().x, 0);
    drawer->CloseImmediately();
    EXPECT_FALSE(content.Active());

    const auto corners = drawer->dragAreas[1]->Get<UiRect>()->WorldCorners();
    // These two corners lie opposite each other, so half their sum is the middle of the handle. It
    // is measured with the drawer closed, because that is where both drags begin.
    const glm::vec2 handle = glm::vec2(corners[0] + corners[2]) * 0.5f;
    const auto drag = [&](glm::vec2 from, float way) {
        using Kind = WindowEvent::Kind;
        auto& events = home.engine.input.incoming;
        events.push_back({.kind = Kind::PointerDown, .position = from});
        // Ten moves with a frame after each, so a way of 300 goes in steps of 30 and the drawer
        // can follow.
        for (int step = 1; step <= 10; ++step) {
            const glm::vec2 place = from + glm::vec2(way * static_cast<float>(step) / 10, 0);
            events.push_back({.kind = Kind::PointerMove, .position = place});
            home.Frame();
        }
        // What is in the drawer has to be awake as soon as the finger pulls, and not only when it
        // is open.
        EXPECT_TRUE(content.Active());
        events.push_back({.kind = Kind::PointerUp, .position = from + glm::vec2(way, 0)});
        home.Run(1);
    };
    drag(handle, 30);  // too little: it goes back
    EXPECT_FALSE(drawer->IsOpen());
    EXPECT_FALSE(content.Active());
    drag(handle, 300);
    EXPECT_TRUE(drawer->IsOpen());
    EXPECT_EQ(panel.AnchoredPosition().x, 0);
    // A mere press on the handle, without a pull, closes the open drawer.
    home.Press(*drawer->dragAreas[1]->Get<UiRect>());
    home.Run(1);
    EXPECT_FALSE(content.Active());
    EXPECT_EQ(panel.AnchoredPosition().x, closed);

    // The drawer is the first thing over a screen that the key for "back" closes.
    home.Press(*home.Find<MainMenu>()->heroesButton);
    home.Run(1);
    // Now there is a screen below the drawer, so one stroke of the key has two things that it
    // could close.
    drawer->Open();
    home.Run(1);
    home.Hold(Key::Escape, true);
    home.Run(1);
    EXPECT_FALSE(drawer->IsOpen());
    // The key has closed the drawer alone; the screen below it stays.
    EXPECT_TRUE(home.Find<ScreenHeroes>());
}

}  // namespace
}  // namespace grindle
