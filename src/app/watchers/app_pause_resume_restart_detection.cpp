#include "app/watchers/app_pause_resume_restart_detection.h"

#include <cmath>

#include "app/config/game_config_handle.h"
#include "app/scopes/scopes.h"
#include "app/signals/scene_signals.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"

namespace grindle {

void AppPauseResumeRestartDetection::Inject(Container& app) {
    app.Get(scopes_, gameConfig_, restart_);
    paused_ = Connection(GetEngine().application.Paused,
                         Bind<&AppPauseResumeRestartDetection::OnPaused>(this));
}

void AppPauseResumeRestartDetection::OnPaused(bool paused) {
    if (paused == pausedTime_.has_value()) return;
    const UtcTime now = clock->UtcNow();
    if (!paused) return OnResumed(now - *std::exchange(pausedTime_, std::nullopt));
    pausedTime_ = now;
    Logger::Info("APP: Pausing");
    Dispatch(PauseResumeOrRestart::Paused);
}

void AppPauseResumeRestartDetection::OnResumed(Ticks away) {
    const double seconds = std::chrono::duration<double>(away).count();
    const auto& settings = gameConfig_->Data().Settings;
    const int limit = settings ? settings->restartAppOnResumeSecs : -1;
    if (limit <= 0 || (seconds >= 0 && seconds < limit)) {
        Logger::Info("APP: Resuming after", std::lround(seconds), "seconds");
        return Dispatch(PauseResumeOrRestart::Resumed);
    }
    if (seconds < 0) {
        Logger::Warn("APP: Time went backwards by", std::lround(seconds * 1000),
                     "ms, restarting due to uncertainty");
    } else {
        Logger::Warn("APP: Paused for", std::lround(seconds), "seconds, restarting");
    }
    Dispatch(PauseResumeOrRestart::Restarting);
    restart_->Dispatch();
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
