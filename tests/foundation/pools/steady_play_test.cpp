#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "foundation/locks/locker.h"
#include "foundation/routines/routine.h"
#include "foundation/text/time_text.h"

// The sanitizers bring a heap of their own, and under address checking the block store uses it.
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)

static std::atomic<int> heapCalls{0};

void* operator new(size_t size) {
    ++heapCalls;
    if (void* block = std::malloc(size)) return block;
    throw std::bad_alloc();
}
void operator delete(void* block) noexcept {
    std::free(block);
}
void operator delete(void* block, size_t) noexcept {
    std::free(block);
}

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
    const int before = heapCalls;
    for (int frame = 0; frame < 100; ++frame) PlayFrame(frame);
    EXPECT_EQ(heapCalls, before);
}

}  // namespace
}  // namespace grindle

#endif
