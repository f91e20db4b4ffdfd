/*
 * Makes up guilds and members for mocked calls. Random numbers tell them apart, and optional
 * override functions let the caller shape each record.
 */
#include "social/guilds/mock_alliances.h"

#include <random>

namespace grindle {
namespace {

// The upper bound is left out: Draw(2, 20) gives 2 to 19. One generator per thread needs no lock.
// The range must not be empty, so from has to be less than below.
int Draw(int from, int below) {
    thread_local std::mt19937 random(std::random_device{}());
    return std::uniform_int_distribution(from, below - 1)(random);
}

}  // namespace

AllianceTO MockAllianceTOsGenerator::CreateMockAlliance() {
    AllianceTO alliance;
    alliance.id = "Mocked Alliance " + std::to_string(Draw(1000, 10000));
    alliance.memberCount = 1;
    alliance.data.Make().name = alliance.id;
    alliance.data->description = "Description of " + alliance.id;
    // Runs last, so it can replace whatever was set above.
    if (PopulateMockAllianceOverride) PopulateMockAllianceOverride(alliance);
    return alliance;
}

List<Box<AllianceTO>> MockAllianceTOsGenerator::CreateMockAlliances(int count) {
    List<Box<AllianceTO>> alliances;
    for (int i = 0; i < count; ++i) alliances.emplace_back(CreateMockAlliance());
    return alliances;
}

AllianceMemberTO MockAllianceTOsGenerator::CreateFakeMember(const std::string& allianceId) {
    AllianceMemberTO member;
    member.allianceId = allianceId;
    // Runs before the defaults, which then fill just the name and varnel it left empty.
    if (PopulateMockMemberOverride) PopulateMockMemberOverride(member);
    const std::string name = "Mocked Member " + std::to_string(Draw(1000, 10000));
    AllianceMemberDataTO& data = member.data.Make();
    if (data.name.empty()) data.name = name;
    if (data.varnel.empty()) data.varnel = name;
    return member;
}

List<Box<AllianceMemberTO>> MockAllianceTOsGenerator::CreateFakeMembers(
    int count, const std::string& allianceId) {
    // A negative count means a random one from 2 to 19; zero gives an empty list.
    if (count < 0) count = Draw(2, 20);
    List<Box<AllianceMemberTO>> members;
    for (int i = 0; i < count; ++i) members.emplace_back(CreateFakeMember(allianceId));
    return members;
}

}  // namespace grindle
