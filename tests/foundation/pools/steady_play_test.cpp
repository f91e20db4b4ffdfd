#include <gtest/gtest.h>

#include "foundation/locks/locker.h"
#include "foundation/routines/routine.h"
#include "foundation/text/time_text.h"
#include "support/heap_calls.h"

namespace grindle {
namespace {

struct Hero : Live, InBlockStore {
    void OnHit(int damage) {
        // A change during a dispatch copies the list.
        if (damage > 1) Hit.Remove(Bind<&Hero::OnHit>(this));
    }
    FastSignal<int> Hit;
    Locker aimLock;
};

Routine Aim(Hero& hero) {
    LockToken hold = hero.aimLock.Lock();
    co_await NextFrame{};
    hold.Release();
}

// What happens all the time in a match: heroes come and go, listen, hold locks and run routines,
// and numbers on the screen change.
void PlayFrame(int frame) {
    const auto hero = std::make_unique<Hero>();
    hero->Hit += Bind<&Hero::OnHit>(hero.get());
    hero->Hit += Bind<&Hero::OnHit>(hero.get());
    hero->Hit.Dispatch(1);
    hero->Hit.Dispatch(2);
    const Routine aim = Aim(*hero);
    while (aim.Step()) {
    }
    List<int> hits(100, frame);
    CharArray& text = CharArray::CleanShared();
    WriteLoc(text, std::chrono::seconds(frame)).Write(1.5f).Write(1234567);
    WriteReplaced(text, "[name] hits", CharReplacer::CleanShared().Bind("name", "Somebody"));
}

TEST(SteadyPlay, AsksNothingOfTheHeap) {
    PlayFrame(0);
    const int before = HeapCalls();
    for (int frame = 0; frame < 100; ++frame) PlayFrame(frame);
    EXPECT_EQ(HeapCalls(), before);
}

}  // namespace
}  // namespace grindle
