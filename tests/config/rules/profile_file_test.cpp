/*
 * Checks the name under which a profile is saved, and that its secrets stay out of the saved
 * bytes. TakeSecrets runs before the profile is written and RestoreSecrets after it is read, so
 * the caller must keep the secrets in between.
 */
#include "config/rules/profile_file.h"

#include <gtest/gtest.h>

#include "config/transfer/match.h"
#include "support/record.h"

namespace grindle {
namespace {

TEST(ProfileFile, IsNamedByTheConfigurationIfThatIsAName) {
    // An empty name, or one with a dot, slash, colon or space, gives way to "sav2".
    for (const auto& [configured, name] : {std::pair{"", "sav2"},
                                           {"save_3-b", "save_3-b"},
                                           {"../sav", "sav2"},
                                           {"a/b", "sav2"},
                                           {"C:x", "sav2"},
                                           {"a b", "sav2"}}) {
        const auto settings =
            With<Settings>([&](auto& made) { made.profileSavePath = configured; });
        EXPECT_EQ(ProfileSaveName(&settings, ""), name) << configured;
    }
    EXPECT_EQ(ProfileSaveName(nullptr, "Linux"), "sav2Linux");
}

TEST(ProfileFile, HoldsNoSecrets) {
    PlayerProfileTO profile;
    profile.basicInfo.Make().name = "Ada";
    profile.basicInfo->ruvel = "secret";
    profile.activeMatch.Make().matchJoinInfo.Make().authPayload = Bytes{0x73, 0x65};
    // TakeSecrets changes what it is given, so the original is kept for the comparison at the end.
    PlayerProfileTO saved = profile;
    const ProfileSecrets secrets = TakeSecrets(saved);
    const Bytes bytes = saved.ToBytes();
    // One search covers both secrets, since the name "Ada" does not contain "se".
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()).find("se"), std::string::npos);

    Box<PlayerProfileTO> loaded = FromBytes<PlayerProfileTO>(bytes);
    RestoreSecrets(*loaded, secrets);
    EXPECT_TRUE(Equal(*loaded, profile));
}

}  // namespace
}  // namespace grindle
