/*
 * Fades an image by changing its alpha a little in each update, in the direction the base class's
 * state demands. The fade hooks are empty; reaching either end is reported to the base class,
 * which moves the state on.
 */
#include "uikit/transitions/qz_ui_default_transition.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/ui/graphics/ui_image.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/stretch.h"

namespace grindle {

void QZUIDefaultTransition::OnWake() {
    constexpr float kOverEdge = 10;
    StretchToParent(AddMissingComponent<UiRect>(Object()), glm::vec2(-kOverEdge));
    image_ = &AddMissingComponent<UiImage>(Object());
    image_->SetColour({0, 0, 0, 0});
    if (TextLbl) return;
    SceneObject& text = GetEngine().Create("text", &Object());
    StretchToParent(text.Add<UiRect>());
    TextLbl = &text.Add<Label>();
    TextLbl->SetStyle({.size = 42, .align = {0.5f, 0.5f}});
}

void QZUIDefaultTransition::OnUpdate() {
    const float passed = GetEngine().time.realDelta;
    if (State() == QZUITranstionState::FadingOut) {
        // Starts from the alpha reached so far: a cover released at 0.4 is gone after 0.3 seconds,
        // not 0.75.
        image_->SetAlpha(std::max(0.0f, image_->Alpha() - passed / FadeOutTime));
        if (image_->Alpha() <= 0) OnFadedOut();
    } else if (State() == QZUITranstionState::FadingIn) {
        image_->SetAlpha(std::min(1.0f, image_->Alpha() + passed / FadeInTime));
        if (image_->Alpha() >= 1) OnFadedIn();
    }
}

void QZUIDefaultTransition::FastForward() {
    // Only the alpha jumps; the next update finds it at 1 and reports the end of the fade.
    if (State() == QZUITranstionState::FadingIn) image_->SetAlpha(1);
}

}  // namespace grindle
