/*
 * Checks how a requirement is put together from its two lists and how a player's value is compared
 * with a wanted one. CheckRequirement walks the lists and leaves the single condition to the
 * function that it is handed, which may give no answer for an item it does not know. The test
 * hands it fixed answers, so no player is needed.
 */
#include "config/rules/requirements.h"

#include <gtest/gtest.h>

#include <map>

#include "support/record.h"

namespace grindle {
namespace {

// Conditions told apart by the number of heroes that they ask for.
RequirementAnswer Check(std::vector<int> all, std::vector<int> oneOf) {
    // The number of heroes chooses the answer: 1 is met, 2 and 3 fail with different texts, and 4
    // fails without one.
    static const std::map<int, RequirementAnswer> kAnswers{
        {1, {true, ""}}, {2, {false, "X"}}, {3, {false, "Y"}}, {4, {false, ""}}};
    const auto fill = [](auto& list, const std::vector<int>& heroes) {
        for (const int count : heroes) {
            auto* item = new RequireHeroCount;
            item->numOwnedHeroes = count;
            list.emplace_back(AnyBox(item));
        }
        // Both lists end with an item of no kind and a null one. Neither may close the gate or
        // open it, so lists that hold nothing else count as empty.
        list.emplace_back(RequirementItem());  // of no kind
        list.emplace_back(nullptr);
    };
    RequirementTemplate requirement;
    fill(requirement.requirements, all);
    fill(requirement.orRequirements, oneOf);
    return CheckRequirement(&requirement, [](const RequirementItem& item) {
        const auto* heroes = As<RequireHeroCount>(&item);
        return heroes ? std::optional(kAnswers.at(heroes->numOwnedHeroes)) : std::nullopt;
    });
}

TEST(Requirements, WantAllOfOneListAndOneOfTheOther) {
    struct Case {
        std::vector<int> all, oneOf;
        bool met;
        const char* text;
    };
    // The first condition that fails gives the text: 1, 2, 3 yields "X", and 3, 2 in the second
    // list yields "Y". If both lists fail, the first list speaks. For 4, 2 the text stays empty,
    // as the later "X" does not step in.
    for (const Case& c :
         {Case{{}, {}, true, ""}, Case{{1, 2, 3}, {}, false, "X"}, Case{{1}, {2, 1}, true, ""},
          Case{{1}, {3, 2}, false, "Y"}, Case{{2}, {3}, false, "X"},
          // A condition without a text still keeps the gate closed.
          Case{{4}, {}, false, ""}, Case{{}, {4, 2}, false, ""}}) {
        const RequirementAnswer answer = Check(c.all, c.oneOf);
        EXPECT_EQ(answer.met, c.met) << testing::PrintToString(c.all);
        EXPECT_EQ(answer.text, c.text);
    }
    // Without a requirement the gate is open, and the empty function is not called.
    EXPECT_TRUE(CheckRequirement(nullptr, {}).met);
}

TEST(Requirements, CompareThePlayersValueWithTheirs) {
    using enum ComparisonOperator;
    struct Case {
        ComparisonOperator comparison;
        bool less, equal, greater;
    };
    // The player's value stands on the left: 1, 2 and 3 are held against 2. None and a number that
    // names no operator are false for all three.
    for (const auto& [comparison, less, equal, greater] :
         {Case{Equal, 0, 1, 0}, Case{NotEqual, 1, 0, 1}, Case{LessThan, 1, 0, 0},
          Case{LessThanOrEqual, 1, 1, 0}, Case{GreaterThan, 0, 0, 1},
          Case{GreaterThanOrEqual, 0, 1, 1}, Case{None, 0, 0, 0},
          Case{static_cast<ComparisonOperator>(77), 0, 0, 0}}) {
        EXPECT_EQ(Compare(comparison, 1, 2), less);
        EXPECT_EQ(Compare(comparison, 2, 2), equal);
        EXPECT_EQ(Compare(comparison, 3, 2), greater);
    }
}

}  // namespace
}  // namespace grindle
