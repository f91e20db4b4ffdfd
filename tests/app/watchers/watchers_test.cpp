// Watchers of a run: whether the player is there, how the last run has ended, and what nobody has
// handled.
#include <gtest/gtest.h>

#include "app/app_installer.h"
#include "app/config/config.h"
#include "app/constants/app_config.h"
#include "app/errors/error_handling.h"
#include "app/errors/error_texts.h"
#include "app/scopes/scopes.h"
#include "app/settings/device_settings.h"
#include "app/signals/scene_signals.h"
#include "app/watchers/app_crash_detection.h"
#include "app/watchers/app_exceptions_catcher.h"
#include "app/watchers/app_pause_resume_restart_detection.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/gl/graphics_error.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/threads/thread.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

// One run of the app on a test clock. The store comes from outside, so two runs built over the
// same store, one after the other, show what the second finds of the first.
class WatchedRun : public Live {
  public:
    explicit WatchedRun(SettingsStore& store) : device_(store, store) {
        // Takes the place of showing an incident: its message goes to told, a line for each, so
        // tests can compare both text and order.
        scopes.App()->Get<ErrorHandling>().ShowIncident = [this](const ErrorIncident& incident) {
            told += incident.DebugMessage + "\n";
        };
    }
    // The clock is set before the injection, so a watcher that reads the time as soon as it has
    // its services already gets test time.
    template <class Watcher>
    Watcher& Watch() {
        Container& app = *scopes.App();
        auto& watcher = app.Object()->Add<Watcher>();
        watcher.clock = &clock;
        app.Inject(static_cast<Component&>(watcher));
        return watcher;
    }
    template <class Service>
    Service& Get() {
        return scopes.App()->Get<Service>();
    }
    void Hear(Container& scope) {
        scope.Get<PauseResumeOrRestartSignal>().Add(Bind<&WatchedRun::OnState>(this));
    }
    // The number of the state picks the letter, so the string has to follow the order of the enum.
    void OnState(PauseResumeOrRestart state) { heard += "pr!"[static_cast<int>(state)]; }

    MemoryResources resources;
    Config config{resources};
    AppConfig deployment;
    Prototypes prototypes{resources};
    Engine engine;
    TestClock clock;
    std::string told;
    std::string heard;

  private:
    DeviceSettings device_;

  public:
    // Stands after the members its installers use. Members are built in this order and destroyed
    // in reverse, so config, prototypes and device_ are there before the app can bind them and
    // outlive it.
    Scopes scopes{engine,
                  [this](Container& app) {
                      InstallApp(app, resources, config, prototypes);
                      app.BindInstance(device_);
                      app.BindInstance(std::as_const(deployment));
                      app.BindSingle<RestartSignal>();
                      app.BindSingle<AppExceptionsCatcher>();
                  },
                  [](Container& session) { InstallScope(session); }};
};

TEST(Watchers, TellWhenThePlayerGoesAndComesBack) {
    struct Case {
        int limit;
        double secondsAway;
        const char* heard;  // by app and session
        std::string services = "https://game";
    };
    // Below 0 there is no restart however long the player is away; with 600 it comes at exactly
    // 600 seconds, not at 599.9; without a service address it does not come.
    const Case cases[] = {
        {-1, 100'000, "pprr"},
        {600, 599.9, "pprr"},
        {600, 600, "pprr!!"},
        {600, 600, "pprr", ""},
    };
    for (const Case& c : cases) {
        const CapturedLog log;
        SettingsStore store;
        WatchedRun run(store);
        const auto rules = std::make_shared<GameConfig>();
        rules->Settings.Make().restartAppOnResumeSecs = c.limit;
        run.config.Game.Set(rules);
        run.deployment.GAME_SERVICE_URL = c.services;
        auto& watcher = run.Watch<AppPauseResumeRestartDetection>();
        run.Hear(*run.scopes.App());
        run.Hear(*run.scopes.Session());
        // Each state is sent twice and must be told once. The second pause comes when secondsAway
        // have already passed: if it began the count anew, the time away would be 0 and the third
        // case would hear no restart. The hours taken from setAhead must not count either.
        for (const bool paused : {true, true, false, false}) {
            run.engine.application.Paused.Dispatch(paused);
            run.clock.passed =
                std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(c.secondsAway));
            run.clock.setAhead -= std::chrono::hours(1);
        }
        watcher.BeginAnewIfOld();  // the menu is there
        // The second call must add nothing: "!!" is one restart, heard by app and session.
        watcher.BeginAnewIfOld();
        EXPECT_EQ(run.heard, c.heard) << c.limit << " " << c.secondsAway;
    }
}

