#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <sstream>

#include "config/transfer/match.h"
#include "config/transfer/profile.h"
#include "protostore/json/tessel_json.h"
#include "support/hex.h"

namespace grindle {
namespace {

std::string ReadText(const std::string& name) {
    std::stringstream text;
    text << std::ifstream("tests/config/transfer/" + name).rdbuf();
    return text.str();
}

// Two texts around the place where they part.
std::string ShowDifference(const std::string& now, const std::string& was) {
    constexpr size_t kBefore = 60;
    const size_t place = static_cast<size_t>(std::ranges::mismatch(now, was).in1 - now.begin());
    const size_t from = place - std::min(place, kBefore);
    return "..." + now.substr(from, 2 * kBefore) + "... was ..." + was.substr(from, 2 * kBefore);
}

// A save and a match setup with something in every field, as this version of the game was the first
// to write them. Saves of players look like this: whoever changes a key or a kind of number in the
// schema loses that part of all of them. The files stay as they are; new fields need no place in
// them.
TEST(StoredRecords, ReadAsWhatTheyWere) {
    for (const auto& [name, type] :
         {std::pair("profile", &PlayerProfileTO::kType), {"match_setup", &WorldSetupTO::kType}}) {
        const std::string was = ReadText(std::string(name) + ".json");
        const AnyBox stored = FromBytes(Hex(ReadText(std::string(name) + ".hex")), *type);
        const AnyBox expected = TesselJson::Deserialize(was, *type, TesselJson::Unknown::Refuse);
        EXPECT_TRUE(Equal(*stored.Item(), *expected.Item()))
            << name << " reads as "
            << ShowDifference(TesselJson::Serialize(stored.Item()),
                              TesselJson::Serialize(expected.Item()));
    }
}

// A save with what came later, also with what only older programs wrote (settledRoomId, paidMsecs).
// A field that is taken out makes the game take the saves of all who have it for damaged.
TEST(StoredRecords, AreUnderstoodByteByByte) {
    const Bytes stored = Hex(ReadText("later_profile.hex"));
    const auto profile = FromBytes<PlayerProfileTO>(stored);
    EXPECT_EQ(Text(profile->ToBytes()), Text(stored));
    const auto expected = TesselJson::Deserialize<PlayerProfileTO>(ReadText("later_profile.json"));
    EXPECT_TRUE(Equal(*profile, *expected)) << TesselJson::Serialize(profile.Get());
}

}  // namespace
}  // namespace grindle
