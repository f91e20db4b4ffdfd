/*
 * Proves that questions which are repeated all the time get their answers without a heap
 * allocation. It sets up a session with a timed box that is being opened, puts all the questions
 * into one lambda and runs that twice. The second round has to give the same sum as the first and
 * leave the HeapCalls counter where it was.
 */
#include <gtest/gtest.h>

#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "config/meta/shop.h"
#include "config/root/settings.h"
#include "foundation/text/char_array.h"
#include "meta/ads/player_video_ads.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_shop_card_rotations.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/profile/player_level.h"
#include "meta/profile/player_roosters.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"
#include "support/heap_calls.h"

namespace grindle {
namespace {

// Screens ask for balances, prices and badges in each frame.
TEST(SteadyAnswers, AllocateNothing) {
    TestSession session;
    session.content.gachaBoxes.emplace_back(TesselJson::Deserialize<GachaBoxTemplate>(
        R"({"id": "hour", "openDurationMsecs": 3600000})"));
    session.content.Settings->videoAdsSettings = TesselJson::Deserialize<VideoAdsSettings>(
        R"({"restrictionAmount": 2, "restrictionDurationMsecs": 86400000})");
    session.Start();
    session.Profile().VideoAds.VideoAdWatched();
    const auto& ads = session.Scope().Get<VideoAdsHelper>();
    // Lives outside the lambda and is only cleared there, so both rounds write into the same
    // buffer.
    CharArray text;
    PlayerProfile& profile = session.Profile();
    CardRotationShopItemTemplate shopItem;
    profile.Inventory.Add(*profile.Config().GetGearGemById("rune"));
    const PlayerTimedGachaBoxTO* box =
        profile.TimedGachas.TryAdd(*profile.Config().GetGachaBoxeById("hour"));
    // Starts the countdown, so that the price to skip is asked for a box that is waiting.
    profile.TimedGachas.InteractWithIndex(0);
    const EntityTemplate& hero = session.Hero(1);
    // One sum takes in the answers, so a number that changes between the rounds shows in the
    // comparison.
    const auto ask = [&] {
        int sum = profile.Monies.Get(1u) + profile.Monies.Trophies() + profile.Level.Xp();
        sum += profile.Arenas.TrophiesDivision()->minTrophies;
        sum += profile.Monies.GetPremiumConversion(session.Currency(1u), 50);
        sum += profile.TimedGachas.GetPayToSkipPrice(*box);
        sum += profile.ShopCardRotations.GetCostAmountToBuy(
            profile.ShopCardRotations.FindRotationTo(shopItem));
        sum += profile.CharacterCards.GetRoosterCount(&hero) +
               profile.CharacterCards.GetRoosterCount(nullptr);
        sum += profile.Inventory.GetGemRoosterCount() + profile.Boosters.GetRoosterCount();
        text.Clear();
        ads.GetTimeToNext(text);
        return sum + profile.Roosters.Search(PlayerRoosters::GetQueryForAllPerks());
    };
    // This round is not counted, so whatever is built on first use may still allocate here.
    const int first = ask();
    const int before = HeapCalls();
    // The check lies between the two readings of the counter, so it must not allocate either while
    // it passes.
    EXPECT_EQ(ask(), first);
    EXPECT_EQ(HeapCalls() - before, 0);
}

}  // namespace
}  // namespace grindle
