/*
 * Sets up a match of two players with a scene that shows it, for tests of what the views make of
 * the simulation. The constructor fills in the config and the assets, Start builds the scene from
 * them, and Run then moves everything on. InMatch and Give change both clients' worlds alike,
 * since a change in just one would let them drift apart.
 */
#pragma once

#include "config/gameplay/entities.h"
#include "config/ui/match.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/io/world_prediction.h"
#include "worldview/support/match_scene_test.h"

namespace grindle {

// A match in which the first player sees something, and the second does not.
class ViewTest : public MatchSceneTest {
  protected:
    ViewTest() {
        content.Entity(TestContent::kHero).prototype_id = "heroes/ranger";
        content.config.uiInGame.Make().worldspace.Make().levelCharacterEntity_id =
            "match/level_character";
        content.Entity(TestContent::kBolt).prototype_id = "match/thorn";
        assets = {"match/level_character", "heroes/ranger",  "heroes/bruiser", "match/thorn",
                  "effects/burning",       "effects/slowed", "effects/hit",    "effects/defeat"};
    }

    void Start() {
        StartScene(2, [] {});
        // The first frames give the heroes their views, which ViewOf can find from then on.
        Run(2);
    }
    // One frame is a step of the match, then a prediction, then the picture, which thus shows the
    // newest state.
    void Run(int frames) {
        for (; frames > 0; --frames) {
            match->Run();
            World().Prediction->Predict(FixedNumber::FromTwoDecimal(6));
            engine.RunFrame(1 / 15.0);
        }
    }
    // Does something in the worlds of both players.
    template <class Action>
    void InMatch(int playerId, Action action) {
        for (const auto& client : match->clients) action(client->HeroOf(playerId));
    }
    void Give(int playerId, const std::string& effect) {
        InMatch(playerId, [&](Entity& hero) {
            hero.Effects->Add(*match->config->GetEffectById(effect), &hero, hero.Modifiers,
                              nullptr);
        });
    }
    EntityView* ViewOf(const Entity& entity) { return scope->Get<WorldView>().Get(&entity); }
};

}  // namespace grindle
