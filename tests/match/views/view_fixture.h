/*
 * Builds a two-player test match and shows the first player's world through a WorldView on a scene
 * root. A test may change content and assets first, then calls Start, which starts the match,
 * fills the scope and runs two frames. After that Run moves the simulation, the prediction and the
 * engine on together, and Give and InMatch change heroes in the worlds of both clients.
 */
#pragma once

#include <gtest/gtest.h>

#include "app/app_installer.h"
#include "app/config/config.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
#include "match/match_components.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/support/listed_assets.h"
#include "match/views/skin/character_skin_generator.h"
#include "match/views/world_view.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/io/world_prediction.h"
#include "simulation/support/test_match.h"

namespace grindle {

// A match in which the first player sees something, and the second does not.
class ViewTest : public testing::Test {
  protected:
    ViewTest() {
        content.Entity(TestContent::kHero).prototype_id = "heroes/ranger";
        content.config.uiInGame.Make().worldspace.Make().levelCharacterEntity_id =
            "match/level_character";
        content.Entity(TestContent::kBolt).prototype_id = "match/thorn";
        RegisterMatchComponents(prototypes);
    }
    // Scene objects go first, while the scope, the match and the engine they may use still exist;
    // the scope follows. Root is null when a test has not called Start.
    ~ViewTest() override {
        if (root) root->DestroyNow();
        engine.life.Free();
        scope = nullptr;
    }

    void Start() {
        match = std::make_unique<TestMatch>(content);
        // The listed assets have to be in the config before the match starts, so a change to
        // assets after Start has no effect.
        match->config.Root().Register(ListAssets(assets), true);
        match->Start();
        root = &engine.Create("root");
        scope = std::make_shared<Container>(nullptr, root);
        scope->Install([&] {
            scope->BindInstance((*match)[0].world);
            scope->BindInstance(engine);
            InstallApp(*scope, resources, data, prototypes);
            scope->BindSingle<WorldScenoHooks>();
            scope->BindSingle<CharacterSkinGenerator>();
            scope->BindInstance(root->Add<WorldView>());
        });
        // Injection waits until everything is bound, the WorldView itself included.
        scope->Inject(*root);
        (*match)[0].world.IO->OnFramesCaughtUpToLive();
        Run(2);
    }
    void Run(int frames) {
        // The order matters: the match steps, then the first player's world predicts, and the
        // engine frame draws on what both have left.
        for (; frames > 0; --frames) {
            match->Run();
            (*match)[0].world.Prediction->Predict(FixedNumber::FromTwoDecimal(6));
            engine.RunFrame(1 / 15.0);
        }
    }
    // In the worlds of both players.
    template <class Action>
    void InMatch(int playerId, Action action) {
        for (const auto& client : match->clients) action(client->HeroOf(playerId));
    }
    // The effect is added in each client's world, or the two simulations would no longer agree. An
    // id that the config lacks would be dereferenced as null.
    void Give(int playerId, const std::string& effect) {
        InMatch(playerId, [&](Entity& hero) {
            hero.Effects->Add(*match->config->GetEffectById(effect), &hero, hero.Modifiers,
                              nullptr);
        });
    }
    Entity& Hero(int playerId) { return (*match)[0].HeroOf(playerId); }
    EntityView* ViewOf(const Entity& entity) { return scope->Get<WorldView>().Get(&entity); }

    TestContent content;
    // Every prototype that the records name.
    std::vector<std::string> assets{"match/level_character", "heroes/ranger",   "heroes/bruiser",
                                    "match/thorn",           "effects/burning", "effects/slowed",
                                    "effects/hit",           "effects/defeat"};
    // Config and Prototypes are built from resources, so it must stay declared above them.
    PackedResources resources;
    Config data{resources};
    Prototypes prototypes{resources};
    Engine engine;
    std::unique_ptr<TestMatch> match;
    std::shared_ptr<Container> scope;
    SceneObject* root = nullptr;
};

}  // namespace grindle
