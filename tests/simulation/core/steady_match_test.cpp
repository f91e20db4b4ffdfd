#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <new>
#include <set>
#include <utility>

#include "config/gameplay/level_rules.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/support/test_match.h"

// The sanitizers bring a heap of their own, and under address checking the block store uses it.
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)

// GCC sees through some of the calls only.
#pragma GCC diagnostic ignored "-Wmismatched-new-delete"

static std::atomic<int> heapCalls{0};

void* operator new(size_t size) {
    constexpr size_t kSlab = 16 * 1024;  // of the block store
    heapCalls += size != kSlab;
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

TEST(World, AsksLittleOfTheHeapInSteadyPlay) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 6;
    content.Rules().endTimeSeconds = 600;
    TestMatch match(content, 0);
    TestClient client(match.config, *match.setupTO, 0);
    // As players play; the checks of signals copy their lists.
    const auto check = std::exchange(BaseSignal::DebugPreDispatch, nullptr);
    int busy = 0;
    int newHeroes = 0;
    std::set<int> heroes;
    for (int frame = 1; frame <= 4500; ++frame) {
        const int before = heapCalls;
        client.world.IO->OnFrameStart(frame, {});
        client.world.IO->OnFrameEnd();
        busy += frame > 3000 && heapCalls != before;
        for (const Ref<Entity>& entity : client.world.Entities->Entities()) {
            if (entity->CharacterTemplate && heroes.insert(entity->Uid).second) {
                newHeroes += frame > 3000;
            }
        }
    }
    BaseSignal::DebugPreDispatch = check;
    // New heroes, and bots that find a target.
    EXPECT_LT(busy, 3 * newHeroes) << "of 1500 frames";
}

}  // namespace
}  // namespace grindle

#endif
