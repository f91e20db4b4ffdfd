/*
 * Builds a simulated match and the scene that shows it to the first client, and takes both down in
 * a fixed order. Derived fixtures fill in content and assets, then call StartScene with a function
 * that adds their own bindings. World and Hero reach into the first client, so they need a started
 * match.
 */
#pragma once

#include <gtest/gtest.h>

#include "app/app_installer.h"
#include "app/config/config.h"
#include "app/language/lang.h"
#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
#include "gameui/heroes/character_skin_generator.h"
#include "simulation/io/world_io.h"
#include "simulation/support/test_match.h"
#include "worldview/support/listed_assets.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"
#include "worldview/worldview_components.h"

namespace grindle {

// A match and the scene in which the first player sees it.
class MatchSceneTest : public testing::Test {
  protected:
    MatchSceneTest() { RegisterWorldViewComponents(prototypes); }
    ~MatchSceneTest() override { EndScene(); }

    // Starts the match and its scene; the caller binds what else that has.
    template <class Bind>
    void StartScene(int players, Bind bind) {
        match = std::make_unique<TestMatch>(content, players);
        // The assets must be known before the match starts, so a test lists them before it calls
        // StartScene.
        match->config.Root().Register(ListAssets(assets), true);
        match->Start();
        root = &engine.Create("root");
        scope = std::make_shared<Container>(nullptr, root);
        scope->Install([&] {
            scope->BindInstance(engine);
            InstallApp(*scope, resources, data, prototypes);
            scope->BindInstance(World());
            scope->BindSingle<WorldScenoHooks>();
            scope->BindSingle<CharacterSkinGenerator>();
            bind();
            scope->BindInstance(root->Add<WorldView>());
        });
        // Injection waits until everything is bound, including what the caller adds. Only then is
        // the world told that it is live.
        scope->Inject(*root);
        World().IO->OnFramesCaughtUpToLive();
    }
    // Ends the scene, before anything ends that the caller has bound.
    void EndScene() {
        // May run more than once, since derived fixtures end the scene before this destructor
        // does: the exchange leaves root null, so it is destroyed only once.
        if (root) std::exchange(root, nullptr)->DestroyNow();
        engine.life.Free();
        scope = nullptr;
    }
    GameWorld& World() { return (*match)[0].world; }
    Entity& Hero(int playerId) { return (*match)[0].HeroOf(playerId); }

    // The order matters: members are made from top to bottom, so resources precede data and
    // prototypes, which are built from them. They end in reverse, so the scope goes before the
    // match and the engine.
    TestContent content;
    std::vector<std::string> assets;  // every prototype that the records name
    PackedResources resources;
    Config data{resources};
    SettingsStore settings;
    DeviceSettings device{settings, settings};
    Lang lang{data.Lang, device};
    Prototypes prototypes{resources};
    Engine engine;
    std::unique_ptr<TestMatch> match;
    std::shared_ptr<Container> scope;
    SceneObject* root = nullptr;
};

}  // namespace grindle
