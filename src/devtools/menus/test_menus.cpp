// Crashes, memory and the tools that test this device: the entries under "test".
#include <chrono>
#include <thread>

#include "analytics/analytic_event_signal.h"
#include "analytics/analytics.h"
#include "analytics/kinesis/kinesis_firehose_analytics_logger.h"
#include "analytics/loggers/analytics_logger_manager.h"
#include "app/constants/app_config.h"
#include "app/settings/device_settings.h"
#include "devtools/checks/code_performance_tester.h"
#include "devtools/checks/device_farm_test_runner.h"
#include "devtools/console/wendle_console.h"
#include "devtools/menus/debug_console_menus.h"
#include "devtools/menus/udp_test.h"
#include "devtools/samples/sample_scenes.h"
#include "engine/frame/engine.h"
#include "engine/render/gl/graphics_error.h"
#include "engine/render/picture/texture.h"
#include "foundation/core/enum_names.h"
#include "foundation/logging/collector/logstash_logger.h"
#include "foundation/text/number_text.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/news/news_feeds_manager.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void DebugConsoleMenus::RegisterTestMenus() {
    Add("test/app/Logstash", [this] {
        // Find may give null where a service is not there, and the entry then does nothing.
        // Entries that use Get have no such check.
        if (auto* collector = Find<LogstashLogger>()) {
            collector->SendWithStandardFields("Test message from debug console.");
        }
    });
    Add("test/app/NullPointer", [] { ForceCrash(0); });
    // The thread is kept in a member, so it isn't destroyed as soon as the entry returns. The wait
    // of 100 ms passes on that thread and does not hold up the menu.
    Add("test/app/NullPointerThread",
        [this] { crashing_ = Thread([](const std::stop_token&) { ForceCrash(100); }); });
    // Thrown straight from the entry as a GraphicsError, so handlers that tell error types apart
    // meet another type than the one ForceCrash throws.
    Add("test/app/Egl error", [] { throw GraphicsError("[EGL] bla bla bla , please crash me."); });
    Add("test/app/Fill 16mb Mem", [this] { AddJunk16MbMem(); });
    Add("test/app/Fill 256mb Mem", [this] {
        // 16 textures of 16 MB each make the 256, and each of them logs its own line.
        for (int i = 0; i < 16; ++i) AddJunk16MbMem();
    });
}

void DebugConsoleMenus::ForceCrash(int waitMs) {
    // Blocks the calling thread; with 0 it goes on to the throw without a real wait.
    std::this_thread::sleep_for(std::chrono::milliseconds(waitMs));
    Logger::Info("Force crash");
    throw Error("Null reference, as a developer has asked for.");
}

void DebugConsoleMenus::AddJunk16MbMem() {
    constexpr int kEdge = 2048;
    // 2048 x 2048 pixels at four bytes each are 16,777,216 bytes, which is 16 MB. The member keeps
    // the texture, which would otherwise be freed on return. The number in the log is the count
    // after adding, so it starts at 1.
    junkMemReferences_.push_back(std::make_unique<Texture>(Image(kEdge, kEdge)));
    Logger::Info("Adding junk memory of 16mb, pool id:",
                 "memtest_" + std::to_string(junkMemReferences_.size()));
}

