#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "config/root/settings.h"
#include "config/transfer/profile.h"

namespace grindle {

// The name of the save file: the configuration's, if that can be nothing but a name, else "sav2".
// Computers add their platform to it, phones add nothing.
std::string ProfileSaveName(const Settings* settings, std::string_view platform);

// What of a profile is neither written into its file nor uploaded, but kept in the protected store
// of the platform: whoever has it can pass for the player.
struct ProfileSecrets {
    std::string ruvel;                 // of the account
    std::optional<Bytes> authPayload;  // of the match to come back to
};

// Moves them out of the copy that is about to be saved. Files of older versions still hold some.
ProfileSecrets TakeSecrets(PlayerProfileTO& profile);
// Puts them back where the profile has a place for them.
void RestoreSecrets(PlayerProfileTO& profile, const ProfileSecrets& secrets);

}  // namespace grindle
