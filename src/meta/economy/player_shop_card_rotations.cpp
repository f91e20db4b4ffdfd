/*
 * Offers a card in each shop place and sells copies of it until the clock starts a new rotation.
 * The saved records share one start time. A lookup compares it with the clock first, and a new
 * start drops all records, so no reference to one may be kept for long. A place without a record
 * draws a card by rarity weight from those that the player can use. Purchases find their record
 * again by the id of the place.
 */
#include "meta/economy/player_shop_card_rotations.h"

#include <algorithm>

#include "config/meta/arenas.h"
#include "config/meta/shop.h"
#include "config/root/settings.h"
#include "config/rules/boxes.h"
#include "config/rules/money.h"
#include "config/rules/prices.h"
#include "config/transfer/profile_inventory.h"
#include "engine/math/chance.h"
#include "foundation/logging/logger.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/card_drop.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

const ShopCardRotationsConfig* RotationsOf(const PlayerProfile& profile) {
    const auto& meta = profile.Config().metaConfig;
    return meta ? meta->shopCardRotations.Get() : nullptr;
}

const CharacterCardRarityTemplate* RarityOf(const CharacterCardTemplate* card) {
    return card && card->leveling() ? card->leveling()->rarity() : nullptr;
}

// Null means that the card cannot be sold: FindCandidates passes it over and GetCostAmountToBuy
// answers 0.
const Money* BasePriceOf(const CharacterCardTemplate* card) {
    const CharacterCardRarityTemplate* rarity = RarityOf(card);
    return rarity && Exists(rarity->shopRotationBasePrice.Get())
               ? rarity->shopRotationBasePrice.Get()
               : nullptr;
}

}  // namespace

std::chrono::milliseconds PlayerShopCardRotations::TimeLeftToNextRotation() const {
    const ShopCardRotationsConfig* config = RotationsOf(Profile());
    if (!config || config->cycleDurationMsecs <= 0) return std::chrono::days(1);
    // With a start at 10,000, a cycle of 5,000 and the clock at 12,000, 3,000 ms are left. The
    // result is negative when the cycle has run out and no lookup has moved the start yet.
    return std::chrono::milliseconds(Read().rotatedTime + config->cycleDurationMsecs -
                                     Profile().NowMs());
}

void PlayerShopCardRotations::EnsureTimeValid() {
    const int64_t rotated = Read().rotatedTime;
    const int64_t start = GetRotationStart(RotationsOf(Profile()), rotated, Profile().NowMs());
    if (start == rotated) return;
    // The counts of copies bought vanish with the records, so a new rotation does not carry on the
    // raised prices.
    Data().rotatedTime = start;
    Data().items.clear();
}

const PlayerShopCardRotationTO* PlayerShopCardRotations::Find(std::string_view shopItemId) const {
    const auto& items = Read().items;
    const auto found = std::ranges::find_if(
        items, [&](const auto& item) { return item->shopItem_id == shopItemId; });
    return found == items.end() ? nullptr : found->Get();
}

const PlayerShopCardRotationTO& PlayerShopCardRotations::FindRotationTo(
    const CardRotationShopItemTemplate& shopItem) {
    EnsureTimeValid();
    if (const PlayerShopCardRotationTO* found = Find(shopItem.id)) return *found;
    PlayerShopCardRotationTO drawn;
    drawn.shopItem_id = shopItem.id;
    // A null card is stored as well, so a place that found nothing stays empty until the next
    // rotation.
    drawn.SetCard(FindNextRandomCard());
    // It is saved, or a restart would draw anew.
    return *Data().items.emplace_back(std::move(drawn));
}

// Cards that the player can use and that no other place offers.
std::vector<const CharacterCardTemplate*> PlayerShopCardRotations::FindCandidates() const {
    // A player who fell below the start of his division keeps what is unlocked there: 380 trophies
    // in a division that starts at 400 count as 400.
    const TrophyDivision* division = Profile().Arenas.TrophiesDivision();
    const int trophies =
        std::max(Profile().Monies.Trophies(), division ? division->minTrophies : 0);
    std::vector<const CharacterCardTemplate*> candidates;
    for (const auto* card : Profile().ConfigCache().AllCharacterCards) {
        const bool isOffered = std::ranges::any_of(
            Read().items, [&](const auto& item) { return item->card_id == card->id; });
        // The price test also ensures the rarity that FindNextRandomCard reads without a test of
        // its own.
        if (!isOffered && BasePriceOf(card) && !Profile().CharacterCards.IsAtBest(*card) &&
            Profile().Heroes.OwnsHero(*card->entity()) && IsUnlockedAt(*card, trophies)) {
            candidates.push_back(card);
        }
    }
    return candidates;
}

// The weight of a rarity counts once for each of its cards: three cards of weight 10 beside one of
// weight 20 make a total of 50, 30 of it for the three.
const CharacterCardTemplate* PlayerShopCardRotations::FindNextRandomCard() const {
    const auto* chosen = ChooseFromWeight(
        FindCandidates(),
        [](const CharacterCardTemplate& card) { return RarityOf(&card)->shopRotationWeight; },
        [&](int64_t total) { return DrawPlace(Profile().Random(), total); });
    if (!chosen) Logger::Info("The shop found no card to offer.");
    return chosen;
}

const CurrencyTemplate* PlayerShopCardRotations::GetCurrencyToBuy(
    const PlayerShopCardRotationTO& rotation) const {
    const Money* price = BasePriceOf(rotation.card());
    return price ? price->currency() : nullptr;
}

int PlayerShopCardRotations::GetCostAmountToBuy(const PlayerShopCardRotationTO& rotation) const {
    const CharacterCardTemplate* card = rotation.card();
    const Money* price = BasePriceOf(card);
    // Nobody pays for another copy of a card that he has at its best.
    if (!price || Profile().CharacterCards.IsAtBest(*card)) return 0;
    return GetRotationPrice(RotationsOf(Profile()), price->amount, rotation.timesBought);
}

Purchase PlayerShopCardRotations::BuyCard(const PlayerShopCardRotationTO& rotation) {
    const CharacterCardTemplate* card = rotation.card();
    Money price;
    price.SetCurrency(GetCurrencyToBuy(rotation));
    price.amount = GetCostAmountToBuy(rotation);
    // This also stops a null card, before its label is read below.
    if (price.amount < 1) return {};
    // The functions below keep copies, for the record may be gone by the time they run.
    const std::string place = rotation.shopItem_id;
    Purchase purchase(&price, card->idLabel, "weapon",
                      [this, place, card](RewardingGroup& rewards) {
                          for (auto& item : Data().items) {
                              if (item->shopItem_id == place) ++item->timesBought;
                          }
                          RewardsSystem::RewardCharacterCard(card, 1, rewards);
                      });
    // The offer may have changed, or have been bought, while a dialog was open.
    purchase.IsOffered = [this, place, card, amount = price.amount] {
        // If the rotation has ended, this empties the list and Find returns null. Comparing the
        // amount refuses an offer whose price has risen through another purchase.
        EnsureTimeValid();
        const PlayerShopCardRotationTO* now = Find(place);
        return now && now->card_id == card->id && GetCostAmountToBuy(*now) == amount;
    };
    return purchase;
}

void PlayerShopCardRotations::CorrectTimes(const ClockStep& step) {
    const int64_t rotated = Read().rotatedTime;
    // A start of 0 is no time yet and must stay 0.
    if (rotated > 0) Data().rotatedTime = step.Correct(rotated);
}

}  // namespace grindle
