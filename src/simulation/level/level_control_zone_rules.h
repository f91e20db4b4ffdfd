#pragma once

#include <string>

#include "foundation/pools/block_store.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

class EntityControlZone;

// Names the zones, and switches them on and off as the rules' steps say.
class LevelControlZoneRules : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelControlZoneRules"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    const List<EntityControlZone*>& GetControlZones() const { return zones_; }
    void EnableControlZone(int index, bool enable);
    void DisableForTutorial();
    Signal<const std::string&> Message;  // for the players: what changed

  private:
    void OnNextRuleStep();
    void EnableAll(const List<int>& indexes, bool enable, const char* what);
    void EnableSome(List<int> indexes, int count);
    std::string WithZoneNames(std::string text) const;

    List<EntityControlZone*> zones_;
};

}  // namespace grindle
