#pragma once

#include "config/gameplay/level_nodes_modes.h"
#include "simulation/entities/entity_objective_interest.h"
#include "simulation/level/nodes/tutorial_node.h"

namespace grindle {

class EntityControlZone;
class LevelPayloadManager;
class LvlPickupFlagSpawnNode;

// A tutorial that only waits until the player has a hero; no bot comes or goes meanwhile.
class LvlTutorialWaitForUserHeroChoiceNode
    : public NodeOf<LvlTutorialWaitForUserHeroChoiceTemplate, TutorialNode> {
  public:
    using NodeOf::NodeOf;
    void Start() override;

  private:
    Routine Run();
};

// The tutorial for control zones: take the one next to the spawn point, then go to the second. The
// player's team-mates follow him.
class LvlTutorialControlZonesNode : public NodeOf<LvlTutorialControlZonesTemplate, TutorialNode>,
                                    public IEntityObjectiveInterest {
  public:
    using NodeOf::NodeOf;
    void Start() override;

    EntityControlZone* FirstControlZone = nullptr;
    EntityControlZone* SecondControlZone = nullptr;  // may be missing
    EntityControlZone* CurrentControlZone = nullptr;
    bool IsInFirstControlZonePhase() const { return CurrentControlZone == FirstControlZone; }

    FVector Position() const override;
    FVector PlaceFor(const Entity& entity) const override {
        return PlaceOfFriend(entity, Position());
    }
    FixedNumber ZoneRadius() const override { return FixedNumber::FromInt(3); }
    bool Enabled() const override { return LevelNode::Enabled(); }
    bool IsHighPriorityFor(const Entity& entity) const override;

  private:
    void InitControlZones();
    Routine Run();
    void StartSecondPhase();

    bool userBeenTo2ndCz_ = false;
};

// The tutorial for the flag: get to it and pick it up.
class LvlTutorialDeathmatchFlagNode : public NodeOf<LvlTutorialDeathmatchTemplate, TutorialNode>,
                                      public IEntityObjectiveInterest {
  public:
    using NodeOf::NodeOf;
    void Start() override;

    FVector Position() const override;
    FVector PlaceFor(const Entity& entity) const override {
        return PlaceOfFriend(entity, Position());
    }
    FixedNumber ZoneRadius() const override { return FixedNumber::FromInt(3); }
    bool Enabled() const override { return LevelNode::Enabled(); }
    bool IsHighPriorityFor(const Entity& entity) const override;

  private:
    Routine Run();
    Routine WaitForUserToGetToFlag();

    LvlPickupFlagSpawnNode* flagNode_ = nullptr;
};

// The tutorial for the payload: get to the kart. It is slow under the enemies, also later.
class LvlTutorialPayloadNode : public NodeOf<LvlTutorialPayLoadTemplate, TutorialNode> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    void Tick() override;

  private:
    Routine Run();
    Routine WaitForUserToGetToKart();

    LevelPayloadManager* payload_ = nullptr;
    LockToken slowed_;
};

}  // namespace grindle
