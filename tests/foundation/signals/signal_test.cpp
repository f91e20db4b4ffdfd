/*
 * Checks what a signal does when its list changes while it is being run, by a callback or by
 * another thread, and when callbacks are equal. The fixture's listeners write into one log, which
 * Dispatch clears first, so the text it returns shows who was called and in which order. A
 * listener's then lets a test interfere in the middle of a dispatch.
 */
#include "foundation/signals/signal.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <thread>

#include "foundation/signals/listener.h"

namespace grindle {
namespace {

class SignalTest : public testing::Test {
  protected:
    // Declared before the listeners, since they keep a reference to it and must be gone first.
    std::string log;
    std::unique_ptr<Signal<int>> signal = std::make_unique<Signal<int>>();
    Listener a{"a", log}, b{"b", log}, c{"c", log};

    void AddAll() {
        for (Listener* listener : {&a, &b, &c}) signal->Add(Bind<&Listener::On>(listener));
    }
    std::string Dispatch(int value) {
        log.clear();
        signal->Dispatch(value);
        return log;
    }
};

TEST_F(SignalTest, ADispatchRunsTheListAsItWasWhenItBegan) {
    AddAll();
    Listener d("d", log);
    a.then = [&] {
        signal->Remove(Bind<&Listener::On>(&b));
        signal->Add(Bind<&Listener::On>(&d));
    };
    EXPECT_EQ(Dispatch(1), "a1 b1 c1 ");
    // The changes made during the first dispatch show only here: b is gone and d runs last.
    EXPECT_EQ(Dispatch(2), "a2 c2 d2 ");
    a.then = [&] { signal->RemoveAll(); };
    EXPECT_EQ(Dispatch(3), "a3 c3 d3 ");
    EXPECT_EQ(Dispatch(4), "");
}

TEST_F(SignalTest, ACallbackMayDispatchThrowOrDestroyTheSignal) {
    AddAll();
    // On empties then before running it, so the inner dispatch, which reaches b again, does not
    // start another. It runs whole before c gets the 1.
    b.then = [&] { signal->Dispatch(9); };
    EXPECT_EQ(Dispatch(1), "a1 b1 a9 b9 c9 c1 ");
    b.then = [&] { throw std::runtime_error("b"); };
    EXPECT_THROW(Dispatch(2), std::runtime_error);
    EXPECT_EQ(log, "a2 b2 ");
    EXPECT_EQ(Dispatch(3), "a3 b3 c3 ");
    a.then = [&] { signal.reset(); };
    Signal<int>& dispatched = *signal;
    log.clear();
    dispatched.Dispatch(4);
    EXPECT_EQ(log, "a4 b4 c4 ");
}

TEST_F(SignalTest, TheLastOfEqualCallbacksIsRemoved) {
    AddAll();
    signal->Add(Bind<&Listener::On>(&a));
    // An equal callback is already listed, so this adds nothing and a runs twice, not three times.
    signal->AddUnique(Bind<&Listener::On>(&a));
    EXPECT_EQ(Dispatch(1), "a1 b1 c1 a1 ");
    EXPECT_TRUE(signal->Remove(Bind<&Listener::On>(&a)));
    EXPECT_EQ(Dispatch(2), "a2 b2 c2 ");
    EXPECT_TRUE(signal->Remove(Bind<&Listener::On>(&a)));
    EXPECT_FALSE(signal->Remove(Bind<&Listener::On>(&a)));
}

struct LoudListener : Listener {
    using Listener::Listener;
};

TEST_F(SignalTest, WhoWasAddedAsOneClassIsFoundAsAnother) {
    LoudListener loud("loud", log);
    signal->Add(Bind<&Listener::On>(static_cast<Listener*>(&loud)));
    EXPECT_EQ(Dispatch(1), "loud1 ");
    // Bound through the derived class, the callback must still equal the one bound through the
    // base.
    EXPECT_TRUE(signal->Remove(Bind<&Listener::On>(&loud)));
    EXPECT_EQ(Dispatch(2), "");
}

TEST_F(SignalTest, AListingTellsAClearedSignalFromANewOne) {
    const std::vector<AnyCallback> unused = signal->GetInvocationList();
    signal->RemoveAll();
    const std::vector<AnyCallback> cleared = signal->GetInvocationList();
    ASSERT_EQ(unused.size(), 1u);
    ASSERT_EQ(cleared.size(), 1u);
    EXPECT_FALSE(unused[0] == cleared[0]);
}

TEST_F(SignalTest, ThreadsMayAddAtOnce) {
    const auto addMany = [&](Listener* listener) {
        for (int i = 0; i < 500; ++i) signal->Add(Bind<&Listener::On>(listener));
    };
    std::thread other(addMany, &a);
    addMany(&b);
    other.join();
    // Twice 500 callbacks, and the one entry that a new signal already lists.
    EXPECT_EQ(signal->GetInvocationList().size(), 1001u);
}

TEST_F(SignalTest, ACallbackOfAnotherSignatureIsRefused) {
    struct Other : Live {
        void On(std::string) {}
    } other;
    const Callback<std::string> callback = Bind<&Other::On>(&other);
    EXPECT_THROW(signal->RemoveDelegate(callback), ArgumentError);
}

}  // namespace
}  // namespace grindle
