#pragma once

#include <optional>

#include "foundation/core/ref.h"
#include "foundation/math/fixed_number.h"
#include "foundation/pools/block_store.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;
class EntityControlZone;

// Puts the zones into the arena and turns holding them into score.
class LevelZoneControl : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelZoneControl"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

    // Lets the tutorial say what holding a zone is worth.
    void DisableForTutorial(std::optional<FixedNumber> scorePerSecond);

  private:
    void AddZones();
    void UpdateScoringValues();
    void OnZoneCapture(EntityControlZone& zone, int team);
    void OnZoneNeutralize(EntityControlZone& zone, int team, int previousTeam);
    void OnEntityDied(Entity& victim);
    FixedNumber& ScoreOf(int team) { return scores_[static_cast<size_t>(team)]; }

    List<Ref<Entity>> zones_;
    List<FixedNumber> scores_;  // by team; the shown score is the rounded one
    int neutralizeScore_ = 0;
    int captureScore_ = 0;
    int scoreForKill_ = 0;
    FixedNumber scorePerSecond_;
};

}  // namespace grindle
