// Who rests the pointer on somebody hits him, from wherever he stands.
#include <gtest/gtest.h>

#include "config/gameplay/entities.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "engine/render/stage/camera.h"
#include "main/flow/scene_names.h"
#include "main/match/game_program.h"
#include "main/match/match_setup.h"
#include "match/level_loader.h"
#include "match/level_scene.h"
#include "match/runtime/world_sceno_runner.h"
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
constexpr float kFrame = 1 / 60.0f;

struct Counter : Live {
    int shots = 0;
    int hits = 0;
    void OnShot(CastData& cast) { shots += cast.Ability != nullptr; }
    void OnHit(CastData&, CastDataTarget&) { ++hits; }
};

// A yard with one man of straw who never falls, and nothing in between.
class ShootingRange {
  public:
    ShootingRange() : program({.name = "Tester", .account = "tester"}, {}) {
        const GameConfig& config = program.config.Game.Data();
        auto& layers = LayoutOf(config, "scrapyard").layers;
        for (const auto& layer : layers) {
            if (layer->layer == PhysicsLayer::Wall || layer->layer == PhysicsLayer::Obstacle) {
                layer->lines.clear();
                layer->circles.clear();
            }
        }
        const_cast<LevelRuleTemplate&>(*config.GetLevelRuleById("practice")).uiHudPanels_id.clear();
        auto& script = LayoutOf(config, "practice-script").nodes;
        while (script.size() > 3) script.pop_back();  // two things of the yard, and one target
        const_cast<EntityTemplate&>(*config.GetEntityById(kStraw)).hp->value3dp = 1000000000;

        engine.scenes.Load(kBlankScene);
        engine.RunFrame(0);
        const auto setup = MakeSetup("practice-yard", 5);
        program.Matchmaking().CreateRoom({.setup = setup, .offlineMode = true});
        program.Matchmaking().FrameSync()->InitSync([](const SetupPtr&, int) {});
        auto& levels = program.scopes.App()->Get<LevelLoader>();
        levels.Load(levels.Prepare(setup));
        engine.RunFrame(0);
        match = engine.scenes.FindFirst<LevelScene>();
        match->Player().Want(*match->Player().Characters()[0]);
        Run(5);
        for (const Ref<Entity>& entity : match->World().Entities->Entities()) {
            if (entity->Template.id == kStraw) straw = entity;
        }
        straw->Abilities->PostReceiveDamage.Add(Bind<&Counter::OnHit>(&counter));
        Hero().Abilities->ProducedAbility.Add(Bind<&Counter::OnShot>(&counter));
    }

    Entity& Hero() { return *match->World().Players->UserEntity(); }
    void Run(double seconds) {
        for (double time = 0; time < seconds; time += kFrame) engine.RunFrame(kFrame);
    }
    void PutHero(FVector position) {
        Hero().SetPosition(position);
        Hero().SetTargetPosition(position);
        Hero().Positioning->ViewPredictedPosition = position;
        Hero().Positioning->ViewPredictedTargetPosition.reset();
        Run(1);  // until the picture stands still
    }
    void Hold(Key key, bool down) {
        const auto kind = down ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp;
        engine.input.incoming.push_back({.kind = kind, .key = key});
    }
    // Where he is seen now, at that height. The pointer rests there for three shots.
    bool FireAt(float height) {
        const WorldView& views = match->Services().Get<WorldView>();
        const glm::vec3 place = views.Get(straw)->Position() + glm::vec3(0, height, 0);
        const glm::vec2 pixel(engine.stage.MainCamera()->GetView().ToScreen(place));
        const glm::vec2 screen = engine.stage.screen.size;
        if (pixel.x < 0 || pixel.y < 0 || pixel.x > screen.x || pixel.y > screen.y) return false;
        counter.shots = counter.hits = 0;
        const auto point = [&](WindowEvent::Kind kind) {
            engine.input.incoming.push_back({.kind = kind, .position = pixel});
        };
        point(WindowEvent::Kind::PointerMove);
        point(WindowEvent::Kind::PointerDown);
        Run(1.8);
        point(WindowEvent::Kind::PointerUp);
        Run(1.2);
        return true;
    }

    GameProgram program;
    Engine& engine = program.engine;
    LevelScene* match = nullptr;
    Ref<Entity> straw;
    Counter counter;

  private:
    static WorldLayoutTemplate& LayoutOf(const GameConfig& config, const char* scene) {
        return const_cast<WorldLayoutTemplate&>(*config.GetLevelSceneById(scene)->layout);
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
