/*
 * Shows a lightbox over a menu button when the player's tutorial has a next step for the element
 * that the caller names. TryShow gets the step from the profile, puts the overlay on the
 * transition layer, points it at the button and reports the step to analytics. The weak reference
 * to that overlay is the shared state: while it is set, TryShow refuses and IsScreenFree is false.
 */
#include "gameui/guidance/tutorial_lightbox.h"

#include "app/config/game_config_handle.h"
#include "config/meta/tutorials.h"
#include "config/rules/ui_measures.h"
#include "config/ui/common.h"
#include "engine/ui/canvas/canvas_group.h"
#include "foundation/logging/logger.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "gameui/root/root_ui.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void TutorialLightbox::Inject(Container& session) {
    session.Get(gameConfig_, ui_, user_, postMatchDisplay_);
}

bool TutorialLightbox::IsScreenFree() const {
    return !shown_ && !ui_->Transitions().Transitioning() && !ui_->Dialogs().HasDialog() &&
           !postMatchDisplay_->IsTelling();
}

bool TutorialLightbox::HasCome(const ButtonSymbol& button) {
    return IsInteractable(button.Object());
}

bool TutorialLightbox::TryShow(std::string_view element, ButtonSymbol& button) {
    // Neither Lock nor IsScreenFree is asked here, so a caller that must respect them checks
    // IsFree first.
    if (shown_ || button.Interactivity() == Interactivities::Disabled) return false;
    const TutorialStep* step = user_->Profile.Tutorial.GetNextStep(element);
    if (!step) return false;
    shown_ = ui_->AddPrototypeToLayerFromAsset<LightboxTutorialOverlay>(
        UiCommonOf(gameConfig_->Data()).lightboxTutorialOverlay(), ui_->GameUi().TransitionLayer());
    // Without an overlay the step is not reported to analytics either.
    if (!shown_) return false;
    shown_->Highlight(button, *step);
    Logger::InfoCh("Tutorial", "Showing lightbox element", step->element,
                   "(" + std::to_string(step->id) + ") =>", GetHierarchicalPath(button.Object()));
    user_->Profile.Tutorial.DispatchAnalytic(*step);
    return true;
}

}  // namespace grindle
