#pragma once

#include <functional>
#include <string>

#include "config/social/alliances.h"

namespace grindle {

// Makes guilds up, so that developers can try the screens without a service.
struct MockAllianceTOsGenerator {
    // Changes each guild, or member, that was made up.
    static inline std::function<void(AllianceTO&)> PopulateMockAllianceOverride;
    static inline std::function<void(AllianceMemberTO&)> PopulateMockMemberOverride;

    static AllianceTO CreateMockAlliance();
    static List<Box<AllianceTO>> CreateMockAlliances(int count);
    static AllianceMemberTO CreateFakeMember(const std::string& allianceId);
    // Makes members; a negative count stands for some.
    static List<Box<AllianceMemberTO>> CreateFakeMembers(int count, const std::string& allianceId);
};

}  // namespace grindle
