/*
 * Hands the signal validator a lookup that gives the scene path of an inactive component's object,
 * and an empty path for anything else, before switching all validations on.
 */
#include "scenekit/signals/signal_validation.h"

#include "foundation/signals/game_signals_validator.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void EnableSignalValidation() {
    GameSignalsValidator::PathIfInactive = [](const Live& target) -> std::string {
        const auto* component = dynamic_cast<const Component*>(&target);
        if (!component || component->Object().Active()) return "";
        return GetHierarchicalPath(component->Object());
    };
    GameSignalsValidator::EnableAllValidations();
}

}  // namespace grindle
