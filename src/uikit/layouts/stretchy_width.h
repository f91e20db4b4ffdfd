/*
 * Maps a width between two bounds to a share for the contents it found, and remembers the last
 * width so that tiny changes cost nothing.
 */
#pragma once

#include <vector>

#include "engine/ui/ui_rect.h"
#include "uikit/layouts/stretchy_content.h"

namespace grindle {

// Stretches everything on its element and below by the element's width.
class StretchyWidth : public Component, public RectListener {
  public:
    float startWidth = 0;
    float endWidth = 0;
    bool disableAfterStart = false;

    void OnWake() override;
    void OnStart() override;
    void OnRectResized() override;

    static constexpr auto Fields() {
        using S = StretchyWidth;
        return FieldsOf<&S::startWidth, &S::endWidth, &S::disableAfterStart>();
    }

  private:
    void UpdateWidth();

    std::vector<IStretchyContent*> stretchyStuff_;
    // Negative, so the first measured width counts as a change, even 0.
    float drawnWidth_ = -1;
};

}  // namespace grindle
