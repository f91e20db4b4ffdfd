#pragma once

#include <memory>

#include "foundation/core/ref.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/numbers_stack.h"
#include "simulation/level/line_progress.h"

namespace grindle {

class Entity;
struct LevelRulePayload;

// A cart that teams push along a path by standing around it: towards each other's end, or one team
// only, against the clock. In overtime the path closes in from both sides.
class LevelPayloadManager : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelPayloadManager"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

    EntityControlZone& KartControlZone() const { return *zone_; }
    const LineProgress& Line() const { return *line_; }
    FixedNumber Progress() const { return line_->Progress(); }
    void SetProgress(FixedNumber progress) { line_->SetProgress(progress); }
    FixedNumber SpeedDelta() const { return progressDelta_; }  // of this frame
    NumbersStack SpeedMultiplier{FixedNumber::One};
    bool IsSingleDirection() const;
    // Whether overtime runs although a team leads, because the cart is fought for.
    bool IsInContestedOvertimeMode() const { return isInContestedOvertime_; }
    bool IsWaitingForReset() const { return resetTime_ > 0; }
    bool IsKartInContestedState() const;
    int GetTeamForCheckPointIndex(int index) const;  // on whose side it lies
    Signal<> Reset;

  private:
    void SpawnKart();
    FixedNumber NextDelta() const;
    void PlaceKart(FixedNumber delta, bool jump);
    void ResetKart();
    void ProcessGameTime();
    void ChangeToOvertime();
    void TickOvertime();
    void ScoreCheckpoints();
    void ReachCheckpoint(int index);
    void ScoreDistance(FixedNumber moved);
    void Scored();
    void EndIfAtEnd();
    CircleShape* GetTeamSpawnPoint(int team) const;
    int HalfOfCheckpoints() const { return static_cast<int>(line_->Checkpoints.size()) / 2; }
    FixedNumber ResetDelay() const;

    const LevelRulePayload* rules_ = nullptr;
    Ref<Entity> kart_;
    EntityControlZone* zone_ = nullptr;
    std::unique_ptr<LineProgress> line_;
    // How fast the ends of the path come in during overtime, in a second.
    FixedNumber minClosing_;
    FixedNumber maxClosing_;
    bool isInContestedOvertime_ = false;
    FixedNumber progressDelta_;
    FixedNumber resetTime_ = FixedNumber::NegativeOne;  // world time; below 0: none is due
    FixedNumber teamProgress_[2];                       // how far each team has pushed
};

}  // namespace grindle
