/*
 * Switches between contents by index and keeps the tab buttons in step. A click and the default
 * tab both end in SetTab(int), which frees the old button and hides its content, stores the new
 * index, then blocks the new button and shows its content. Hiding and showing are virtual: the
 * plain class toggles the object at once, the animated one slides and fades it with tweens.
 */
#include "uikit/layouts/tabbed_ui.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

ButtonSymbol* TabbedUI::GetTab(int index) const {
    return index >= 0 && index < std::ssize(tabs) ? tabs[static_cast<size_t>(index)] : nullptr;
}

SceneObject* TabbedUI::CurrentContent() const {
    // There may be fewer contents than tabs; such a tab can be chosen, but shows nothing.
    const bool exists = currentIndex_ >= 0 && currentIndex_ < std::ssize(tabContents);
    return exists ? tabContents[static_cast<size_t>(currentIndex_)] : nullptr;
}

void TabbedUI::OnWake() {
    for (ButtonSymbol* tab : tabs) {
        tab->Clicked.AddUnique(
            Bind<static_cast<void (TabbedUI::*)(ButtonSymbol&)>(&TabbedUI::SetTab)>(this));
    }
    SetAllActive(false, tabContents);
}

void TabbedUI::OnStart() {
    if (currentIndex_ == kNone && DefaultTab) SetTab(*DefaultTab);
}

void TabbedUI::SetTab(ButtonSymbol& button) {
    const auto found = std::find(tabs.begin(), tabs.end(), &button);
    SetTab(found == tabs.end() ? kNone : static_cast<int>(found - tabs.begin()));
}

void TabbedUI::SetTab(int index) {
    if (index == currentIndex_) return;
    const int before = currentIndex_;
    // This and CurrentContent() read currentIndex_, so the old tab has to be dealt with before the
    // new index is stored.
    SetCurrentActive(false);
    if (SceneObject* content = CurrentContent()) HideContentToGoToIndex(*content, before, index);
    currentIndex_ = index;
    SetCurrentActive(true);
    if (SceneObject* content = CurrentContent()) {
        ShowContentToComeFromIndex(*content, before, index);
    }
    // Comes last, so listeners that ask for the current tab get the new one.
    TabChanged.Dispatch(index);
}

// The chosen tab cannot be pressed.
void TabbedUI::SetCurrentActive(bool active) const {
    ButtonSymbol* tab = CurrentTab();
    if (!tab) return;
    tab->SetInteractivity(active ? Interactivities::Disabled : Interactivities::Enabled);
    if (HideWhenActive) tab->Object().SetActive(!active);
}

void TabbedUI::HideContentToGoToIndex(SceneObject& content, int, int) {
    content.SetActive(false);
}
void TabbedUI::ShowContentToComeFromIndex(SceneObject& content, int, int) {
    content.SetActive(true);
}

void AnimatedTabbedUI::EndTweens(SceneObject& content) const {
    Tweens& tweens = GetEngine().tweens;
    tweens.Kill(&content);
    tweens.Kill(&AddMissingComponent<CanvasGroup>(content));
}

// The old content goes away to the side that the new one does not come from.
void AnimatedTabbedUI::HideContentToGoToIndex(SceneObject& content, int indexFrom, int indexTo) {
    if (!IsAnimated(indexFrom)) {
        return TabbedUI::HideContentToGoToIndex(content, indexFrom, indexTo);
    }
    // Also adds the CanvasGroup if there is none, which the code below relies on.
    EndTweens(content);
    Tweens& tweens = GetEngine().tweens;
    // From tab 0 to 2 the side is -1: the old content leaves towards -AnimationMoveAmount, and the
    // new one starts at +AnimationMoveAmount.
    const float side = indexFrom >= indexTo ? 1 : -1;
    const TweenSettings settings{.seconds = AnimationSeconds, .ease = Ease::OutCirc};
    auto& group = *content.Get<CanvasGroup>();
    group.interactable = false;
    // The content may be destroyed while it fades, so the callback holds it weakly.
    tweens.Start(To(AlphaOf(group), 0, settings))->onComplete.push_back([shown = Weak(&content)] {
        if (shown) shown->SetActive(false);
    });
    tweens.Start(To(LocalXOf(content), side * AnimationMoveAmount, settings));
}

void AnimatedTabbedUI::ShowContentToComeFromIndex(SceneObject& content, int indexFrom,
                                                  int indexTo) {
    EndTweens(content);
    auto& group = *content.Get<CanvasGroup>();
    const bool animated = IsAnimated(indexFrom);
    const float side = indexFrom >= indexTo ? 1 : -1;
    const Property<float> x = LocalXOf(content);
    content.SetActive(true);
    group.interactable = true;
    // Without an animation the end state is set here, since an earlier slide may have left the
    // content faded and moved aside.
    group.alpha = animated ? 0 : 1;
    x.set(animated ? -side * AnimationMoveAmount : 0);
    if (!animated) return;
    Tweens& tweens = GetEngine().tweens;
    tweens.Start(To(AlphaOf(group), 1, {.seconds = AnimationSeconds}));
    tweens.Start(To(x, 0, {.seconds = AnimationSeconds, .ease = Ease::OutCirc}));
}

}  // namespace grindle
