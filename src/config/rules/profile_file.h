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

// The secrets of a profile: neither written into its file nor uploaded, but kept in the protected
// store of the platform, as whoever has them can pass for the player.
struct ProfileSecrets {
    std::string ruvel;                 // of the account
    std::optional<Bytes> authPayload;  // of the match to come back to
};

// Moves secrets out of the copy that is about to be saved. Files of older versions still hold some.
ProfileSecrets TakeSecrets(PlayerProfileTO& profile);
// Puts the secrets back where the profile has a place for them.
void RestoreSecrets(PlayerProfileTO& profile, const ProfileSecrets& secrets);

}  // namespace grindle
