/*
 * Switches objects on and off so that those listed for the current state are the ones shown.
 * Waking turns the state names into numbers before the first comparison, then shows the state and
 * sets the time of the next poll. Later updates repeat this by the game clock.
 */
#include "uikit/symbols/ui_state_item.h"

#include <algorithm>

#include "engine/frame/engine.h"

namespace grindle {

void UIStateItem::OnWake() {
    for (ObjectState& state : states) {
        // A name the subclass does not know leaves the stored number as it was.
        state.StateInt = StateNamed(state.State).value_or(state.StateInt);
    }
    UpdateState();
    SetNextUpdateTime();
}

void UIStateItem::SetNextUpdateTime() {
    nextUpdateTime_ = GetEngine().time.game + GetUpdateFrequency();
}

void UIStateItem::OnUpdate() {
    if (!UseUpdateFrequency() || GetEngine().time.game <= nextUpdateTime_) return;
    UpdateState();
    SetNextUpdateTime();
}

// Objects that several looks have in common are not switched off and on again.
void UIStateItem::UpdateState() {
    currentState_ = CalculateState();
    const auto isCurrent = [this](const ObjectState& state) {
        return state.StateInt == currentState_;
    };
    const auto current = std::find_if(states.begin(), states.end(), isCurrent);
    for (const ObjectState& state : states) {
        // With A {x, y}, B {y, z} and B current, A switches off only x and leaves y to B. If no
        // entry matches, all listed objects go off.
        for (SceneObject* object : state.ToEnable) {
            const bool belongsToCurrent =
                current != states.end() && &state != &*current &&
                std::find(current->ToEnable.begin(), current->ToEnable.end(), object) !=
                    current->ToEnable.end();
            if (!belongsToCurrent) object->SetActive(isCurrent(state));
        }
    }
}

}  // namespace grindle
