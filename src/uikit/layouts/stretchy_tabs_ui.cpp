/*
 * Divides a width between two tabs by one position: at 0 the first is expanded, at 1 the second. A
 * click on a button starts a tween of that position, and each step moves the border between the
 * tabs and tells the stretchy contents below them how far their tab is open.
 */
#include "uikit/layouts/stretchy_tabs_ui.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/core/errors.h"

namespace grindle {

void StretchyTabsUI::OnStart() {
    if (stretchTabs.size() != 2) throw Error("Sorry, only supports 2 tabs atm.");
    SetStretchPosition(0);
    for (ButtonSymbol* button : buttons) {
        button->Clicked.Add(Bind<&StretchyTabsUI::OnClicked>(this));
    }
}

void StretchyTabsUI::OnClicked(ButtonSymbol& button) {
    // The button's place in the list becomes the position, so buttons must stand in the order of
    // the tabs.
    SetTabAnimated(
        static_cast<int>(std::find(buttons.begin(), buttons.end(), &button) - buttons.begin()));
}

void StretchyTabsUI::SetStretchPosition(float position) {
    position_ = position;
    // With an expandedPercent of 0.7 the border goes from 0.7 to 0.3. It stops there for positions
    // beyond 0 and 1, while the contents are told the unclamped value.
    const float split =
        glm::mix(expandedPercent, 1 - expandedPercent, std::clamp(position, 0.0f, 1.0f));
    Stretch(*stretchTabs[0], 0, split, 1 - position);
    Stretch(*stretchTabs[1], split, 1, position);
}

void StretchyTabsUI::Stretch(UiRect& tab, float from, float to, float percent) {
    tab.SetAnchors({from, 0}, {to, 1});
    found_.clear();
    tab.Object().FindAll(found_);
    for (IStretchyContent* content : found_) content->SetStretchPercent(percent);
}

void StretchyTabsUI::SetTabAnimated(int index) {
    constexpr double kSeconds = 0.3;
    // Otherwise two tweens would set the position at the same time after a quick second click.
    if (tween_) tween_->Kill();
    const auto position =
        PropertyOf<&StretchyTabsUI::StretchPosition, &StretchyTabsUI::SetStretchPosition>(this);
    tween_ =
        GetEngine().tweens.Start(To(position, static_cast<float>(index), {.seconds = kSeconds}));
}

}  // namespace grindle
