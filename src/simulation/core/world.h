#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "foundation/core/ref.h"
#include "foundation/math/fixed_number.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

class AchievementTracker;
class EffectsFactory;
class EntityFactory;
class LevelPowerUpSpawner;
class LevelRules;
class LevelScores;
class WorldAbilityOutputs;
class WorldAbilityTargeting;
class WorldEntities;
class WorldIO;
class WorldLayout;
class WorldNodes;
class WorldPathFinder;
class WorldPlayers;
class WorldPrediction;
class WorldRandom;
class WorldTasksRunner;
class WorldTeams;
struct EffectTemplate;
struct EntityTemplate;
struct WorldResultTO;

// The deterministic world of one match. Every participant builds one from the same setup, feeds it
// the same frames, and reaches the same bits. It knows nothing of windows, sockets or clocks.
class GameWorld : public Live {
  public:
    static constexpr int STATE_HASH_IO_BITS = 12;

    explicit GameWorld(WorldSetup& setup);
    ~GameWorld() override;

    // Owns what lives shorter than the match; see ref.h.
    Lifetimes lifetimes;

    WorldSetup& Setup;
    WorldRandom* Random = nullptr;
    WorldTasksRunner* Tasks = nullptr;
    LevelRules* Rules = nullptr;
    WorldNodes* Nodes = nullptr;
    WorldLayout* Layout = nullptr;
    WorldPathFinder* Pathfinder = nullptr;
    WorldAbilityTargeting* AbilityTargeting = nullptr;
    WorldAbilityOutputs* AbilityOutputs = nullptr;
    EffectsFactory* effectsFactory = nullptr;
    EntityFactory* entityFactory = nullptr;
    WorldEntities* Entities = nullptr;
    WorldTeams* Teams = nullptr;
    WorldPlayers* Players = nullptr;
    WorldPrediction* Prediction = nullptr;
    WorldIO* IO = nullptr;
    // These pointers are set by the WorldComponentsInstaller.
    LevelScores* Scores = nullptr;
    LevelPowerUpSpawner* PowerUpSpawner = nullptr;
    AchievementTracker* achievementTracker = nullptr;

    template <class T>
    T* AddComponent() {
        auto component = std::make_unique<T>();
        T* added = component.get();
        Attach(std::move(component));
        return added;
    }
    // The first component that is a T, in add order before the first frame, in frame order after.
    template <class T>
    T* FindComponent() const {
        for (const auto& component : components_) {
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    const std::vector<std::unique_ptr<AbstractWorldComponent>>& Components() const {
        return components_;
    }

    // Steps the world by one frame. Only WorldIO calls it, at the end of each input frame.
    void Tick(FixedNumber deltaTime);
    // Ends the match once and builds its result.
    void End();

    FixedNumber SecondsPerFrame() const { return FixedNumber::One / 15; }
    int Frame() const { return frame_; }
    FixedNumber TickDeltaTime() const { return tickDeltaTime_; }
    FixedNumber Time() const { return time_; }
    bool HasEnded() const { return hasEnded_; }
    const WorldResultTO* EndResult() const { return endResult_.get(); }
    Signal<> Ended;

    // The hash of the world's state: it differs between participants as soon as their worlds do.
    int GetStateHashCode() const;
    static std::string CreateWorldHashString(int hash);
    void DoFullWorldVerboseLog() const;

    // The entities that views should load before play, named by the components that will use them.
    std::vector<const EntityTemplate*> EntitiesToPreload;
    std::vector<const EffectTemplate*> EffectsToPreload;
    std::string debugName = "GameWorld(default)";

  private:
    void Attach(std::unique_ptr<AbstractWorldComponent> component);
    void InitializeComponents();

    std::vector<std::unique_ptr<AbstractWorldComponent>> components_;
    bool initializedComponents_ = false;
    int frame_ = 0;
    FixedNumber tickDeltaTime_;
    FixedNumber time_;
    bool hasEnded_ = false;
    std::unique_ptr<WorldResultTO> endResult_;
};

}  // namespace grindle
