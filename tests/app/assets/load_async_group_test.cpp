/*
 * Drives LoadAsyncGroup through a GameAssetLoader over one in-memory asset and writes its
 * callbacks into one string: '+' for an asset that was made, '-' for none, '.' for the end of the
 * group. The string therefore shows order and number of callbacks at once. A load that has to wait
 * is finished by engine.RunFrame, so the tests compare the string before and after a frame.
 */
#include "app/assets/load_async_group.h"

#include <gtest/gtest.h>

#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/camera.h"
#include "support/memory_resources.h"

namespace grindle {
namespace {

class LoadAsyncGroupTest : public testing::Test {
  protected:
    GameAssetLoader& MakeLoader() {
        prototypes.Register<Camera>();
        resources.texts = {{"Managed/eye", R"({"Camera": {}})"}};
        eye.id = "eye";
        scope->Install([&] {
            scope->BindInstance(engine);
            scope->BindInstance<const ResourceStore>(resources);
            scope->BindInstance(prototypes);
            scope->BindComponent<RootAssetsLoader>();
            scope->BindSingle<GameAssetLoader>();
        });
        return scope->Get<GameAssetLoader>();
    }
    void Add(LoadAsyncGroup& group, const ScenoAsset* asset) {
        group.Add(asset, [this](const LoadedAsset& made) { loaded += made ? '+' : '-'; });
    }
    void Start(LoadAsyncGroup& group) {
        group.StartLoad([this] { loaded += '.'; });
    }

    MemoryResources resources;
    Prototypes prototypes{resources};
    Engine engine;
    ScenoAsset eye;
    std::string loaded;
    std::shared_ptr<Container> scope =
        std::make_shared<Container>(nullptr, &engine.Create("scope"));
    // Has to stay the last member: members are built in order of declaration, and MakeLoader uses
    // the prototypes, resources, engine, asset and scope above.
    GameAssetLoader& loader = MakeLoader();
};

TEST_F(LoadAsyncGroupTest, EndsWithTheLastAssetWhetherItIsThereOrNot) {
    LoadAsyncGroup group(loader);
    Add(group, &eye);
    Add(group, nullptr);
    Add(group, &eye);
    Start(group);
    EXPECT_EQ(loaded, "-") << "nothing is waited for where nothing is named";
    EXPECT_FALSE(group.Ended());
    // Between StartLoad and the end, Add and Reset both throw, so the list cannot change under a
    // running load.
    EXPECT_THROW(Add(group, &eye), Error);
    EXPECT_THROW(group.Reset(), Error);
    engine.RunFrame(0.02);
    EXPECT_EQ(loaded, "-++.");
    // Reset forgets the former assets too, or the second start would bring them again instead of a
    // lone '.'.
    group.Reset();
    Start(group);
    EXPECT_EQ(loaded, "-++..") << "an empty one ends at once";
}

TEST_F(LoadAsyncGroupTest, MayBeFilledAgainAsSoonAsItHasEnded) {
    LoadAsyncGroup group(loader);
    // The empty group ends inside StartLoad, and its callback refills the very group that is
    // calling. The captured string is read after Reset, so the running callback has to keep its
    // captures alive until it returns.
    group.StartLoad([&, again = std::string("again")] {
        group.Reset();
        Add(group, &eye);
        Start(group);
        loaded += again;
    });
    engine.RunFrame(0.02);
    EXPECT_EQ(loaded, "again+.");
}

TEST_F(LoadAsyncGroupTest, WhatIsCachedOrWantedNowComesAtOnce) {
    LoadAsyncGroup group(loader);
    group.UseCaching = true;
    Add(group, &eye);
    Start(group);
    EXPECT_EQ(loaded, "");
    engine.RunFrame(0.02);
    EXPECT_EQ(loaded, "+.");
    group.Reset();
    Add(group, &eye);
    Start(group);
    EXPECT_EQ(loaded, "+.+.");

    LoadAsyncGroup urgent(loader);
    urgent.LoadImmediately = true;
    Add(urgent, &eye);
    Start(urgent);
    EXPECT_EQ(loaded, "+.+.+.");
}

TEST_F(LoadAsyncGroupTest, InstancesTakeTheirServicesFromTheLoadersScope) {
    SceneObject* made = loader.LoadAndInstantiate(&eye, nullptr);
    ASSERT_TRUE(made);
    EXPECT_TRUE(made->Active());
    EXPECT_TRUE(loader.LoadAndInstantiate<Camera>(&eye, made));
    // The asset holds a Camera but no RootAssetsLoader. The failed request must leave nothing
    // behind, so the only child is the one from the Camera call.
    EXPECT_FALSE(loader.LoadAndInstantiate<RootAssetsLoader>(&eye, made));
    EXPECT_EQ(made->Children().size(), 1u);
    EXPECT_FALSE(loader.LoadAndInstantiate(nullptr, made));
}

}  // namespace
}  // namespace grindle
