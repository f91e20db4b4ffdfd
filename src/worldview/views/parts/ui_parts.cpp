/*
 * Small helpers for the UI: one tweens the fill of an image, one shows objects in turn for set
 * times, and one adds its object to the world-space UI.
 */
#include "worldview/views/parts/ui_parts.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void UIImageFillAnimation::OnStart() {
    if (!image) image = Object().Get<UiImage>();
    if (!image) return;
    // Read before fromValue is applied, or a negative toValue would end at the start value instead
    // of the original fill.
    const float end = toValue < 0 ? image->FillAmount() : toValue;
    if (fromValue >= 0) image->SetFillAmount(fromValue);
    const auto fill = PropertyOf<&UiImage::FillAmount, &UiImage::SetFillAmount>(image);
    GetEngine().tweens.Start(To(fill, end, {.seconds = duration}));
}

void ScreenSequencer::OnWake() {
    SetAllActive(false, sequencedObjects);
}

Routine ScreenSequencer::Show() {
    // Objects without a life time are never shown.
    for (size_t i = 0; i < sequencedObjects.size() && i < lifeTimes.size(); ++i) {
        // Held weakly because the object may be destroyed during the wait.
        const Weak<SceneObject> shown = sequencedObjects[i];
        SetActiveIfExists(shown.Get(), true);
        co_await Seconds{static_cast<double>(lifeTimes[i])};
        SetActiveIfExists(shown.Get(), false);
    }
}

void WorldSpaceUIView::Inject(Container& scope) {
    scope.Get(worldUi_);
}

void WorldSpaceUIView::OnStart() {
    worldUi_->Add(&Object());
}

}  // namespace grindle
