/*
 * Keeps a copy of the record from the last look and compares it with the present one. Each look
 * renews the copy, so a difference is reported once.
 */
#include "meta/profile/unmarked_changes.h"

#include <utility>

#include "foundation/logging/logger.h"
#include "meta/profile/player_profile.h"
#include "protostore/records/record_walk.h"

namespace grindle {

void UnmarkedChanges::Look(PlayerProfile& profile) {
    constexpr const char* kLost = "Changed without MarkDirty, so nothing saves it:";
    const std::string field = Find(profile);
    if (!field.empty()) Logger::Error(Logger::CreateErrorHash(kLost), kLost, field);
}

std::string UnmarkedChanges::Find(PlayerProfile& profile) {
    if (!profile.IsLoaded()) return {};
    // The clock goes on by itself. Looking saves nothing, so the record keeps the one saved last.
    Box<PlayerClockTO> saved = profile.Record().clock;
    Box<PlayerProfileTO> now = profile.PopulateToTO();
    profile.Record().clock = std::move(saved);
    now->clock = nullptr;
    // Only a record of the same profile with the same count can be judged. One marked change in
    // between hides unmarked ones made beside it.
    const bool isUnmarked = profile_.Get() == &profile && changes_ == profile.Changes;
    std::string field = isUnmarked ? FindDifference(*seen_, *now) : "";
    profile_ = Weak(&profile);
    seen_ = std::move(now);
    changes_ = profile.Changes;
    return field;
}

}  // namespace grindle
