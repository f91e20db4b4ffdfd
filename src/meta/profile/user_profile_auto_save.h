#pragma once

#include "engine/objects/component.h"

namespace grindle {

class UserProfile;

// Saves the profile a second after it has changed, together with whatever changes in that second,
// and when its session ends.
class UserProfileAutoSave : public Component {
  public:
    static constexpr float SECONDS_BEFORE_SAVE = 1;

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override { SaveIfRequired(); }

    void SaveIfRequired();

  private:
    UserProfile* user_ = nullptr;
    float saveCountDown_ = 0;
};

}  // namespace grindle
