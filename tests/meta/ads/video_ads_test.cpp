/*
 * Checks rewarded videos from the helper down to the player's gems, with a video service that the
 * test drives by hand. ScriptedVideos keeps the callback of each video shown, and a test calls it
 * with the result it wants, late or twice if need be. Content is read when the session starts, so
 * changes to the settings need another Start.
 */
#include <gtest/gtest.h>

#include "config/meta/shop.h"
#include "config/root/settings.h"
#include "foundation/text/char_array.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/player_monies.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

// Videos that end when the test says so.
struct ScriptedVideos : IVideoAds {
    bool IsRewardedVideoReady() const override { return isReady; }
    void ShowRewardedVideo(const std::string&, const std::string&, Ended ended) override {
        // Callbacks stay in the list after they have run, so a test can call one again or reach an
        // older one by its index.
        running.push_back(std::move(ended));
    }
    bool isReady = true;
    std::vector<Ended> running;
};

struct VideoAdsTest : testing::Test {
    VideoAdsTest() {
        // At most two videos in 86400000 ms, which is 24 hours, each for 5 of currency 2.
        session.content.Settings->videoAdsSettings = TesselJson::Deserialize<VideoAdsSettings>(
            R"({"rewardedZone": "gems", "restrictionAmount": 2,
                "restrictionDurationMsecs": 86400000})");
        session.content.videoAds.emplace_back(TesselJson::Deserialize<VideoAdTemplate>(
            R"({"id": "gems", "reward": {"currency_id": 2, "amount": 5}})"));
        auto service = std::make_unique<ScriptedVideos>();
        // The session takes over the service, so the pointer for the test is fetched before the
        // move.
        videos = service.get();
        session.videos = std::move(service);
        session.Start();
    }
    VideoAdsHelper& Ads() { return session.Scope().Get<VideoAdsHelper>(); }
    const VideoAdTemplate* Ad() { return session.Profile().Config().videoAds.front().Get(); }
    int Gems() { return session.Profile().Monies.Get(2u); }
    std::string TimeToNext() {
        CharArray text;
        Ads().GetTimeToNext(text);
        return std::string(text.View());
    }

    TestSession session;
    ScriptedVideos* videos;
};

// The player starts with 20 gems. Each round reports Finished twice but pays 5 once, which gives
// 25 and then 30. A new session keeps both the gems and the used-up limit; 24 hours later he can
// watch again.
TEST_F(VideoAdsTest, PayOnceAndOnlySoManyADay) {
    using enum VideoAdCompleteStatus;
    EXPECT_EQ(TimeToNext(), "(2 Remaining)");
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(Ads().CanWatch(Ad()));
        Ads().ShowRewardedVideo(*Ad());
        EXPECT_FALSE(Ads().CanWatch(Ad())) << "one at a time";
        videos->running.back()(Finished);
        videos->running.back()(Finished);
        EXPECT_EQ(Gems(), 25 + 5 * i);
    }
    EXPECT_FALSE(Ads().CanWatch(Ad()));
    EXPECT_TRUE(TimeToNext().starts_with("(0 Remaining)\nRefreshes in ")) << TimeToNext();
    session.Start();
    EXPECT_EQ(Gems(), 30);
    EXPECT_FALSE(Ads().CanWatch(Ad()));
    session.Pass(std::chrono::hours(24));
    EXPECT_TRUE(Ads().CanWatch(Ad()));
}

// Callbacks 0 to 3 belong to a failed, a skipped, a silent and a finished video. The first three
// use up none of the two allowed, so CanWatch is true again once kLongestVideo has passed. The
// late Finished of number 2 pays nothing, even with number 3 running.
TEST_F(VideoAdsTest, AServiceThatFailsOrSaysNothingIsGivenUp) {
    using enum VideoAdCompleteStatus;
    Ads().ShowRewardedVideo(*Ad());
    videos->running.back()(Failed);
    EXPECT_EQ(session.ui.TakeList().size(), 1u);
    Ads().ShowRewardedVideo(*Ad());
    videos->running.back()(Skipped);
    Ads().ShowRewardedVideo(*Ad());
    session.Pass(VideoAdsHelper::kLongestVideo);
    ASSERT_TRUE(Ads().CanWatch(Ad()));
    Ads().ShowRewardedVideo(*Ad());
    videos->running[2](Finished);
    EXPECT_EQ(Gems(), 20) << "nobody waits for that one any more";
    videos->running[3](Finished);
    EXPECT_EQ(Gems(), 25);
    // One of the two videos is still left, so the refusal comes from the service not being ready.
    videos->isReady = false;
    EXPECT_FALSE(Ads().CanWatch(Ad()));
}

TEST_F(VideoAdsTest, AreTurnedOffByTheGamesData) {
    EXPECT_TRUE(Ads().CanWatch(Ad()));
    session.content.Settings->videoAdsSettings->enabled = false;
    session.Start();
    EXPECT_FALSE(Ads().CanWatch(Ad()));
}

}  // namespace
}  // namespace grindle
