/*
 * Plays through screens and levels and notes what turns up on the way. PrintMet opens each row on
 * one shared stage, then plays each level with six seeds on stages of their own. A single Met
 * watches all of this: it runs a stage in short steps and adds what it finds to its sets. Only at
 * the end does it print them, next to the effects of the config that are not among them.
 */
#include "tour/tour_met.h"

#include <iostream>
#include <set>

#include "config/gameplay/effects.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "match/level_scene.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"

namespace grindle {
namespace {

class Met {
  public:
    void Watch(TourStage& stage, double seconds) {
        constexpr double kStep = 0.25;
        // Looks after each quarter of a second, so an effect that comes and goes between two looks
        // is missed. Time is rounded up to whole steps: 0.3 seconds run as 0.5.
        for (double time = 0; time < seconds; time += kStep) {
            stage.Run(kStep);
            Look(stage.engine);
        }
    }
    void Print(const GameConfig& config) const {
        std::cout << "Components:";
        for (const std::string_view name : components_) std::cout << " " << name;
        std::cout << "\nEffects:";
        for (const std::string& id : effects_) std::cout << " " << id;
        std::cout << "\nEffects that nobody met:";
        for (const auto& effect : config.effects) {
            if (!effects_.contains(effect->id)) std::cout << " " << effect->id;
        }
        std::cout << "\n";
    }

  private:
    void Look(Engine& engine) {
        for (const Scene* scene : {&engine.scenes.Current(), &engine.scenes.Lasting()}) {
            for (const SceneObject* object : scene->Objects()) Look(*object);
        }
        // Most screens of a menu have no match; then only components are noted.
        auto* match = engine.scenes.FindFirst<LevelScene>();
        if (!match) return;
        for (const Ref<Entity>& entity : match->World().Entities->Entities()) {
            for (const Ref<EffectGroup>& group : entity->Effects->Groups()) {
                effects_.insert(group->Effect.id);
            }
        }
    }
    void Look(const SceneObject& object) {
        // An inactive object hides its children as well, so the whole branch is left out.
        if (!object.Active()) return;
        for (const Component* part : object.Components()) components_.insert(part->Class().name);
        for (const SceneObject* child : object.Children()) Look(*child);
    }

    // These are views, and they are printed after the stages they came from are gone, so the names
    // of classes have to last as long as the program. The ids of effects are copied instead.
    std::set<std::string_view> components_;
    std::set<std::string> effects_;
};

}  // namespace

void PrintMet(const std::vector<TourRow>& rows) {
    constexpr int kSeeds = 6;
    constexpr double kSeconds = 90;
    constexpr glm::ivec2 kSize{1280, 720};
    Met met;
    std::vector<std::string> levels;
    {
        // This stage ends with the block, before the first match starts. The ids of the levels are
        // copied out because its config goes with it.
        TourStage stage(kSize);
        for (const TourRow& row : rows) {
            row.open(stage, TourData::Most);
            met.Watch(stage, row.seconds);
            stage.Clear();
        }
        for (const auto& level : stage.program.config.Game.Data().levels) {
            levels.push_back(level->id);
        }
    }
    // Matches are played in a program of its own each, as the first of its evening.
    for (const std::string& level : levels) {
        for (int seed = 1; seed <= kSeeds; ++seed) {
            TourStage stage(kSize);
            stage.Play(level, seed);
            met.Watch(stage, kSeconds);
        }
    }
    // The earlier stages are gone, so a new one lends its config for the list of effects.
    TourStage stage(kSize);
    met.Print(stage.program.config.Game.Data());
}

}  // namespace grindle
