#pragma once

#include <optional>
#include <string>

#include "app/signals/pause_resume_or_restart_signal.h"
#include "app/signals/screen_changed_signal.h"
#include "engine/objects/component.h"
#include "foundation/platform/clock.h"
#include "foundation/signals/connection.h"

namespace grindle {

class DeviceSettings;
class LogstashLogger;

// Leaves a trail of the screens that the player goes through. Whoever goes away or ends the program
// wipes it, so a start that finds one follows a crash, and reports it.
class AppCrashDetection : public Component {
  public:
    // The last screen of a run that could not draw any more. Its trail stays, although it ends
    // well.
    static constexpr const char* EGL_CRASH_SCREEN_NAME = "CRASH_dueto_GRAPHICS";

    struct Crash {
        int64_t secondsAgo;
        std::string screens;
    };

    void Inject(Container& app) override;
    void OnInjected() override;
    void OnDestroy() override;

    // The last run's crash, for the analytics of the session, which begins later.
    std::optional<Crash> PopQueuedCrash() { return std::exchange(queued_, std::nullopt); }

    const Clock* clock = &SystemClock();

  private:
    void FindCrash();
    Routine Report(Crash crash) const;
    void MarkAppScreen(const std::string& name);
    void OnScreenChanged(const ScreenInfo& screen) { MarkAppScreen(screen.ScreenName); }
    void OnAppPauseResume(PauseResumeOrRestart state);

    DeviceSettings* device_ = nullptr;
    LogstashLogger* collector_ = nullptr;  // the deployment may have none
    Connection screens_;
    Connection pauses_;
    std::optional<Crash> queued_;
    bool cannotDraw_ = false;
};

}  // namespace grindle
