#include "meta/profile/unmarked_changes.h"

#include "foundation/logging/logger.h"
#include "meta/profile/player_profile.h"
#include "protostore/records/record_walk.h"

namespace grindle {

void UnmarkedChanges::Look(PlayerProfile& profile) {
    if (!profile.IsLoaded()) return;
    Box<PlayerProfileTO> now = profile.PopulateToTO();
    now->clock = nullptr;  // goes on by itself
    if (profile_.Get() == &profile && changes_ == profile.Changes) {
        const std::string field = FindDifference(*seen_, *now);
        constexpr const char* kLost = "Changed without MarkDirty, so nothing saves it:";
        if (!field.empty()) Logger::Error(Logger::CreateErrorHash(kLost), kLost, field);
    }
    profile_ = Weak(&profile);
    seen_ = std::move(now);
    changes_ = profile.Changes;
}

}  // namespace grindle
