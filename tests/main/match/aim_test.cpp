// Who rests the pointer on somebody hits him, from wherever he stands.
#include <gtest/gtest.h>

#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "engine/render/stage/camera.h"
#include "main/support/game.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/entity_view.h"
#include "match/views/world_view.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

constexpr uint32_t kStraw = 47;

struct Counter : Live {
    int shots = 0;
    int hits = 0;
    void OnShot(CastData& cast) { shots += cast.Ability != nullptr; }
    void OnHit(CastData&, CastDataTarget&) { ++hits; }
};

// A yard with one man of straw who never falls, and nothing in between.
class ShootingRange : public Game {
  public:
    ShootingRange() {
        const GameConfig& data = config.Game.Data();
        for (const auto& layer : LayoutOf(data, "scrapyard").layers) {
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

        match = Start("practice-yard", false);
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
    // Where he is seen now, at that height. The pointer rests there for three shots.
    bool FireAt(float height) {
        const WorldView& views = match->Services().Get<WorldView>();
        const glm::vec3 place = views.Get(straw)->Position() + glm::vec3(0, height, 0);
        const glm::vec2 pixel(engine.stage.MainCamera()->GetView().ToScreen(place));
        const glm::vec2 screen = engine.stage.screen.size;
        if (pixel.x < 0 || pixel.y < 0 || pixel.x > screen.x || pixel.y > screen.y) return false;
        counter.shots = counter.hits = 0;
        Point(WindowEvent::Kind::PointerMove, pixel);
        Point(WindowEvent::Kind::PointerDown, pixel);
        Run(1.8);
        Point(WindowEvent::Kind::PointerUp, pixel);
        Run(1.2);
        return true;
    }

    LevelScene* match = nullptr;
    Ref<Entity> straw;
    Counter counter;

  private:
    static WorldLayoutTemplate& LayoutOf(const GameConfig& data, const char* scene) {
        return const_cast<WorldLayoutTemplate&>(*data.GetLevelSceneById(scene)->layout);
    }
};

TEST(Aim, WhoRestsThePointerOnSomebodyHitsHim) {
    constexpr float kBody = 0.9f, kHead = 1.7f;
    ShootingRange range;
    const FVector target = range.straw->Position();
    int tried = 0, missed = 0, outOfSight = 0;
    for (int degrees = 0; degrees < 360; degrees += 45) {
        const float angle = glm::radians(static_cast<float>(degrees));
        for (const float distance : {2.0f, 5.0f, 9.0f}) {
            const FVector place = target + FVector::FromUnreliable(std::cos(angle) * distance,
                                                                   std::sin(angle) * distance);
            for (const float height : {kBody, kHead}) {
                for (const bool hasWalked : {false, true}) {
                    const FVector start = hasWalked ? place - FVector::FromWhole(5, 0) : place;
                    range.PutHero(start);
                    if (hasWalked) {
                        range.Hold(Key::D, true);
                        for (int i = 0; i < 90 && range.Hero().Position().X() < place.X(); ++i) {
                            range.Run(0.01);
                        }
                        range.Hold(Key::D, false);
                        range.Run(0.01);
                    }
                    if (!range.FireAt(height)) {
                        ++outOfSight;
                        continue;
                    }
                    ++tried;
                    const auto [shots, hits] = std::pair(range.counter.shots, range.counter.hits);
                    missed += shots - hits;
                    EXPECT_GT(shots, 1);
                    EXPECT_EQ(hits, shots) << degrees << " degrees, " << distance << " away, at "
                                           << height << (hasWalked ? ", after a walk" : "");
                }
            }
        }
    }
    std::cout << tried << " places, " << missed << " missed, " << outOfSight << " out of sight\n";
    EXPECT_GT(tried, 60);
}

}  // namespace
}  // namespace grindle
