/*
 * Runs a long random series of purchases, rewards, starts, sales and waits on one player and
 * checks after each that his balances and selected cards are still valid. Every purchase is also
 * checked by itself: a refusal must leave the profile equal, and a success must take exactly its
 * price. At intervals the profile is saved and loaded, which must not alter it, and less often the
 * content changes beneath it. ASSERT leaves only the function it stands in, so the main loop asks
 * for fatal failures itself.
 */
#include <gtest/gtest.h>

#include <functional>

#include "config/meta/gear_levels.h"
#include "config/meta/shop.h"
#include "config/rules/joining.h"
#include "config/transfer/match.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_shop_card_rotations.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_heroes.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

// Somebody who presses every button, in any order, for years.
struct RandomOperationsTest : testing::Test {
    RandomOperationsTest() {
        const auto more = TesselJson::Deserialize<GameConfig>(R"({
          "boosters": [
            {"id": "battles", "battlesCount": 3, "prices": [{"currency_id": 1, "amount": 10}]},
            {"id": "hour", "lifeTimeMs": 3600000, "prices": [{"currency_id": 2, "amount": 1}]}
          ],
          "gachaBoxes": [
            {"id": "cheap", "prices": [{"currency_id": 1, "amount": 40}], "openDurationMsecs": 600000,
             "cardsCount": 6, "cardsUsingUserDivision": true, "outputSetIds": ["set"]},
            {"id": "dear", "prices": [{"currency_id": 2, "amount": 5}, {"currency_id": 5, "amount": 1}],
             "reward": {"monies": [{"currency_id": 1, "amount": 300}]}}
          ],
          "gachaPrizes": [
            {"id": "gold", "gachaSetId": "set", "weight": 3,
             "reward": {"monies": [{"currency_id": 1, "amount": 70}]}},
            {"id": "gem", "gachaSetId": "set", "weight": 1,
             "reward": {"monies": [{"currency_id": 2, "amount": 2}]}}
          ]
        })");
        // These lists are replaced, not extended, so the operations draw only from the entries
        // above.
        session.content.boosters = more->boosters;
        session.content.gachaBoxes = more->gachaBoxes;
        session.content.gachaPrizes = more->gachaPrizes;
        shopItem.id = "place";
        session.Start();
        // Has to follow every Start, since the listener is attached to the profile of that
        // session.
        Listen();
    }

    PlayerProfile& Profile() { return session.Profile(); }
    int Draw(int below) { return chance.Range(0, below); }
    template <class Records>
    const auto& Any(const Records& records) {
        // The list must not be empty, as there would be no index to draw.
        return *records[Draw(static_cast<int>(records.size()))];
    }

    // The first change of money tells what was really paid.
    struct Payments : Live {
        void On(const CurrencyTemplate& currency, int now, int before) {
            // Later changes are passed over because a reward can bring money in the same purchase:
            // "dear" takes 5 gems and then gives 300 of currency 1. The difference is positive for
            // a payment, so 20 to 15 is noted as 5.
            if (!first) first = std::pair(currency.id, before - now);
        }
        std::optional<std::pair<uint32_t, int>> first;
    } payments;
    void Listen() { Profile().Monies.Changed.Add(Bind<&Payments::On>(&payments)); }

    void Buy(const Purchase& purchase) {
        const PlayerProfileTO before = Profile().PopulateToTO();
        // Rewards and sales between purchases reach the same listener and would otherwise be taken
        // for the payment.
        payments.first.reset();
        if (!TryPurchase(Profile(), purchase)) {
            ++refused;
            ASSERT_TRUE(Equal(Profile().PopulateToTO(), before))
                << "refused, yet something changed";
        } else if (purchase.Price.amount > 0) {
            // Free purchases are left out, since a price of 0 changes no balance and the listener
            // hears nothing.
            ++bought;
            ASSERT_EQ(payments.first,
                      std::pair(*purchase.Price.currency_id, purchase.Price.amount));
        }
    }

    void Operate() {
        PlayerProfile& profile = Profile();
        const GameConfig& config = profile.Config();
        RewardingGroup rewards(profile);
        const auto& card = Any(config.characterCards);
        const auto& gem = Any(config.gearGems);
        // Some draws go too far on purpose: a price index of 0 to 2 where a box has one or two
        // prices, or a step of -20 to 20 that could take trophies below zero. Such calls have to
        // be refused or clamped, not avoided here.
        const std::function<void()> operations[] = {
            [&] { Buy(profile.CharacterCards.Upgrade(card)); },
            [&] { Buy(profile.Inventory.Buy(Any(config.gachaBoxes), Draw(3))); },
            [&] { Buy(profile.Inventory.Buy(gem, Draw(2))); },
            [&] { Buy(profile.Inventory.BuyPerk(gem, 0)); },
            [&] { Buy(profile.Boosters.Buy(Any(config.boosters), 0)); },
            [&] { Buy(profile.TimedGachas.PayToSkip(Draw(3))); },
            [&] {
                const auto& offer = profile.ShopCardRotations.FindRotationTo(shopItem);
                Buy(profile.ShopCardRotations.BuyCard(offer));
            },
            [&] { profile.Boosters.StartBooster(Any(config.boosters)); },
            [&] { profile.Boosters.IncrementBattleCount(); },
            [&] { profile.TimedGachas.TryAdd(Any(config.gachaBoxes)); },
            [&] { profile.TimedGachas.InteractWithIndex(Draw(3)); },
            [&] { profile.CharacterCards.SetCardSelected(card); },
            [&] { profile.Heroes.AddHeroXP(*card.entity(), Draw(20), rewards); },
            [&] { profile.Monies.SetTrophies(profile.Monies.Trophies() + Draw(41) - 20); },
            [&] {
                // Sell throws for a gem that is not in store, which would end the whole run.
                if (profile.Inventory.GetStoredGem(&gem)) profile.Inventory.Sell(gem);
            },
            [&] {
                if (!profile.Inventory.GetStoredGem(&gem)) return;
                profile.Inventory.SetActiveGem(Any(config.gemSockets), Draw(3), gem);
            },
            [&] { profile.Inventory.ClearActiveGem(Any(config.gemSockets), Draw(3)); },
            [&] {
                Money money;
                money.currency_id = 1 + Draw(2);
                money.amount = Draw(60);
                RewardsSystem::RewardMoney(money, nullptr, rewards);
            },
            [&] { session.Pass(std::chrono::minutes(Draw(60))); },
        };
        operations[Draw(std::size(operations))]();
        rewards.GetCollatedSteps();
    }

    void Check() {
        for (const auto& currency : Profile().Config().currencies) {
            const int balance = Profile().Monies.Get(currency->id);
            ASSERT_GE(balance, 0);
            // A maximum of 0 or less means no ceiling; ChangeContent sets 0 at times.
            ASSERT_TRUE(currency->max <= 0 || balance <= currency->max);
        }
        std::map<uint32_t, int> selected;
        for (const auto& owned : Profile().CharacterCards.CardTOs()) {
            // Adding false still creates the hero's entry with 0, so a hero without any selected
            // card is found below as well as one with two. Cards whose template is gone are left
            // out.
            if (owned->template_()) selected[*owned->template_()->entity_id] += owned->selected;
        }
        for (const auto& [hero, count] : selected) ASSERT_EQ(count, 1) << "hero " << hero;
    }

    // Saving by itself is only on here: after each opened box it would take too long.
    void Save() {
        session.device.AutoSaveEnabled.Set(true);
        ASSERT_TRUE(session.User().Save());
        session.device.AutoSaveEnabled.Set(false);
    }
    void Restart() {
        Save();
        const PlayerProfileTO saved = Profile().PopulateToTO();
        session.Start();
        Listen();
        // The content is the same before and after, so loading has nothing to correct and must
        // give back an equal profile.
        ASSERT_TRUE(Equal(Profile().PopulateToTO(), saved));
        session.log.Take();
    }

    // Prices, ceilings, levels, cards and places for runes come and go with downloads.
    void ChangeContent() {
        // Start loads what was saved last, so anything done since then would be lost without this.
        Save();
        auto& content = session.content;
        // 0 to 1000 in steps of 200. A ceiling below the present balance forces loading to cut it.
        content.currencies[0]->max = 200 * Draw(6);
        content.gachaBoxes[0]->prices[0]->amount = 10 + Draw(90);
        // The other list lacks the last entry, so each call takes the top level and the last card
        // away or brings them back.
        content.playerLevels.swap(otherLevels);
        content.characterCards.swap(otherCards);
        auto& cardLevels = content.characterCardLeveling[0]->levels;
        // Leaves two or three levels, the third being a copy of the second, so an owned card can
        // stand above the highest level.
        cardLevels.resize(2 + Draw(2), cardLevels[1]);
        for (auto& gem : content.gearGems) {
            // A rune that is already placed may no longer fit its socket after this.
            for (uint32_t& socket : gem->sockets_id) socket = 1 + static_cast<uint32_t>(Draw(2));
        }
        session.Start();
        Listen();
        // Equality with the saved profile can not be asked here, because loading may have to cut
        // what the new content forbids. The result must only be fit for a match.
        ASSERT_TRUE(IsFair(Profile().CreateWorldPlayerTO(), Profile().Config()))
            << "nobody would play with him";
    }

    TestSession session;
    Chance chance{20};
    CardRotationShopItemTemplate shopItem;
    // Copied from session.content, so session has to be declared before these two lists.
    List<Box<PlayerLevelTemplate>> otherLevels{session.content.playerLevels.begin(),
                                               session.content.playerLevels.end() - 1};
    List<Box<CharacterCardTemplate>> otherCards{session.content.characterCards.begin(),
                                                session.content.characterCards.end() - 1};
    int bought = 0, refused = 0;
};

TEST_F(RandomOperationsTest, NeverLoseGiveAwayOrForgetAnything) {
    for (int i = 1; i <= 100'000 && !HasFatalFailure(); ++i) {
        Operate();
        Check();
        // The reload is compared before the content changes in the same round, so a difference can
        // not be blamed on new content.
        if (i % 500 == 0) Restart();
        if (i % 5000 == 0) ChangeContent();
    }
    // Without these counts the test would also pass if nearly all purchases went the same way.
    EXPECT_GT(bought, 1000);
    EXPECT_GT(refused, 1000);
}

}  // namespace
}  // namespace grindle
