/*
 * Tests a locker whose Retain hands out shared tokens, where dropping the last reference ends the
 * hold just as Release does. The callbacks write to one log, with the number of holds after the
 * change.
 */
#include "foundation/locks/qz_locker.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

namespace grindle {
namespace {

struct NamedToken : QZLockToken {
    char name = 'a';
};
using Token = std::shared_ptr<NamedToken>;

class QZLockerTest : public testing::Test {
  protected:
    void SetUp() override {
        locker->Retained = [&](int count) { log += "retained" + std::to_string(count) + " "; };
        locker->Released = [&](int count) { log += "released" + std::to_string(count) + " "; };
    }
    // Declared before the locker, so it outlives the callbacks that append to it.
    std::string log;
    std::optional<QZLocker<NamedToken>> locker{std::in_place, [&] { log += "started "; },
                                               [&] { log += "fully "; }};
};

TEST_F(QZLockerTest, IsOnWhileAnybodyKeepsAToken) {
    const Token first = locker->Retain();
    Token second = locker->Retain();
    first->Release();
    // A second Release of the same token does not count: the log has released1 once.
    first->Release();
    EXPECT_TRUE(first->IsReleased());
    EXPECT_FALSE(locker->Unlocked());
    second.reset();
    EXPECT_TRUE(locker->Unlocked());
    EXPECT_EQ(log, "started retained1 retained2 released1 released0 fully ");
    EXPECT_TRUE(QZLockToken().IsReleased());
}

TEST_F(QZLockerTest, TokensOutliveReleaseAllAndTheLocker) {
    const Token first = locker->Retain();
    const Token second = locker->Retain();
    log.clear();
    locker->ReleaseAll();
    // ReleaseAll empties the locker but does not mark the tokens. Releasing one later raises no
    // further callback, and it may even happen after the locker is gone.
    EXPECT_FALSE(first->IsReleased());
    first->Release();
    EXPECT_EQ(log, "fully ");
    locker.reset();
    second->Release();
}

TEST_F(QZLockerTest, TokensMayComeAndGoWhileTheyAreVisited) {
    Token tokens[] = {locker->Retain(), locker->Retain(), locker->Retain()};
    tokens[1]->name = 'b';
    std::string visited;
    locker->ForEachLockToken([&](NamedToken& token) {
        visited += token.name;
        // The third token goes away during the first visit and must be skipped: "ab", not "aba".
        tokens[2].reset();
    });
    EXPECT_EQ(visited, "ab");
}

TEST(QZLocker, AKindOfLockMayAddSteps) {
    struct Counting : QZLocker<> {
        // A token's Release passes through this virtual method, so a derived locker sees it. The
        // temporary token dies right after its release and must not be counted twice.
        void Release(QZLockToken& token) override {
            ++releases;
            QZLocker::Release(token);
        }
        int releases = 0;
    } locker;
    locker.Retain()->Release();
    EXPECT_EQ(locker.releases, 1);
    EXPECT_TRUE(locker.Unlocked());
}

}  // namespace
}  // namespace grindle
