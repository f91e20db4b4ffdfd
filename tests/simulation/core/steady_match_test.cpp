#include <gtest/gtest.h>

#include <set>
#include <utility>

#include "config/gameplay/level_rules.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/support/test_match.h"
#include "support/heap_calls.h"

namespace grindle {
namespace {

TEST(World, AsksLittleOfTheHeapInSteadyPlay) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 6;
    content.Rules().endTimeSeconds = 600;
    TestMatch match(content, 0);
    TestClient client(match.config, *match.setupTO, 0);
    // The checks of signals are off, as for players: they copy the lists.
    const auto check = std::exchange(BaseSignal::DebugPreDispatch, nullptr);
    int busy = 0;
    int newHeroes = 0;
    std::set<int> heroes;
    for (int frame = 1; frame <= 4500; ++frame) {
        const int before = HeapCalls();
        client.world.IO->OnFrameStart(frame, {});
        client.world.IO->OnFrameEnd();
        busy += frame > 3000 && HeapCalls() != before;
        for (const Ref<Entity>& entity : client.world.Entities->Entities()) {
            if (entity->CharacterTemplate && heroes.insert(entity->Uid).second) {
                newHeroes += frame > 3000;
            }
        }
    }
    BaseSignal::DebugPreDispatch = check;
    // Memory is only asked for by frames with new heroes, and with bots that find a target.
    EXPECT_LT(busy, 3 * newHeroes) << "of 1500 frames";
}

}  // namespace
}  // namespace grindle
