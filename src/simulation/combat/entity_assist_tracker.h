#pragma once

#include <optional>

#include "config/gameplay/enums.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

class CastData;
class EffectGroup;
struct CastDataTarget;

// Remembers for a while who hurt, healed, helped or hindered a hero, and gives them their share
// when the hero dies or kills.
class EntityAssistTracker : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityAssistTracker"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;

    FastSignal<Entity&> KillAssisted;  // by this hero; with the victim
    FastSignal<PlayerStatKey, FixedNumber> StatAdded;
    FastSignal<PlayerStatKey, FixedNumber> StatSet;

    // Each contribution to a hero's fights starts the time anew for all of the same producer.
    void Record(PlayerStatKey stat, const Entity& producer, FixedNumber value);
    void RemoveEntity(PlayerStatKey stat, const Entity& producer);
    int FindRecentsCount(PlayerStatKey stat, FixedNumber minValue, int maxCount) const;
    // Gives the shares in a kill; called on the killer's tracker.
    void ProcessKillingTarget(const Entity& victim);

  private:
    struct Contribution {
        PlayerStatKey stat;
        int producerUid;
        FixedNumber value;
        FixedNumber expireTime;
    };
    void OnPostReceiveDamage(CastData& cast, CastDataTarget& target);
    void OnKilledBy(Entity& killer);
    void OnEffectAdded(EffectGroup& group);
    void DispatchAssists(PlayerStatKey stat, FixedNumber minValue);
    void UpdateRecent(PlayerStatKey stat);

    List<Contribution> contributions_;  // in the order of each producer's first
    int framesSinceRefresh_ = 0;
};

struct EntityPair {
    Entity* victim;
    Entity* killer;  // the victim itself when nobody hurt it lately
};
// Who is to be credited for a death; nothing for what does not count as a kill.
std::optional<EntityPair> GetVictimAndKiller(Entity& victim);

}  // namespace grindle
