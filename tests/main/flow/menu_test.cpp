// What players do between matches, with clicks as they do it.
#include <gtest/gtest.h>

#include <algorithm>

#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "menus/heroes/hero_dialog_cards.h"
#include "menus/heroes/main_hero_button.h"
#include "menus/shop/shop_item_card_rotation.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

constexpr uint32_t kCogs = 1;

// The large one among the cards of a hero.
CharacterCardUi* FindDetails(const Component& screen) {
    std::vector<CharacterCardUi*> cards;
    screen.Object().FindAll(cards);
    const auto found = std::ranges::find_if(
        cards, [](const CharacterCardUi* card) { return card->External_UpgradeBtn; });
    return found == cards.end() ? nullptr : *found;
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
    const CharacterCardTO& card = *cards.CardTOs()[0];
    cards.Add(card.template_(), 10);
    home.Press(*hero);
    auto* weapons = home.Wait<HeroDialogCards>();
    ASSERT_TRUE(weapons);
    CharacterCardUi* details = FindDetails(*weapons);
    ASSERT_TRUE(details);
    ASSERT_EQ(details->CharCard(), card.template_());
    const int cogs = home.Profile().Monies.Get(kCogs);
    const int copies = card.numCards;
    const int price = details->upgradeCost->Amount();
    for (int click = 0; click < 5; ++click) home.Press(*details->External_UpgradeBtn);
    EXPECT_EQ(card.level, 2);
    EXPECT_EQ(home.Profile().Monies.Get(kCogs), cogs - price);
    EXPECT_EQ(card.numCards, copies - 2);
    // The next level is offered once the player has seen this one.
    home.Run(6);
    EXPECT_TRUE(details->External_UpgradeBtn->Object().Active());
    EXPECT_NE(details->upgradeCost->Amount(), price);
}

// Each copy costs more than the one before. Who cannot pay is told, and loses nothing.
TEST(Menus, CardsInTheShopGetDearer) {
    const CapturedLog log;
    Home home;
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    home.Press(*menu->shopButton);
    auto* offer = home.Wait<ShopItemCardRotation>();
    ASSERT_TRUE(offer);
    home.Profile().Monies.Set(kCogs, offer->priceUi->Amount());
    const int price = offer->priceUi->Amount();
    home.Press(*offer->buyButton);
    home.Run(12);  // the card is shown
    EXPECT_EQ(home.Profile().Monies.Get(kCogs), 0);
    EXPECT_GT(offer->priceUi->Amount(), price);
    const CharacterCardTO* bought =
        home.Profile().CharacterCards.FindCardTo(offer->cardUi->CharCard());
    ASSERT_TRUE(bought);
    const int copies = bought->numCards;
    home.Press(*offer->buyButton);
    home.Run(1);
    EXPECT_TRUE(home.program.scopes.Session()->Get<RootUI>().Dialogs().HasDialog());
    EXPECT_EQ(bought->numCards, copies);
}

}  // namespace
}  // namespace grindle
