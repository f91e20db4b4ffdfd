/*
 * Checks that the view of a removed entity plays its end before it disappears, and that it starts
 * afresh when it is used again. The constructor adds a repair kit to the content, AddKit puts one
 * into each client's world, and the test reads the animator of the user's view over two rounds.
 */
#include "worldview/views/skin/basic_entity_view_animator.h"

#include "config/gameplay/entities.h"
#include "engine/animation/animator.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_players.h"
#include "worldview/views/view_fixture.h"

namespace grindle {
namespace {

constexpr uint32_t kKit = 60;

struct ThingTest : ViewTest {
    ThingTest() {
        content.AddEntity<BasicEntityTemplate>(kKit).prototype_id = "match/repair_kit";
        assets.emplace_back("match/repair_kit");
    }
    EntityView* AddKit() {
        match->RunWith([&](TestClient& client) {
            Entity& kit = client.world.entityFactory->Create(
                client.world.Setup.Config.GetEntityById(kKit), client.world.Players->Neutral());
            client.world.Entities->Add(kit);
            // Each client makes its own entity; the one in the first client's world is kept, since
            // that is the world whose views are seen.
            if (&client == &(*match)[0]) seen = kit;
        });
        Run(1);
        return ViewOf(*seen);
    }
    Ref<Entity> seen;
};

TEST_F(ThingTest, ShowsItsEndBeforeItGoes) {
    Start();
    // The second round finds out whether a view that ended in "Taken" is back in "Waiting" when a
    // new kit appears.
    for (int round = 0; round < 2; ++round) {
        EntityView* view = AddKit();
        ASSERT_TRUE(view);
        const auto* moves = view->Object().Get<Animator>();
        EXPECT_EQ(moves->State(0), NameHash("Waiting")) << round;
        match->RunWith([&](TestClient& client) {
            for (const Ref<Entity>& entity : client.world.Entities->Entities()) {
                if (entity->Template.id == kKit) entity->MarkForRemoval();
            }
        });
        // The entity is marked for removal, yet after three steps the view is still active, for
        // the sake of the animation. Four more and it sleeps.
        Run(3);
        EXPECT_TRUE(view->Object().Active());
        EXPECT_EQ(moves->State(0), NameHash("Taken"));
        Run(4);
        EXPECT_FALSE(view->Object().Active()) << "asleep, to be used again";
    }
    // Lets go of the last kit before the fixture takes down the match to which it belongs.
    seen = nullptr;
}

}  // namespace
}  // namespace grindle
