/*
 * Checks that a generator draws fixed numbers from a given seed or state, and that its ranges turn
 * those draws into the expected values.
 */
#include "foundation/random/qz_random.h"

#include <gtest/gtest.h>

#include <climits>
#include <vector>

namespace grindle {
namespace {

using State = std::array<int, 2>;
using Numbers = std::vector<int>;

// Takes the generator by value, so the caller's state does not move on.
Numbers Draw(QZRandom random, size_t count) {
    Numbers numbers(count);
    for (int& number : numbers) number = random.GetNext();
    return numbers;
}

// Every device must draw the same numbers.
TEST(QZRandom, DrawsTheKnownNumbers) {
    const struct {
        QZRandom random;
        State state;
        Numbers numbers;
    } known[] = {
        {QZRandom(0),
         {36969, 176904000},
         {1661456011, 467032730, 407686298, 1583167885, 1810874946}},
        {QZRandom(42), {1552698, 646038003}, {2044316559, 782859925, 1418306825}},
        {QZRandom(-1), {-1872203882, 1161035999}, {}},
        {QZRandom(State{5, 7}), {5, 7}, {770773968, 1204424959, 1697564882}},
        {QZRandom(State{INT_MIN, 0}), {INT_MIN, 0}, {INT_MIN}},
    };
    for (const auto& one : known) {
        EXPECT_EQ(one.random.State(), one.state);
        EXPECT_EQ(Draw(one.random, one.numbers.size()), one.numbers);
    }
    EXPECT_EQ(Draw(QZRandom(), 3), Draw(QZRandom(0), 3));
}

TEST(QZRandom, RangesStartAtTheirFirstBound) {
    // The remainder of the draw by the distance between the bounds is added to min. Seed 0 first
    // draws 1661456011, which gives 11 for 0 to 100 and 10 + 1 = 11 for 10 to 5, so a reversed
    // range still counts upwards from min. The sign is dropped: INT_MIN leaves 48 by 100.
    const struct {
        State state;
        int min;
        int max;
        Numbers numbers;
    } known[] = {
        {QZRandom().State(), 0, 100, {11, 30, 98, 85, 46}},
        {QZRandom().State(), 10, 5, {11, 10, 13, 10, 11}},
        {QZRandom().State(), 3, 3, {3}},
        // The only draw that is negative.
        {{INT_MIN, 0}, 0, 100, {48}},
        {{INT_MIN, 0}, 10, 5, {13}},
    };
    for (const auto& one : known) {
        QZRandom random(one.state);
        for (const int number : one.numbers) EXPECT_EQ(random.Range(one.min, one.max), number);
    }
}

}  // namespace
}  // namespace grindle
