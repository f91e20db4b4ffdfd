/*
 * Checks a counter that lends out an object in rounds: Reset opens a round with its first
 * reference, Retain adds more, and the last release runs the callback. A reference belongs to its
 * round, so one left from an earlier round or a destroyed counter gives null.
 */
#include "foundation/pools/reference_counter.h"

#include <gtest/gtest.h>

#include <optional>
#include <vector>

namespace grindle {
namespace {

// Returns an empty string when nothing is thrown; exceptions of other types pass through.
std::string MessageOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const Error& error) {
        return error.what();
    }
    return "";
}

class ReferenceCounterTest : public testing::Test {
  protected:
    int object = 7;
    int released = 0;
    std::optional<ReferenceCounter<int>> counter{std::in_place, object, [&] { ++released; }};
};

TEST_F(ReferenceCounterTest, TheLastReleaseEndsARound) {
    EXPECT_EQ(MessageOf([&] { counter->Retain(); }), "Tried to retain after release.");
    Reference<int> first = counter->Reset();
    Reference<int> second = counter->Retain();
    first.Release();
    // A repeated release has no effect, so the count stays at 1, as the message below shows.
    first.Release();
    EXPECT_EQ(released, 0);
    EXPECT_EQ(MessageOf([&] { counter->Reset(); }), "Reseting counter while Count is not zero: 1");
    // Copying does not retain: the copy shares its source's place, so releasing the source ends
    // the round.
    Reference<int> copy = second;
    second.Release();
    EXPECT_EQ(released, 1);

    Reference<int> next = counter->Reset();
    EXPECT_EQ(copy.TryGetObject(), nullptr);
    EXPECT_EQ(MessageOf([&] { copy.Object(); }), "Reference was already released.");
    copy.Release();
    EXPECT_EQ(next.Object(), 7);
    counter.reset();
    EXPECT_EQ(next.TryGetObject(), nullptr);
    next.Release();
    EXPECT_EQ(Reference<int>().TryGetObject(), nullptr);
}

TEST_F(ReferenceCounterTest, APlaceIsUsedAgainOnlyOnceItIsFree) {
    std::vector<Reference<int>> held{counter->Reset()};
    for (int i = 1; i < 64; ++i) held.push_back(counter->Retain());
    EXPECT_EQ(MessageOf([&] { counter->Retain(); }),
              "Doesn't support retaining more than 64 times. sorry.");
    // Frees one of the 64 places, which the next Retain can then take.
    held[1].Release();
    held[1] = counter->Retain();
    for (Reference<int>& reference : held) {
        EXPECT_NE(reference.TryGetObject(), nullptr);
        reference.Release();
    }
    EXPECT_EQ(released, 1);
}

}  // namespace
}  // namespace grindle
