#include "meta/profile/user_profile_auto_save.h"

#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/platform/developer_run.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void UserProfileAutoSave::Inject(Container& scope) {
    scope.Get(user_, device_);
    pause_ = Connection(scope.Get<PauseResumeOrRestartSignal>(),
                        Bind<&UserProfileAutoSave::OnPause>(this));
}

void UserProfileAutoSave::OnPause(PauseResumeOrRestart state) {
    if (state == PauseResumeOrRestart::Paused) SaveIfRequired();
}

void UserProfileAutoSave::OnUpdate() {
    if (!user_ || !user_->IsLoaded()) return;
    user_->Profile.FollowClock();
    if (IsDeveloperRun()) LookForUnmarkedChanges();
    if (!user_->Dirty() && !device_->HasChanged()) return;
    if (saveCountDown_ <= 0) saveCountDown_ = SECONDS_BEFORE_SAVE;
    saveCountDown_ -= GetEngine().time.realDelta;
    if (saveCountDown_ <= 0) SaveIfRequired();
}

void UserProfileAutoSave::LookForUnmarkedChanges() {
    lookCountDown_ -= GetEngine().time.realDelta;
    if (lookCountDown_ > 0) return;
    lookCountDown_ = SECONDS_BEFORE_SAVE;
    unmarked_.Look(user_->Profile);
}

void UserProfileAutoSave::SaveIfRequired() {
    saveCountDown_ = 0;
    if (!user_) return;
    device_->Save();
    if (user_->Dirty()) user_->Save();
}

}  // namespace grindle
