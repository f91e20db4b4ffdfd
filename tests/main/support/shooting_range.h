#pragma once

#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "engine/render/stage/camera.h"
#include "main/support/game.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_players.h"

namespace grindle {

// A yard with one man of straw who never falls, and nothing in between.
class ShootingRange : public Game {
  public:
    // Arms the hero with that weapon, or the first one.
    explicit ShootingRange(const char* weapon = "Crossbow", glm::ivec2 window = {1280, 720},
                           float dpi = 96) {
        engine.stage.screen = {window, dpi};
        auto& data = const_cast<GameConfig&>(config.Game.Data());
        for (auto& layer : LayoutOf(data, "scrapyard").layers) {
            if (layer->layer != PhysicsLayer::Wall && layer->layer != PhysicsLayer::Obstacle)
                continue;
            layer->lines.clear();
            layer->circles.clear();
        }
        const_cast<LevelRuleTemplate&>(*data.GetLevelRuleById("practice")).uiHudPanels_id.clear();
        auto& script = LayoutOf(data, "practice-script").nodes;
        while (script.size() > 3) script.pop_back();  // two things of the yard, and one target
        const_cast<EntityTemplate&>(*data.GetEntityById(kStraw)).hp->value3dp = 1000000000;

        // The second world of replays would not know where the test has put the hero.
        data.GameplaySettings->instantReplay = nullptr;

        match = Enter("practice-yard", false);
        for (const auto& character : match->Player().Characters()) {
            if (character->card->template_()->name == weapon) match->Player().Want(*character);
        }
        Run(5);
        frame = 1 / 60.0;
        for (const Ref<Entity>& entity : match->World().Entities->Entities()) {
            if (entity->Template.id == kStraw) straw = entity;
        }
        straw->Abilities->PostReceiveDamage.Add(Bind<&Counter::OnHit>(&counter));
        Hero().Abilities->ProducedAbility.Add(Bind<&Counter::OnShot>(&counter));
    }

    Entity& Hero() { return *match->World().Players->UserEntity(); }
    void PutHero(FVector position) {
        Hero().SetPosition(position);
        Hero().SetTargetPosition(position);
        Hero().Positioning->ViewPredictedPosition = position;
        Hero().Positioning->ViewPredictedTargetPosition.reset();
        Run(1);  // until the picture stands still
    }

    struct Counter : Live {
        int shots = 0;
        int hits = 0;
        void OnShot(CastData& cast) { shots += cast.Ability != nullptr; }
        void OnHit(CastData&, CastDataTarget&) { ++hits; }
    };

    LevelScene* match = nullptr;
    Ref<Entity> straw;
    Counter counter;

  private:
    static constexpr uint32_t kStraw = 47;

    static WorldLayoutTemplate& LayoutOf(const GameConfig& data, const char* scene) {
        return const_cast<WorldLayoutTemplate&>(*data.GetLevelSceneById(scene)->layout);
    }
};

}  // namespace grindle