void DebugConsoleMenus::RegisterToolMenus() {
    Add("test/Analytics", [this] {
        if (auto* events = Find<AnalyticEventSignal>()) events->Dispatch("test");
    });
    Add("test/AnalyticsJson", [this] {
        // A reference, so that the flip changes the setting itself and not a copy.
        bool& asJson = app_->Get<Analytics>().Logging_LogEventsAsJson;
        asJson = !asJson;
        Logger::Warn("Analytics.Logging_LogEventsAsJson set to", asJson);
    });
    Add("test/AnalyticsSent", [this] {
        auto* stream =
            app_->Get<AnalyticsLoggerManager>().FindLogger<KinesisFirehoseAnalyticsLogger>();
        // FindLogger gives null when there is no such logger, and there are no figures to tell
        // then.
        if (!stream)
            return Logger::Warn("No event is sent anywhere: the deployment names no stream.");
        stream->DebugStats = !stream->DebugStats;
        // The figures so far are logged on both presses, when the reports are turned on and when
        // they are turned off; just the line after this depends on the new state.
        Logger::InfoCh(stream->LogChannel(), "Sent so far:", *stream->Stats());
        if (stream->DebugStats) Logger::InfoCh(stream->LogChannel(), "More follows as it is sent.");
    });
    AddSwitch("test/AppsFlyer", "AppsFlyerEnabled", device_->AppsFlyerEnabled);
    Add("test/DeviceFarmLoc", [this] { TestDeviceFarm("local"); });
    Add("test/DeviceFarmUrl", [this] {
        const std::string& api = app_->Get<const AppConfig>().DEVICE_FARM_TEST_DEBUG_API;
        // An empty setting ends here, so no test run is started without a service to talk to.
        if (api.empty()) return Logger::Warn("GRINDLE_DEVICE_FARM_DEBUG names no service.");
        TestDeviceFarm(api);
    });
    Add("test/UdpTest", [this] {
        Hide();
        app_->Get<UdpTest>().Open();
    });
    Add("test/ChrLoadTest", [this] {
        engine_->scenes.Load(kCharacterLoadTest);
        Hide();
    });
    Add("test/ForgetNews", [this] {
        auto* news = Find<NewsFeedsManager>();
        // Without a news manager nothing has been forgotten, so the restart is left out too.
        // Otherwise the seen marks are reset first and the restart comes after.
        if (!news) return;
        news->SeenPersistance().DebugResetSeen();
        Restart();
    });
    // The test is a coroutine, so it is handed to the tasklet runner instead of being called and
    // waited for here.
    Add("test/CodePerformance",
        [this] { app_->Get<ITaskletRunner>().StartTasklet(TestCodePerformance()); });
}

void DebugConsoleMenus::TestDeviceFarm(const std::string& api) const {
    Hide();
    DeviceFarmTestRunner::Start(*app_, api, false);
}

Routine DebugConsoleMenus::TestCodePerformance() const {
    // Both objects live in the coroutine's frame and so last through the wait below, until the
    // result is logged.
    CodePerformanceTester tester;
    CharArrayPerformanceTester tests;
    tests.RegisterAllTests(tester);
    // Comes after the registration, since just the tests already known can be mixed. A changing
    // order keeps a test from always gaining or losing by its place.
    tester.RandomiseTestSequence(engine_->chance);
    co_await tester.TestRunTask({}, [](const CodePerformanceTester::TestRow& test) {
        Logger::Log(test.Name + " ran " + AddCommasToInt(test.ResultNumCalls) + " times.");
    });
    Logger::Info(tester.GetResult());
}

// A service without videos can be given some, and the other way round.
void DebugConsoleMenus::RegisterVideoAdMenus() {
    // Captures nothing but this, so it can be copied into each of the entries below and outlive
    // this method. All five entries print the same line, whatever their names say.
    const auto tell = [this] {
        if (auto* ads = Find<VideoAdsHelper>()) {
            Logger::Info("Rewarded videos are ready:", ads->IsReady(),
                         "running:", ads->IsRunning());
        }
    };
    for (const char* path :
         {"test/VideoAds/IsSupported", "test/VideoAds/IsInitialized", "test/VideoAds/IsVidReady",
          "test/VideoAds/RewardVidReady", "test/VideoAds/Availability/ShowStatus"}) {
        Add(path, tell);
    }
    const auto play = [this] {
        UserProfile* user = FindUser();
        // Ads are looked up only when there is a user, whose Varnel is passed on below; the one
        // null check thus covers both.
        auto* ads = user ? Find<IVideoAds>() : nullptr;
        if (!ads) return;
        ads->ShowRewardedVideo("", user->Varnel(), [](VideoAdCompleteStatus status) {
            Logger::Info("The video has ended:", NameOf(status));
        });
    };
    Add("test/VideoAds/ShowVid", play);
    Add("test/VideoAds/ShowRewardVid", play);
    const auto set = [this, tell](bool resets) {
        if (auto* ads = Find<VideoAdsHelper>()) {
            // DebugReady has three states: empty means nothing is forced, true and false force an
            // answer. A toggle forces the opposite of what IsReady says now, so a service that is
            // ready gets false. Reset empties it again.
            ads->DebugReady = resets ? std::nullopt : std::optional(!ads->IsReady());
            tell();
        }
    };
    Add("test/VideoAds/Availability/Reset", [set] { set(true); });
    for (const char* path :
         {"test/VideoAds/Availability/TglSupported", "test/VideoAds/Availability/TglInitialized",
          "test/VideoAds/Availability/TglVideoReady",
          "test/VideoAds/Availability/TglRewardedVideoReady"}) {
        // The four toggles share one switch, so using two of them in turn does not set two
        // separate things.
        Add(path, [set] { set(false); });
    }
}

}  // namespace grindle
