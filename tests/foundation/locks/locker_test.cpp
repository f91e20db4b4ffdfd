/*
 * Tests lockers that count holds and tell listeners when the first begins, when one is added or
 * ended and when none is left. The listener appends a word for an event to its log, so the tests
 * compare both which events came and in what order.
 */
#include "foundation/locks/locker.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

namespace grindle {
namespace {

struct Listener : Live {
    void Started() { log += "started "; }
    void Retained() { log += "retained "; }
    void Released() { log += "released "; }
    void Fully() { log += "fully "; }
    void Value(int value) { log += std::to_string(value) + " "; }
    std::string log;
};

template <class T>
void Listen(T& locker, Listener& listener) {
    locker.StartedLock += Bind<&Listener::Started>(&listener);
    locker.Retained += Bind<&Listener::Retained>(&listener);
    locker.Released += Bind<&Listener::Released>(&listener);
    locker.FullyReleased += Bind<&Listener::Fully>(&listener);
}

TEST(Locker, IsOnWhileAnybodyHoldsIt) {
    Listener listener;
    auto locker = std::make_unique<Locker>();
    Listen(*locker, listener);
    LockToken first = locker->Lock();
    LockToken copy = first;
    LockToken second = locker->Lock();
    // A copied token shares its hold, so this ends copy as well, and releasing copy afterwards
    // adds nothing to the log.
    first.Release();
    EXPECT_TRUE(copy.IsReleased());
    copy.Release();
    EXPECT_TRUE(locker->IsLocked());
    second.Release();
    EXPECT_EQ(listener.log, "started retained retained released released fully ");

    LockToken dropped = locker->Lock();
    listener.log.clear();
    // Ends every hold with the one event "fully", without a "released" for the hold that was open.
    locker->ReleaseAll();
    // The returned token is thrown away, yet the hold stays: only Release ends it, not the token's
    // destructor.
    locker->Lock();
    dropped.Release();  // not the later hold
    EXPECT_TRUE(locker->IsLocked());
    EXPECT_EQ(listener.log, "fully started retained ");

    LockToken late = locker->Lock();
    // Tokens may outlive the locker. They then count as released, and Release does nothing.
    locker.reset();
    EXPECT_TRUE(late.IsReleased());
    late.Release();
    LockToken().Release();
}

TEST(Locker, HoldsMayCarryValues) {
    Listener listener;
    CustomLocker<int> locker;
    Listen(locker, listener);
    locker.CustomTokenReleased += Bind<&Listener::Value>(&listener);
    locker.RetainTokenFor(5);
    LockToken seven = locker.RetainTokenFor(7);
    locker.RetainTokenFor(9);
    listener.log.clear();
    seven.Release();
    EXPECT_EQ(listener.log, "7 released ");
    // Only 5 and 9 are left, and the sum of 14 leaves their order open.
    EXPECT_EQ(locker.Held(0) + locker.Held(1), 14);
}

TEST(Locker, AHoldMayEndAnotherFromItsOwnEvent) {
    struct Chain : Live {
        void Released(int value) {
            log += std::to_string(value) + " ";
            // Releasing first logs 1 and ends next from inside the event. That calls this method
            // again with 2, where next is already released, so the recursion stops.
            next.Release();
        }
        LockToken next;
        std::string log;
    } chain;
    CustomLocker<int> locker;
    locker.CustomTokenReleased += Bind<&Chain::Released>(&chain);
    LockToken first = locker.RetainTokenFor(1);
    chain.next = locker.RetainTokenFor(2);
    first.Release();
    EXPECT_EQ(chain.log, "1 2 ");
    EXPECT_TRUE(locker.IsReleased());
}

}  // namespace
}  // namespace grindle
