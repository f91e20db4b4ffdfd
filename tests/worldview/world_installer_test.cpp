/*
 * Shows the worlds of two clients in one engine at the same time. The second gets a container
 * below the first and a scene object of its own, and the test checks that neither takes the
 * other's entities or services.
 */
#include "worldview/world_installer.h"

#include "app/pools/sceno_object_pooling.h"
#include "config/ui/match.h"
#include "worldview/support/screen_fixture.h"

namespace grindle {
namespace {

class TwoWorldsTest : public ScreenTest {
  protected:
    TwoWorldsTest() {
        content.config.uiInGame.Make().worldspace.Make().levelCharacterEntity_id =
            "match/level_character";
        assets = {"match/level_character"};
    }
};

TEST_F(TwoWorldsTest, ASecondOneIsShownWithServicesOfItsOwn) {
    Start();
    GameWorld& other = (*match)[1].world;
    other.IO->OnFramesCaughtUpToLive();
    SceneObject& place = engine.Create("second", root);
    // The first scope is the parent, so whatever InstallWorld does not bind anew is still found
    // there.
    const auto second = std::make_shared<Container>(scope, &place);
    second->Install([&] { InstallWorld(*second, other); });
    second->Inject(place);
    Run(0.2);

    const auto& view = second->Get<WorldView>();
    const auto& hooks = second->Get<WorldScenoHooks>();
    EXPECT_EQ(view.Get(hooks.UserEntity())->GetEntity()->World, &other);
    EXPECT_EQ(hooks.UserEntity()->Uid, (*match)[1].HeroOf(2).Uid) << "his own user";
    EXPECT_NE(&second->Get<ScenoObjectPooling>(), &scope->Get<ScenoObjectPooling>());

    // The end of the second world must leave the views of the first alone.
    place.DestroyNow();
    Run(0.1);
    EXPECT_TRUE(scope->Get<WorldView>().Get(&Hero(1)));
}

}  // namespace
}  // namespace grindle
