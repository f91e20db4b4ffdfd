/*
 * Drives components that animate themselves, through the same three stages as other actions. Cache
 * lets each component store its values and registers the way back to them, Prepare registers its
 * starting state, and Perform inserts one tween per component, all at the same time and with the
 * same ease.
 */
#include "uikit/sequencer/actions/custom_action.h"

#include "engine/tweens/value_tween.h"

namespace grindle {

void UIAnimCustomAction::Cache(ObjectActionMap& resetMap) {
    for (UIAnimCustomActionComponent* component : customActions) {
        component->CacheValues();
        // The values are stored at once but restored later, when the component may be gone, hence
        // the weak reference.
        resetMap.SetTagAction(component, CustomActionTag, [component = Weak(component)] {
            if (component) component->ResetToCache();
        });
    }
}

void UIAnimCustomAction::Prepare(ObjectActionMap& preparationMap) {
    for (UIAnimCustomActionComponent* component : customActions) {
        preparationMap.SetTagAction(component, CustomActionTag, [component = Weak(component)] {
            if (component) component->PrepareState();
        });
    }
}

void UIAnimCustomAction::Perform(double time, Sequence& sequence) {
    for (UIAnimCustomActionComponent* component : customActions) {
        // The component has no value to read, so the getter is a constant 0; the tween runs from 0
        // to 1 by itself.
        const Property<float> value{component, [] { return 0.0f; },
                                    [=](float eased) { component->PerformAction(eased); }};
        sequence.Insert(time, FromTo(value, 0, 1, StepSettings(ease)));
    }
}

}  // namespace grindle
