#pragma once

namespace grindle {

class PlayerProfile;
class VideoAdsHelper;
struct CurrencyTemplate;
struct ShopItemTemplate;

// Whether the shop shows an offer now.
bool IsOffered(const ShopItemTemplate& item, PlayerProfile& profile, const VideoAdsHelper& videos);
// Whether an offer brings the currency, where the shop is opened for it.
bool BringsCurrency(const CurrencyTemplate& currency, PlayerProfile& profile,
                    const VideoAdsHelper& videos);

}  // namespace grindle
