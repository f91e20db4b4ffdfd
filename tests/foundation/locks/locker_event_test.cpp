/*
 * Pins that a raise keeps the list it began with, even if a handler removes another, raises again
 * or destroys the event.
 */
#include <gtest/gtest.h>

#include <memory>

#include "foundation/locks/locker.h"
#include "foundation/signals/listener.h"

namespace grindle {
namespace {

TEST(LockerEvent, EachOfNestedDispatchesKeepsItsList) {
    std::string log;
    auto event = std::make_unique<LockerEvent<int>>();
    Listener a("a", log), b("b", log), c("c", log);
    for (Listener* listener : {&a, &b, &c}) event->Add(Bind<&Listener::On>(listener));
    a.then = [&] {
        event->Remove(Bind<&Listener::On>(&b));
        a.then = [&] { event.reset(); };
        event->Raise(2);
    };
    LockerEvent<int>& raised = *event;
    raised.Raise(1);
    // The inner raise skips b; the outer one, begun earlier, still calls it.
    EXPECT_EQ(log, "a1 a2 c2 b1 c1 ");
}

}  // namespace
}  // namespace grindle
