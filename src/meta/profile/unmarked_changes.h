#pragma once

#include <string>

#include "config/transfer/profile.h"
#include "foundation/core/live.h"

namespace grindle {

class PlayerProfile;

// Finds what a rule has changed in the profile without a MarkDirty: nothing would save it, and the
// player loses it when he leaves. For developers and tests.
class UnmarkedChanges {
  public:
    // Called now and then. An error names the field that has changed since the last time.
    void Look(PlayerProfile& profile);
    // The same field, or an empty text.
    std::string Find(PlayerProfile& profile);

  private:
    Weak<PlayerProfile> profile_;  // each session has one of its own
    Box<PlayerProfileTO> seen_;
    int changes_ = 0;
};

}  // namespace grindle