TEST(Watchers, FindTheTrailOfARunThatHasCrashed) {
    const CapturedLog log;
    enum End { Orderly, Killed, Paused, CannotDraw };
    struct Case {
        End end;
        int secondsLater;
        const char* screens;
    };
    const Case cases[] = {
        {Orderly, 10, ""},
        {Killed, 10, "init>menu>shop"},
        {Killed, 601, ""},
        {Paused, 10, ""},
        {CannotDraw, 10, "init>menu>shop>CRASH_dueto_GRAPHICS"},
    };
    for (const Case& c : cases) {
        SettingsStore store;
        std::string left;
        {
            WatchedRun run(store);
            run.Watch<AppCrashDetection>();
            // The empty name must leave no mark: the trail is init>menu>shop.
            for (const char* screen : {"menu", "", "shop"}) {
                run.Get<ScreenChangedSignal>().Dispatch({screen});
            }
            if (c.end == CannotDraw) {
                // Asked for only so that the catcher exists before the engine reports.
                run.Get<AppExceptionsCatcher>();
                run.engine.Report("Picture", std::make_exception_ptr(GraphicsError("no shader")));
                EXPECT_TRUE(run.engine.application.QuitAsked());
            }
            if (c.end == Paused) {
                run.Get<PauseResumeOrRestartSignal>().Dispatch(PauseResumeOrRestart::Paused);
            }
            // A killed process tidies nothing up, but this run is destroyed at the brace below. So
            // its trail is copied while it lives, and put back afterwards for the killed case.
            if (c.end == Killed || c.end == Paused) left = store.GetString("SessionScreens");
        }
        if (c.end == Killed) {
            store.SetString("SessionScreens", left);
            store.SetString("SessionStartTimestamp", "1700000000000");
        }
        WatchedRun next(store);
        // The killed cases differ in this alone: 10 seconds later the trail tells of a crash, 601
        // seconds later it is too old.
        next.clock.passed = std::chrono::seconds(c.secondsLater);
        auto& crashes = next.Watch<AppCrashDetection>();
        const auto crash = crashes.PopQueuedCrash();
        EXPECT_EQ(crash ? crash->screens : "", c.screens) << c.end;
        // Whatever was found, the new run has begun a trail of its own.
        EXPECT_EQ(store.GetString("SessionScreens"), "init");
    }
}

TEST(Watchers, MakeIncidentsOfWhatNobodyHandles) {
    const CapturedLog log;
    SettingsStore store;
    WatchedRun run(store);
    run.Get<AppExceptionsCatcher>();
    // The lambda must stay without captures: it is a temporary, gone after this statement, while
    // its routine goes on in RunFrame and throws there.
    run.engine.tasklets.StartTasklet([]() -> Routine {
        co_await NextFrame{};
        throw Error("a routine");
    }());
    Thread([](std::stop_token) { throw Error("a thread"); }).Join();
    run.engine.RunFrame(0.02);
    // Expected to leave no line in told, unlike the two errors before it.
    run.engine.Report("Audio", std::make_exception_ptr(Error("invalid seek position")));
    EXPECT_EQ(run.told, "a thread (Thread)\na routine (Routine)\n");
    run.told.clear();
    run.engine.Report("Frame", std::make_exception_ptr(FileError("IOException: Cannot write")));
    EXPECT_TRUE(IsWriteError(run.told)) << run.told;
}

}  // namespace
}  // namespace grindle
