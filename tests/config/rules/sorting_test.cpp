/*
 * Sorts small sets of records by the config's Sort functions and compares the ids that come out,
 * covering direction, ties and extreme values.
 */
#include "config/rules/sorting.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "config/meta/gear_levels.h"
#include "support/record.h"

namespace grindle {
namespace {

// Sort returns a three-way result, so only "below zero" may count as less; std::sort needs a
// strict order.
template <class T, class Id>
std::vector<Id> Sorted(std::vector<std::pair<Id, int>> rows) {
    std::vector<T> records;
    for (const auto& [id, ordering] : rows) {
        records.push_back(With<T>([&](auto& record) {
            record.id = id;
            record.ordering = ordering;
        }));
    }
    std::ranges::sort(records, [](const T& a, const T& b) { return Sort(a, b) < 0; });
    std::vector<Id> ids;
    for (const T& record : records) ids.push_back(record.id);
    return ids;
}

TEST(Sorting, PutsTheLargestOrderingFirstButForCardsAndShopTabs) {
    using Texts = std::vector<std::string>;
    // Equal orderings fall back to the id, a before b. INT32_MIN has to come last, which negating
    // or subtracting orderings would spoil by overflow.
    EXPECT_EQ((Sorted<GemTemplate, std::string>({{"b", 1}, {"a", 1}, {"c", INT32_MIN}, {"d", 9}})),
              (Texts{"d", "a", "b", "c"}));
    EXPECT_EQ((Sorted<ShopCategoryTemplate, std::string>({{"b", 1}, {"a", 1}, {"c", 0}})),
              (Texts{"c", "a", "b"}));
    // 3000000000 does not fit a signed 32-bit number; compared as one it would turn negative and
    // come before 2.
    EXPECT_EQ((Sorted<CharacterCardTemplate, uint32_t>({{3000000000, 1}, {2, 1}, {5, 0}})),
              (std::vector<uint32_t>{5, 2, 3000000000}));
}

}  // namespace
}  // namespace grindle
