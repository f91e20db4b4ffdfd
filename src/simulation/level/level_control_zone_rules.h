#pragma once

#include <string>

#include "foundation/core/ref.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;
class EntityControlZone;

// Names the zones, and switches them on and off as the rules' steps say.
class LevelControlZoneRules : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelControlZoneRules"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    List<EntityControlZone*> GetControlZones() const;
    void EnableControlZone(int index, bool enable);
    void DisableForTutorial();
    Signal<const std::string&> Message;  // for the players: what changed

  private:
    void OnNextRuleStep();
    void EnableAll(const List<int>& indexes, bool enable, const char* what);
    void EnableSome(List<int> indexes, int count);
    std::string WithZoneNames(std::string text) const;

    List<Ref<Entity>> zones_;  // also those that are gone: the rules go by their number
};

}  // namespace grindle
