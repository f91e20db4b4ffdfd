#include <gtest/gtest.h>

#include "config/ui/menu.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "menus/shop/shop_item_video_ad.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/player_monies.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// A service with a single video.
struct OneVideo : IVideoAds {
    bool IsRewardedVideoReady() const override { return isReady; }
    void ShowRewardedVideo(const std::string&, const std::string&, Ended done) override {
        isReady = false;
        ended = std::move(done);
    }
    bool isReady = true;
    Ended ended;
};

TEST(Videos, TheShopIsCoveredWhileOneRunsAndOffersNoneWithoutAnother) {
    const CapturedLog log;
    OneVideo service;
    Home home;
    auto& startUp = home.scopes.App()->Get<StartUp>();
    startUp.Launch = [&service, openMenu = startUp.Launch](Container& session) {
        session.Install([&] { session.BindInstance<IVideoAds>(service); });
        openMenu(session);
    };
    startUp.ForceRestart();
    ASSERT_TRUE(home.Wait<MainMenu>());
    constexpr uint32_t kGems = 2;
    home.Find<MainMenu>()->Goto(MenuPlace::Shop, home.Profile().Monies.PremiumCurrency());
    auto* offer = home.Wait<ShopItemVideoAd>(3);
    ASSERT_TRUE(offer);
    const int gems = home.Profile().Monies.Get(kGems);
    home.PressAtOnce(*offer->videoUi->watchBtn, 5);
    home.Run(0.5);
    const GameRootUI& root = home.Get<RootUI>().GameUi();
    EXPECT_TRUE(root.InteractionLocked());
    ASSERT_TRUE(service.ended);
    service.ended(VideoAdCompleteStatus::Finished);
    home.Run(2);
    EXPECT_GT(home.Profile().Monies.Get(kGems), gems);
    EXPECT_FALSE(root.InteractionLocked());
    EXPECT_FALSE(home.Find<ShopItemVideoAd>());
}

}  // namespace
}  // namespace grindle
