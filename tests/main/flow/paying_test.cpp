// Every button of the menus that costs something: it takes what was seen, once, or nothing.
#include <gtest/gtest.h>

#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"
#include "config/transfer/profile_inventory.h"
#include "gameui/boxes/gacha_box_dialog.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/gems/choose_gem_dialog.h"
#include "gameui/gems/gem_sockets.h"
#include "gameui/money/convert_from_premium_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "menus/arenas/main_arena_select_button.h"
#include "menus/boosters/boosts_list.h"
#include "menus/boosters/choose_booster_dialog.h"
#include "menus/heroes/hero_dialog_cards.h"
#include "menus/heroes/main_hero_button.h"
#include "menus/heroes/screen_hero.h"
#include "menus/shop/shop_item_card_rotation.h"
#include "menus/shop/shop_item_gacha_box.h"
#include "menus/tournaments/knock_out_tournament_dialog.h"
#include "menus/tournaments/tournament_button.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_level.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// A button and the symbol that shows its price. Both point into the open screen and are not owned.
// A null button means that none was found.
struct Button {
    ButtonSymbol* button = nullptr;
    const CurrencySymbol* price = nullptr;
};

// Somebody who could buy a bit of everything.
struct Customer : Home {
    Customer() {
        // The menu has to be there before the profile is filled.
        Wait<MainMenu>();
        PlayerProfile& profile = Profile();
        const auto& hero = *profile.Heroes.GetHeroes()[0]->template_();
        RewardingGroup ignored(profile);
        // The cap is raised before the experience is added, so that the cap does not cut the 5,000
        // points short.
        profile.Heroes.AddedHeroXpCap(hero, 100'000);
        profile.Heroes.AddHeroXP(hero, 5'000, ignored);
        profile.Level.TryLevelUp(&ignored);
        profile.CharacterCards.Add(profile.CharacterCards.CardTOs()[0]->template_(), 10);
        profile.Arenas.DebugSetAllChest();
        // Enough for the offers below. The paying test sets both amounts itself, first too low and
        // then high again.
        profile.Monies.Set(kCogs, 20'000);
        profile.Monies.Set(kGems, 5'000);
    }
    // Presses a button and hands back the T that the press should bring up, so that the ways below
    // can be written as chains of such steps.
    template <class T>
    T* PressAndWait(const Component& button) {
        Press(button);
        return Wait<T>(3);
    }
    void OpenHero() {
        PressAndWait<ScreenHero>(*PressAndWait<MainHeroButton>(*Menu().heroesButton));
    }
    MainMenu& Menu() { return *Find<MainMenu>(); }
    RootUI& Ui() { return Get<RootUI>(); }

    static constexpr uint32_t kCogs = 1;
    static constexpr uint32_t kGems = 2;
};

// --- The ways to the buttons

Button FindWeapon(Customer& player) {
    // Only some cards of the hero carry an upgrade button, and the first that does is taken.
    // Without one the empty Button fails the assertion in the test.
    player.OpenHero();
    std::vector<CharacterCardUi*> cards;
    player.Find<HeroDialogCards>()->Object().FindAll(cards);
    for (CharacterCardUi* card : cards) {
        if (card->External_UpgradeBtn) return {card->External_UpgradeBtn, card->upgradeCost};
    }
    return {};
}
Button FindPerk(Customer& player) {
    player.OpenHero();
    // The perks are on the second tab, and the run gives it time to open before the panel is
    // searched.
    player.Find<ScreenHero>()->tabs->SetTab(1);
    player.Run(1);
    const auto* perk = player.Find<GemPanel>();
    return {perk->buyButtons[0], perk->buyCurrencies[0]};
}
Button FindCard(Customer& player) {
    const auto* offer = player.PressAndWait<ShopItemCardRotation>(*player.Menu().shopButton);
    return {offer->buyButton, offer->priceUi};
}
Button FindBox(Customer& player) {
    // Goes to the shop by signal instead of by its button, as the signal can carry the currency
    // whose tab is wanted.
    const ScreenLaunchData gems = player.Profile().Config().GetCurrencyById(Customer::kGems);
    player.scopes.Scene()->Get<GotoTabSignal>().Dispatch(MenuPlace::Shop, gems);
    const auto* offer = player.Wait<ShopItemGachaBox>(3);
    const auto* box = player.PressAndWait<GachaBoxDialog>(*offer->boxUi->buyButtons[0]);
    return {box->buyBtn, box->costSymbol};
}
Button FindWaitForChest(Customer& player) {
    player.Profile().Arenas.DebugSkipAllChestTimes(3'050);
    // Lets frames pass after the change of the chest times, before the button for skipping is
    // looked up.
    player.Run(0.1);
    const auto* arena = player.Find<MainArenaSelectButton>();
    const auto* chest = player.PressAndWait<GachaBoxDialog>(*arena->SkipChestButon);
    return {chest->buyBtn, chest->costSymbol};
}
Button FindRune(Customer& player) {
    const auto* sockets = player.PressAndWait<GemSockets>(*player.Menu().profileButton);
    const auto* dialog =
        player.PressAndWait<ChooseGemDialog>(*sockets->Object().FindFirst<GemUi>()->UseButton);
    // The sockets behind the dialog are GemUi as well, so the search is kept to the holder of the
    // dialog. Otherwise it could find a socket instead of a rune for sale.
    const auto* rune = dialog->gemsHolder->FindFirst<GemUi>();
    return {rune->buyButtons[0], rune->buyCurrencies[0]};
}
Button FindBooster(Customer& player) {
    const auto* slot = player.Find<BoosterUi>();
    const auto* dialog = player.PressAndWait<ChooseBoosterDialog>(*slot->UseButton);
    // Slot and offers share the type BoosterUi, so only the holder of the offers is searched.
    const auto* offer = dialog->offersHolder->FindFirst<BoosterUi>();
    return {offer->buyButtons[0], offer->buyCurrencies[0]};
}
Button FindEntry(Customer& player) {
    const auto* card = player.Find<TournamentButton>();
    const auto* dialog = player.PressAndWait<KnockOutTournamentDialog>(*card->Button);
    // The button belongs to the dialog, but its price is shown by the panel inside.
    return {dialog->enrolBtn, dialog->panel->enrolCost};
}

struct Offer {
    const char* name;
    Button (*find)(Customer&);
};
// A new button that costs something needs a finder and a row here. The name ends up in the name of
// the test, so it must be unique and made of letters and digits only.
const Offer kOffers[] = {{"weapon", FindWeapon},   {"perk", FindPerk},          {"card", FindCard},
                         {"box", FindBox},         {"chest", FindWaitForChest}, {"rune", FindRune},
                         {"booster", FindBooster}, {"tournament", FindEntry}};

// What was taken from the player; what a box gives back does not count.
struct Payments : Live {
    // Listens from here on, so changes made before the construction do not count.
    explicit Payments(PlayerMonies& monies)
        : changes(monies.Changed, Bind<&Payments::OnChanged>(this)) {}
    void OnChanged(const CurrencyTemplate&, int now, int before) {
        // Only drops are noted: from 20,000 to 19,700 adds 300, and a rise adds nothing.
        if (now < before) amounts.push_back(before - now);
    }
    std::vector<int> amounts;
    // Declared after the amounts, so the list exists before the connection is made and is still
    // there when it ends.
    Connection changes;
};

class Paying : public testing::TestWithParam<Offer> {
  protected:
    // The log comes before the player, so it is still there while the player is torn down.
    const CapturedLog log;
    Customer player;
};
INSTANTIATE_TEST_SUITE_P(Menus, Paying, testing::ValuesIn(kOffers),
                         [](const auto& offer) { return std::string(offer.param.name); });

TEST_P(Paying, TakesWhatWasSeenAndOnlyOnce) {
    // The price is read from the screen before the press, and the payment is later compared with
    // what was shown, not with the config.
    const Button offer = GetParam().find(player);
    ASSERT_TRUE(offer.button && offer.button->Object().Active());
    PlayerMonies& monies = player.Profile().Monies;
    const uint32_t currency = offer.price->Currency()->id;
    const int price = offer.price->Amount();
    ASSERT_GT(price, 0);

    // The order matters where the price is in gems: for 300 gems they go to 0 and then to 299.
    // Where it is in cogs, the gems stay at 0, so the missing cogs cannot be bought with them.
    monies.Set(Customer::kGems, 0);
    monies.Set(currency, price - 1);
    // Made after the amounts were lowered, or those drops would look like payments.
    const Payments payments(monies);
    player.Press(*offer.button);
    player.Run(1);
    QZBaseDialog* refusal = player.Ui().Dialogs().CurrentDialog();
    ASSERT_TRUE(refusal) << "the player is told";
    refusal->Close();
    player.Run(1);
    EXPECT_TRUE(payments.amounts.empty());

    // For a price of 300 gems they go from 299 to 5,000 and then to 20,000. Both are rises, so the
    // list stays empty until the press.
    monies.Set(Customer::kGems, 5'000);
    monies.Set(currency, 20'000);
    player.PressAtOnce(*offer.button, 5);
    // Five presses at once must leave a single entry: a second payment would make the list longer,
    // and another price would change its number.
    EXPECT_EQ(payments.amounts, std::vector{price});
}

// Who presses "Sell" once too often keeps the rune that he wears.
TEST(Selling, AsksBeforeTheLastRuneInUseGoes) {
    CapturedLog log(LogLevel::Warn);
    Customer player;
    PlayerInventory& runes = player.Profile().Inventory;
    const GemTemplate& oak = *player.Profile().Config().GetGearGemById("rune-oak");
    const GemSocketTemplate& socket = *player.Profile().Config().gemSockets.front();
    // Two runes of one kind, with one of them worn. The first sale leaves the worn one, and only
    // the next sale touches it.
    runes.Add(oak);
    runes.Add(oak);
    runes.SetActiveGem(socket, 0, oak);
    const auto worn = [&] {
        const GemChain* chain = runes.GetActiveGemChain(&socket);
        return chain && !chain->gems.empty();
    };
    const auto* sockets = player.PressAndWait<GemSockets>(*player.Menu().profileButton);
    const auto* dialog =
        player.PressAndWait<ChooseGemDialog>(*sockets->Object().FindFirst<GemUi>()->UseButton);
    // Collects the offers afresh at each call, since a sale can change them, and picks the rune by
    // the address of its template. Gives null if the rune is not offered or if no question comes
    // up.
    const auto sell = [&]() -> BasicDialog* {
        std::vector<GemUi*> offers;
        dialog->gemsHolder->FindAll(offers);
        const auto used = std::ranges::find(offers, &oak, &GemUi::Gem);
        return used == offers.end() ? nullptr : player.PressAndWait<BasicDialog>(*(*used)->SellBtn);
    };
    EXPECT_FALSE(sell()) << "he has another one";
    // Button 1 refuses and button 0 agrees. Refusing has to come first, because agreeing takes the
    // rune away and leaves nothing to ask about.
    for (const size_t answer : {1, 0}) {
        BasicDialog* question = sell();
        ASSERT_TRUE(question);
        EXPECT_TRUE(worn());
        player.Press(*question->buttons[answer]);
        player.Run(1);
        EXPECT_EQ(worn(), answer == 1);
    }
    EXPECT_EQ(log.Take(), "");
}

// The player may be elsewhere, or gone, before he has said whether he wants to change gems.
TEST(LateAnswers, AreSafe) {
    const CapturedLog log;
    for (const bool isSessionOver : {false, true}) {
        Customer player;
        const Button offer = FindPerk(player);
        PlayerMonies& monies = player.Profile().Monies;
        // One cog short, so that the press leads to the offer to change gems instead of to the
        // perk.
        monies.Set(Customer::kCogs, offer.price->Amount() - 1);
        auto* question = player.PressAndWait<ConvertFromPremiumDialog>(*offer.button);
        ASSERT_TRUE(question);
        if (isSessionOver) {
            // What was found before the restart belongs to the old session, so this branch uses
            // neither the question nor the monies again.
            player.scopes.App()->Get<StartUp>().ForceRestart();
            player.Wait<MainMenu>();
        } else {
            player.Menu().Goto(MenuPlace::Arenas, {});
            player.Run(2);
            EXPECT_FALSE(player.Find<ScreenHero>());
            const Payments payments(monies);
            // The question was opened on the hero screen, which is gone by now, and is still
            // answered. Five presses must make one exchange and one purchase, not five.
            player.PressAtOnce(*question->buySym, 5);
            player.Run(2);
            EXPECT_EQ(payments.amounts.size(), 2U) << "gems for cogs, and those for the perk";
        }
        EXPECT_TRUE(player.Find<MainMenu>());
    }
}

}  // namespace
}  // namespace grindle
