#pragma once

#include <vector>

#include "config/gameplay/level_rules.h"
#include "foundation/routines/routine.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

// The announcements of the round, each at its time.
class LevelRuleMessaging : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelRuleMessaging"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    // Dispatched with each announcement; an empty one says that the last is no longer true.
    Signal<const LevelRuleMessage&> MessageTriggered;

  private:
    void GenerateDefaultMessages();
    Routine Announce();

    std::vector<LevelRuleMessage> messages_;
};

}  // namespace grindle
