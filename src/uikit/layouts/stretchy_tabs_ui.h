#pragma once

#include <vector>

#include "engine/tweens/tween.h"
#include "engine/ui/ui_rect.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/layouts/stretchy_content.h"

namespace grindle {

// A bar with two tabs: the chosen one takes most of it.
class StretchyTabsUI : public Component {
  public:
    std::vector<ButtonSymbol*> buttons;
    std::vector<UiRect*> stretchTabs;
    float expandedPercent = 0.7f;  // the share of the chosen tab

    // The chosen tab: 0 is the first, 1 the second; in between both are seen.
    float StretchPosition() const { return position_; }
    void SetStretchPosition(float position);
    void SetTabAnimated(int index);

    // Finds the tabs; throws unless there are two.
    void OnStart() override;

    static constexpr auto Fields() {
        using S = StretchyTabsUI;
        return FieldsOf<&S::buttons, &S::stretchTabs, &S::expandedPercent>();
    }

  private:
    void OnClicked(ButtonSymbol& button);
    void Stretch(UiRect& tab, float from, float to, float percent);

    TweenPtr tween_;
    float position_ = 0;
    std::vector<IStretchyContent*> found_;  // used again and again
};

}  // namespace grindle
