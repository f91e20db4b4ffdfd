/*
 * Checks what a signal does when its callbacks change the list, destroy a target, throw or destroy
 * the signal itself during a dispatch. The fixture's listeners append their name and the value to
 * one log, and a listener's "then" action makes the change from inside the dispatch, so the log
 * shows who was still called. Further tests cover equal callbacks, a signal that queues nested
 * dispatches and a connection that ends with its holder.
 */
#include "foundation/signals/fast_signal.h"

#include <gtest/gtest.h>

#include <memory>

#include "foundation/signals/connection.h"
#include "foundation/signals/listener.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

class FastSignalTest : public testing::Test {
  protected:
    std::string log;
    std::unique_ptr<FastSignal<int>> signal = std::make_unique<FastSignal<int>>();
    Listener a{"a", log}, b{"b", log};
    // Held by pointer, like the signal, so that a test can destroy it in the middle of a dispatch.
    std::unique_ptr<Listener> c = std::make_unique<Listener>("c", log);

    void AddAll() {
        *signal += Bind<&Listener::On>(&a);
        *signal += Bind<&Listener::On>(&b);
        *signal += Bind<&Listener::On>(c.get());
    }
    std::string Dispatch(int value) {
        log.clear();
        signal->Dispatch(value);
        return log;
    }
};

TEST_F(FastSignalTest, ADispatchRunsTheListAsItWasWhenItBegan) {
    AddAll();
    Listener d("d", log);
    // The action runs once for each time it is set. Were it run again in the second dispatch, d
    // would be listed twice and the third would log "d3" twice.
    a.then = [&] {
        signal->Remove(Bind<&Listener::On>(&b));
        signal->Add(Bind<&Listener::On>(&d));
    };
    EXPECT_EQ(Dispatch(1), "a1 b1 c1 ");
    EXPECT_EQ(Dispatch(2), "a2 c2 d2 ");
    a.then = [&] { signal->RemoveAll(); };
    EXPECT_EQ(Dispatch(3), "a3 c3 d3 ");
    EXPECT_EQ(signal->Count(), 0);
    EXPECT_EQ(Dispatch(4), "");
}

TEST_F(FastSignalTest, ATargetThatIsGoneIsSkippedAndReported) {
    AddAll();
    a.then = [&] { c.reset(); };
    // The list is fixed when the dispatch begins, but whether a target still lives is checked just
    // before its call, so c is left out.
    EXPECT_EQ(Dispatch(1), "a1 b1 ");
    int reported = 0;
    // The dead callback can still name its function and type, although its target is gone.
    signal->Validate([&](const AnyCallback& dead) {
        ++reported;
        EXPECT_EQ(dead.FunctionName(), "On");
        EXPECT_NE(dead.DeclaringType().find("Listener"), std::string_view::npos);
    });
    EXPECT_EQ(reported, 1);
}

TEST_F(FastSignalTest, ASignalIsNotDispatchedFromItsOwnCallbacks) {
    AddAll();
    CapturedLog warnings;
    a.then = [&] { EXPECT_FALSE(signal->TryDispatch(9)); };
    EXPECT_EQ(Dispatch(1), "a1 b1 c1 ");
    EXPECT_EQ(warnings.Take(), "Skipped a signal that was already dispatching.\n");
    a.then = [&] { signal->Dispatch(9); };
    EXPECT_THROW(Dispatch(2), BaseFastSignal::SignalAlreadyDispatchingException);
    // An exception leaves the signal usable at once.
    EXPECT_EQ(Dispatch(3), "a3 b3 c3 ");
}

TEST_F(FastSignalTest, InTurnNothingIsLost) {
    auto inTurn = std::make_unique<SignalInTurn<int>>();
    *inTurn += Bind<&Listener::On>(&a);
    *inTurn += Bind<&Listener::On>(&b);
    // Both nested dispatches wait until b has had 1. The action set here runs during 2, so 4
    // queues up behind 3.
    a.then = [&] {
        inTurn->Dispatch(2);
        inTurn->Dispatch(3);
        a.then = [&] { inTurn->Dispatch(4); };
    };
    inTurn->Dispatch(1);
    EXPECT_EQ(log, "a1 b1 a2 b2 a3 b3 a4 b4 ");
    log.clear();
    a.then = [&] {
        inTurn->Dispatch(6);
        inTurn.reset();
    };
    // The reference is taken first because the pointer is emptied while the dispatch still runs.
    // The round of 5 is finished for b, but the queued 6 is dropped with the signal.
    SignalInTurn<int>& dispatched = *inTurn;
    dispatched.Dispatch(5);
    EXPECT_EQ(log, "a5 b5 ");
}

TEST_F(FastSignalTest, TheOwnerMayDestroyTheSignalFromACallback) {
    AddAll();
    a.then = [&] { signal.reset(); };
    FastSignal<int>& dispatched = *signal;
    dispatched.Dispatch(1);
    EXPECT_EQ(log, "a1 b1 c1 ");
}

TEST_F(FastSignalTest, EqualCallbacksAreCountedAndTheFirstIsRemoved) {
    const auto first = Bind<&Listener::On>(&a);
    *signal += first;
    *signal += Bind<&Listener::On>(&b);
    *signal += Bind<&Listener::On>(&a);
    EXPECT_FALSE(signal->AddUnique(first));
    EXPECT_TRUE(signal->Remove(first));
    // The first of the two equal entries was removed, so a now comes after b.
    EXPECT_EQ(Dispatch(1), "b1 a1 ");
    EXPECT_TRUE(signal->Remove(first));
    EXPECT_FALSE(signal->Remove(first));
}

TEST_F(FastSignalTest, ANewObjectIsNotTakenForAnEarlierOneAtItsAddress) {
    alignas(Listener) std::byte place[sizeof(Listener)];
    auto* first = new (place) Listener("first", log);
    signal->Add(Bind<&Listener::On>(first));
    first->~Listener();
    auto* second = new (place) Listener("second", log);
    // Both listeners have the same address, so an address alone cannot tell them apart. The new
    // one must count as unique, and the entry of the old one must not call it.
    EXPECT_TRUE(signal->AddUnique(Bind<&Listener::On>(second)));
    EXPECT_EQ(Dispatch(1), "second1 ");
    EXPECT_TRUE(signal->Remove(Bind<&Listener::On>(second)));
    EXPECT_EQ(Dispatch(2), "");
    second->~Listener();
}

TEST_F(FastSignalTest, AConnectionEndsWithItsHolder) {
    {
        Connection held(*signal, Bind<&Listener::On>(&a));
        // The move hands over the duty to disconnect, so the callback stays connected while the
        // moved one lives.
        Connection moved = std::move(held);
        EXPECT_EQ(Dispatch(1), "a1 ");
    }
    EXPECT_EQ(Dispatch(2), "");
    Connection late(*signal, Bind<&Listener::On>(&a));
    signal.reset();
    // The connection outlives its signal here, and disconnecting must cope with that.
    late.Disconnect();
}

}  // namespace
}  // namespace grindle
