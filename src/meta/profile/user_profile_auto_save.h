#pragma once

#include "app/signals/pause_resume_or_restart_signal.h"
#include "engine/objects/component.h"
#include "foundation/signals/connection.h"
#include "meta/profile/unmarked_changes.h"

namespace grindle {

class DeviceSettings;
class UserProfile;

// Saves the profile and the settings a second after they have changed, together with whatever
// changes in that second, when the player leaves the program, and when the session ends.
class UserProfileAutoSave : public Component {
  public:
    static constexpr float SECONDS_BEFORE_SAVE = 1;

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override { SaveIfRequired(); }

    void SaveIfRequired();

  private:
    void OnPause(PauseResumeOrRestart state);
    void LookForUnmarkedChanges();

    Connection pause_;
    UserProfile* user_ = nullptr;
    DeviceSettings* device_ = nullptr;
    float saveCountDown_ = 0;
    float lookCountDown_ = 0;
    UnmarkedChanges unmarked_;
};

}  // namespace grindle
