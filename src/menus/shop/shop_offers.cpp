/*
 * Decides which shop offers are on show right now and whether one of them would earn a given
 * currency. The concrete type of an offer's template picks the rule that applies to it. The
 * currency check puts its candidates through the same rule, so it can't count an offer that the
 * shop would hide.
 */
#include "menus/shop/shop_offers.h"

#include <algorithm>

#include "config/meta/rewards.h"
#include "config/meta/shop.h"
#include "config/rules/ui_measures.h"
#include "config/transfer/profile_inventory.h"
#include "menus/shop/shop_item_gacha_box.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_shop_card_rotations.h"
#include "meta/economy/requirements.h"
#include "meta/profile/player_profile.h"

namespace grindle {

// Offers may name what newer data no longer have.
bool IsOffered(const ShopItemTemplate& item, PlayerProfile& profile, const VideoAdsHelper& videos) {
    const bool isMet = Requirements::IsRequirementsMet(profile, item.requirement.Get());
    if (const auto* box = dynamic_cast<const GachaBoxShopItemTemplate*>(&item)) {
        // Boxes that the player still has in store keep the offer visible after its requirement
        // stops being met.
        return box->gachaBox() && (isMet || ShopItemGachaBox::CountStored(profile, item) > 0);
    }
    if (const auto* video = dynamic_cast<const VideoAdShopItemTemplate*>(&item)) {
        return video->videoAd() && isMet && videos.IsReady();
    }
    const auto* place = dynamic_cast<const CardRotationShopItemTemplate*>(&item);
    // Kinds without a rule of their own also leave here, so an unmet requirement hides just videos
    // and boxes with none stored.
    if (!place || !isMet) return true;  // a locked one says what opens it
    const auto* card = profile.ShopCardRotations.FindRotationTo(*place).card();
    return card && !profile.CharacterCards.IsAtBest(*card);
}

bool BringsCurrency(const CurrencyTemplate& currency, PlayerProfile& profile,
                    const VideoAdsHelper& videos) {
    return std::ranges::any_of(profile.Config().shopItems, [&](const auto& item) {
        const auto* video = dynamic_cast<const VideoAdShopItemTemplate*>(item.Get());
        const ShopCategoryTemplate* category = item->category();
        // The shop category and the video's reward must both point to this very currency. The null
        // checks stand first, as && stops before the dereferences.
        return video && category && category->relatedCurrency() == &currency && video->videoAd() &&
               OrDefault(video->videoAd()->reward).currency() == &currency &&
               IsOffered(*item, profile, videos);
    });
}

}  // namespace grindle
