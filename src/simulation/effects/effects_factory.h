#pragma once

#include <memory>

#include "simulation/core/component.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Turns an effect's configuration into its behaviours, in the order in which they start and step.
class EffectsFactory : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "EffectsFactory"; }

    static List<std::unique_ptr<EntityEffect>> CreateComponents(const EffectTemplate& effect);
};

}  // namespace grindle
