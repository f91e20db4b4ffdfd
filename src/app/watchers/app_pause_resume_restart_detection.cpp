/*
 * Measures how long the player was away, by hidden window or by missing input, and marks the
 * session as old when that reaches the configured limit. OnPaused and Look both feed OnReturned,
 * which restarts nothing itself. BeginAnewIfOld later uses up the mark and asks for the restart.
 */
#include "app/watchers/app_pause_resume_restart_detection.h"

#include <cmath>

#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/scopes/scopes.h"
#include "app/settings/device_settings.h"
#include "app/signals/scene_signals.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"

namespace grindle {

void AppPauseResumeRestartDetection::Inject(Container& app) {
    app.Get(scopes_, gameConfig_, restart_, device_);
    deployment_ = app.Find<const AppConfig>();
    paused_ = Connection(GetEngine().application.Paused,
                         Bind<&AppPauseResumeRestartDetection::OnPaused>(this));
}

void AppPauseResumeRestartDetection::OnPaused(bool paused) {
    // A repeated state is dropped, so a resume without a pause before it does not read an empty
    // pausedTime_.
    if (paused == pausedTime_.has_value()) return;
    const Ticks now = clock->SinceBoot();
    if (paused) {
        pausedTime_ = now;
        Logger::Info("APP: Pausing");
        return Dispatch(PauseResumeOrRestart::Paused);
    }
    // Emptied before the signal goes out, so IsAway() is already false for whoever hears Resumed.
    const Ticks away = now - *std::exchange(pausedTime_, std::nullopt);
    OnReturned(away);
    Logger::Info("APP: Resuming after", std::lround(std::chrono::duration<double>(away).count()),
                 "seconds");
    Dispatch(PauseResumeOrRestart::Resumed);
}

void AppPauseResumeRestartDetection::Look() {
    const Ticks now = clock->SinceBoot();
    if (scopes_->HasSession() && session_.lock() != scopes_->Session()) {
        // What he knows of the services is new, even if he has not touched anything since.
        session_ = scopes_->Session();
        touchedTime_ = now;
    }
    if (!GetEngine().input.HasNews()) return;
    // The first input has no earlier time to compare with and counts as no absence.
    OnReturned(now - touchedTime_.value_or(now));
    touchedTime_ = now;
}

void AppPauseResumeRestartDetection::OnReturned(Ticks away) {
    const auto& settings = gameConfig_->Data().Settings;
    // Without settings the limit is -1, and a limit of 0 or less turns the check off. With 600, an
    // absence of 599 seconds passes and one of 600 is too long.
    const std::chrono::seconds limit(settings ? settings->restartAppOnResumeSecs : -1);
    const bool isOld = limit.count() > 0 && away >= limit && HasServices();
    if (isOld && scopes_->HasSession()) oldSession_ = scopes_->Session();
}

bool AppPauseResumeRestartDetection::HasServices() const {
    return deployment_ && !deployment_->GAME_SERVICE_URL.empty() && !device_->OfflineMode.Get();
}

bool AppPauseResumeRestartDetection::BeginAnewIfOld() {
    Look();  // a key is heard before the updates
    const std::shared_ptr<Container> old = oldSession_.lock();
    // The mark serves one call, and a session that has been replaced since does not restart its
    // successor.
    oldSession_.reset();
    if (!old || old != scopes_->Session()) return false;
    Logger::Warn("APP: Paused for too long, restarting");
    // Sent before the restart is asked for, so that the old session's services still hear it.
    Dispatch(PauseResumeOrRestart::Restarting);
    restart_->Dispatch();
    return true;
}

// Each scope has a signal of its own, so that its services hear it as long as they live.
void AppPauseResumeRestartDetection::Dispatch(PauseResumeOrRestart state) const {
    scopes_->App()->Get<PauseResumeOrRestartSignal>().Dispatch(state);
    if (scopes_->HasScene()) scopes_->Scene()->Get<PauseResumeOrRestartSignal>().Dispatch(state);
    if (scopes_->HasSession()) {
        scopes_->Session()->Get<PauseResumeOrRestartSignal>().Dispatch(state);
    }
}

}  // namespace grindle
