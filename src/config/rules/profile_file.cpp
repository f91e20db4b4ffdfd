/*
 * Names the save file and moves secrets out of a profile and back. TakeSecrets leaves the fields
 * empty behind it, and RestoreSecrets fills the same ones. Both pass over basic info or an active
 * match that the profile lacks.
 */
#include "config/rules/profile_file.h"

#include <algorithm>
#include <utility>

#include "config/transfer/match.h"

namespace grindle {
namespace {

MatchJoinInfoTO* ActiveMatch(PlayerProfileTO& profile) {
    return profile.activeMatch ? profile.activeMatch->matchJoinInfo.Get() : nullptr;
}

}  // namespace

std::string ProfileSaveName(const Settings* settings, std::string_view platform) {
    const auto belongsInName = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
               c == '-' || c == '_';
    };
    std::string name = settings ? settings->profileSavePath : "";
    // Letters, digits, '-' and '_' leave no room for folders or extensions: "a/b" falls back to
    // "sav2". The platform is appended unchecked.
    if (name.empty() || !std::ranges::all_of(name, belongsInName)) name = "sav2";
    return name.append(platform);
}

ProfileSecrets TakeSecrets(PlayerProfileTO& profile) {
    ProfileSecrets secrets;
    if (profile.basicInfo) secrets.ruvel = std::exchange(profile.basicInfo->ruvel, {});
    if (MatchJoinInfoTO* match = ActiveMatch(profile)) {
        secrets.authPayload = std::exchange(match->authPayload, std::nullopt);
    }
    return secrets;
}

// Overwrites what the profile holds, even with empty secrets.
void RestoreSecrets(PlayerProfileTO& profile, const ProfileSecrets& secrets) {
    if (profile.basicInfo) profile.basicInfo->ruvel = secrets.ruvel;
    if (MatchJoinInfoTO* match = ActiveMatch(profile)) match->authPayload = secrets.authPayload;
}

}  // namespace grindle
