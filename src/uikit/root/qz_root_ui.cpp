/*
 * Builds the root of the UI on waking, keeps it across scene changes and clears its layers when a
 * scene is unloaded. The four layers are stretched children of the root, and the HUD and dialog
 * layers also keep to the safe region. SetScreenConfig picks the settings for the present
 * orientation and passes them to those regions and the scaler; SafeArea reads the same settings
 * later. The layers and rect_ are set in OnWake, so the methods that use them need it to have run.
 */
#include "uikit/root/qz_root_ui.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/events/event_system.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/dialogs/qz_ui_dialogs.h"
#include "uikit/root/markers.h"
#include "uikit/root/ordering.h"
#include "uikit/root/safe_region_components.h"
#include "uikit/root/stretch.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

// The callbacks look up events_ when they run, not now: it is found only in OnWake.
QZRootUI::QZRootUI()
    : interactionLocker_([this] { EnableEvents(false); }, [this] { EnableEvents(true); }) {}

void QZRootUI::OnWake() {
    GetEngine().scenes.Keep(Object());
    rect_ = &AddMissingComponent<UiRect>(Object());
    bottom_ = &CreateLayer("Bottom", SortOrder_BottomLayer, false);
    hud_ = &CreateLayer("Huds", SortOrder_HudLayer, true);
    dialog_ = &CreateLayer("Dialogs", SortOrder_DialogLayer, true);
    transition_ = &CreateLayer("Transition", SortOrder_TransitionLayer, false);
    // Runs once the four layers exist; other children of the root count as 0 unless they bring an
    // order of their own.
    QZUIOrdering::ApplyOrdering(Object());
    events_ = Object().FindFirst<EventSystem>(SceneObject::Search::All);
    // The UI goes on without an event system: EnableEvents then does nothing, and HasInputActivity
    // reports false.
    if (!events_) Logger::Error(ErrorCodes::NotError, "RooUI is missing reference to EventSystem.");
    dialogs_ = &AddMissingComponent<QZUIDialogs>(Object());
    transitions_ = &AddMissingComponent<QZUITransitions>(Object());
    GetEngine().scenes.Unloaded.Add(Bind<&QZRootUI::OnSceneUnloaded>(this));
}

void QZRootUI::OnDestroy() {
    // Undoes the binding made in OnWake; otherwise the signal would still call this object after
    // its end.
    GetEngine().scenes.Unloaded.Remove(Bind<&QZRootUI::OnSceneUnloaded>(this));
}

SceneObject& QZRootUI::CreateLayer(const char* name, int sortOrder, bool inSafeRegion) {
    SceneObject& layer = GetEngine().Create(name, &Object());
    StretchToParent(layer.Add<UiRect>());
    layer.Add<QZUIOrdering>().sortOrder = sortOrder;
    if (inSafeRegion) layer.Add<QZUISafeRegionConstrain>();
    return layer;
}

SceneObject* QZRootUI::AddPrototypeToLayer(const SceneObject* prototype, SceneObject& layer,
                                           Container* scope) {
    return prototype ? &GetEngine().Instantiate(*prototype, &layer, scope) : nullptr;
}

// --- The screen

void QZRootUI::SetScreenConfig(std::vector<QZUIScreenConfig> configs) {
    configs_ = std::move(configs);
    const ScreenOrientation held = OrientationOf(GetEngine().stage.screen.size);
    const auto serves = [&](const QZUIScreenConfig& config) {
        const auto& served = config.ScreenOrientations;
        return std::find(served.begin(), served.end(), held) != served.end();
    };
    const auto config = std::find_if(configs_.begin(), configs_.end(), serves);
    // The first match wins; without one the earlier settings stay in force.
    if (config == configs_.end()) return;
    current_ = *config;
    float& match = current_->ScalerMatchWidthOrHeight;
    // Clamps the value in current_, while the list in configs_ keeps what was passed in.
    match = std::clamp(match, 0.0f, 1.0f);
    for (const SceneObject* layer : {bottom_, hud_, dialog_, transition_}) {
        // The bottom and transition layers were made without this component, so they go on filling
        // the whole canvas.
        if (auto* region = layer->Get<QZUISafeRegionConstrain>()) {
            region->ApplyOffset(current_->Offset);
        }
    }
    if (auto* scaler = Object().Get<CanvasScaler>()) scaler->match = match;
}

Rect QZRootUI::SafeArea() const {
    const RectOffset covered = current_ ? current_->Offset : RectOffset{};
    const Rect canvas = rect_->Area();
    // On a canvas from 0 to 1000, offsets of 50 on the left and 30 on the right leave 50 to 970.
    return {canvas.min + glm::vec2(covered.left, covered.bottom),
            canvas.max - glm::vec2(covered.right, covered.top)};
}

glm::vec2 QZRootUI::ViewportToAnchorPosition(glm::vec2 viewport) const {
    // Viewport places run from 0 to 1, anchor positions from the middle: at a width of 800, 0.5
    // gives 0 and 1 gives 400.
    return (viewport - 0.5f) * rect_->Size();
}

glm::vec2 QZRootUI::WorldToScreenAnchor(glm::vec3 worldPoint, const Camera* camera) const {
    if (!camera) return {0, 0};
    const View view = camera->GetView();
    // Dividing by the screen size turns pixels into a share of it, as ViewportToAnchorPosition
    // expects.
    return ViewportToAnchorPosition(glm::vec2(view.ToScreen(worldPoint)) / view.Screen());
}

// --- Input

void QZRootUI::EnableEvents(bool enabled) const {
    if (events_) events_->SetEnabled(enabled);
}

bool QZRootUI::HasInputActivity(bool ignorePassthrough) const {
    const SceneObject* selected = events_ ? events_->Selected() : nullptr;
    if (!selected) return false;
    // With ignorePassthrough, a selected element under a marked parent does not count as activity.
    return !ignorePassthrough || !GetComponentInParents<QZUITouchPassthrough>(*selected, true);
}

// --- Changes of the scene

void QZRootUI::OnSceneUnloaded(const Scene& scene) {
    if (scene.index != Scene::kNoIndex) return RemoveLayerElements(true);
    Logger::WarnCh("UI", "QZRootUI.OnSceneUnloaded ignored because scene (", scene.name, "@",
                   scene.index,
                   ") was not from project. This is a workaround for a Sceno Editor bug.");
}

void QZRootUI::RemoveLayerElements(bool keepScenePersisted) {
    for (const SceneObject* layer : {bottom_, hud_, dialog_, transition_}) {
        // A copy, because destroying a child changes the list that would otherwise be walked.
        const std::vector<SceneObject*> children(layer->Children().begin(),
                                                 layer->Children().end());
        for (SceneObject* child : children) {
            if (!keepScenePersisted || !child->Get<QZUISceneLoadPersisted>()) child->DestroyNow();
        }
    }
}

}  // namespace grindle
