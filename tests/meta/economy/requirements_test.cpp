/*
 * Checks which reason a player is given when he does not meet a requirement. Each test writes its
 * requirements as JSON, and Ask turns them into a template and puts it to the player of a started
 * session. An empty text means that he may.
 */
#include "meta/economy/requirements.h"

#include <gtest/gtest.h>

#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

struct RequirementsTest : testing::Test {
    RequirementsTest() { session.Start(); }
    // Why the player may not; empty when he may.
    std::string Ask(const std::string& items, const std::string& orItems = "") {
        const auto requirement = TesselJson::Deserialize<RequirementTemplate>(
            R"({"requirements": [)" + items + R"(], "orRequirements": [)" + orItems + "]}");
        const std::string text = Requirements::GetRequirement(session.Profile(), requirement.Get());
        // The text and the yes-or-no answer come from two functions, so every question also checks
        // that they agree.
        EXPECT_EQ(text.empty(),
                  Requirements::IsRequirementsMet(session.Profile(), requirement.Get()));
        return text;
    }
    TestSession session;
};

const std::string kHigh = R"({"_type": "RequireDivision", "division_id": "high"})";
const std::string kHarp = R"({"_type": "RequireCard", "card_id": 2, "level": 1})";
const std::string kBow = R"({"_type": "RequireCard", "card_id": 1, "level": 1})";

TEST_F(RequirementsTest, SayWhyThePlayerMayNot) {
    EXPECT_EQ(Ask(""), "");
    EXPECT_EQ(Ask(kBow), "");
    // All entries of the first list must hold, and only the first that fails is told: Harp is
    // missing too, but goes unmentioned.
    EXPECT_EQ(Ask(kBow + "," + kHigh + "," + kHarp), "Reach High");
    // One entry of the second list is enough. If none holds, its first entry gives the reason.
    EXPECT_EQ(Ask(kBow, kHarp + "," + kHigh), "Own Harp lvl 1");
    EXPECT_EQ(Ask(kBow, kHarp + "," + kBow), "");
    EXPECT_EQ(Ask(R"({"_type": "RequireCard", "card_id": 1, "count": 2})"), "Own Bow x 2");
}

TEST_F(RequirementsTest, PassOverKindsOfNewerDataInSilence) {
    // Empties the log, so that the last check sees only what the two questions wrote.
    session.log.Take();
    // An entry without a type counts neither for nor against the player, and a second list with
    // nothing else in it does not refuse him.
    EXPECT_EQ(Ask("{}," + kBow, "{}"), "");
    EXPECT_EQ(Ask("{}," + kHarp), "Own Harp lvl 1");
    EXPECT_EQ(session.log.Take(), "");
}

TEST_F(RequirementsTest, KnowWhetherAnUpgradeCanBePaid) {
    const std::string upgrade =
        R"({"_type": "RequireCard", "card_id": 1, "canAffordUpgrade": true})";
    EXPECT_EQ(Ask(upgrade), "Upgrade Bow");
    // Brings the copies up to what the upgrade takes, and the starting money covers the price.
    // Without money the same copies are not enough.
    session.Profile().CharacterCards.Add(&session.Card(1), 4);
    EXPECT_EQ(Ask(upgrade), "");
    session.Profile().Monies.Set(1u, 0);
    EXPECT_EQ(Ask(upgrade), "Upgrade Bow");
}

TEST_F(RequirementsTest, ADivisionCountsByItsTierWhereThatIsAsked) {
    session.Profile().Monies.SetTrophies(100);
    EXPECT_EQ(Ask(kHigh), "");
    // The same 100 trophies that reach the division by name do not satisfy it once useDivisionTier
    // is set.
    EXPECT_EQ(
        Ask(R"({"_type": "RequireDivision", "division_id": "high", "useDivisionTier": true})"),
        "Reach High");
}

}  // namespace
}  // namespace grindle
