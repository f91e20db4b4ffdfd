/*
 * Finds out at the start whether the last run crashed, from the screens and the time that
 * DeviceSettings keeps. FindCrash has to read and clear the old trail before MarkAppScreen begins
 * a new one, which would overwrite the old time. While the program runs, each named screen extends
 * the trail; a pause or an orderly end clears it. What is left at the next start therefore counts
 * as a crash.
 */
#include "app/watchers/app_crash_detection.h"

#include <exception>

#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/collector/logstash_logger.h"
#include "foundation/logging/logger.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "UI";

std::string MakeErrorStr(const AppCrashDetection::Crash& crash) {
    return "Crash detected! Session was from " + std::to_string(crash.secondsAgo) +
           " seconds ago. Last screens were " + crash.screens;
}

}  // namespace

void AppCrashDetection::Inject(Container& app) {
    app.Get(device_);
    // There may be no collector; Report checks for that and then leaves it at the log.
    app.Find(collector_);
    screens_ =
        Connection(app.Get<ScreenChangedSignal>(), Bind<&AppCrashDetection::OnScreenChanged>(this));
    pauses_ = Connection(app.Get<PauseResumeOrRestartSignal>(),
                         Bind<&AppCrashDetection::OnAppPauseResume>(this));
}

void AppCrashDetection::OnInjected() {
    FindCrash();
    MarkAppScreen("init");
}

void AppCrashDetection::FindCrash() {
    constexpr int64_t kOld = 600;
    const DateTime lastSeen = device_->SessionScreenTimestamp();
    // The time is 0 when none was stored, or none that can be read.
    if (DateTimeToUnixMs(lastSeen) <= 0) {
        return Logger::InfoCh(kChannel, "No previous crash detected");
    }
    const auto ago = std::chrono::duration_cast<std::chrono::seconds>(clock->UtcNow() - lastSeen);
    const Crash crash{ago.count(), device_->SessionScreens.Get()};
    // The crash holds a copy by now. Clearing before the age is checked makes sure that an old
    // trail, too, is told of only once.
    device_->ClearSessionScreens();
    // 600 seconds are still reported; 601 are only logged.
    if (crash.secondsAgo > kOld) {
        return Logger::WarnCh(kChannel, MakeErrorStr(crash) + " - IGNORED.");
    }
    queued_ = crash;
    StartRoutine(Report(crash));
}

Routine AppCrashDetection::Report(Crash crash) const {
    // The routine goes on after FindCrash has returned, which is why it takes the crash by value.
    co_await RealSeconds{1};
    Logger::WarnCh(kChannel, MakeErrorStr(crash));
    if (!collector_) co_return;
    LogFields fields{{"sessionSince", std::to_string(crash.secondsAgo)}};
    // The screens can be empty although a time is there: a pause clears both, and coming back
    // writes only the time.
    if (!crash.screens.empty()) fields["crashedScreen"] = crash.screens;
    collector_->SendWithStandardFields("Hard crash detected", std::move(fields),
                                       ErrorCodes::HardCrash);
}

void AppCrashDetection::MarkAppScreen(const std::string& name) {
    if (name.empty()) return;
    // Once set, this stays for the whole run and keeps OnDestroy from clearing the trail, so the
    // next start finds it.
    cannotDraw_ = cannotDraw_ || name == EGL_CRASH_SCREEN_NAME;
    device_->AddSessionScreen(name, std::chrono::floor<DateTime::duration>(clock->UtcNow()));
    Logger::LogCh(kChannel, "MarkAppScreen " + name);
}

// A program that is ended while nobody looks has not crashed.
void AppCrashDetection::OnAppPauseResume(PauseResumeOrRestart state) {
    if (state == PauseResumeOrRestart::Paused) return device_->ClearSessionScreens();
    // Restarting comes here as well as Resumed; from now on an abrupt end counts as a crash again.
    device_->RefreshScreenTime(std::chrono::floor<DateTime::duration>(clock->UtcNow()));
}

void AppCrashDetection::OnDestroy() {
    // The trail also stays when an exception is on its way through, as that is no orderly end.
    // Without device_ nothing was injected, and there is nothing to clear.
    if (!device_ || cannotDraw_ || std::uncaught_exceptions() > 0) return;
    device_->ClearSessionScreens();
    Logger::LogCh(kChannel, "MarkAppEnded");
}

}  // namespace grindle
