#pragma once

#include "engine/objects/fields.h"
#include "uikit/root/screen_config.h"

namespace grindle {

// Keeps a layer where nothing covers the screen.
class QZUISafeRegionConstrain : public Component {
  public:
    RectOffset CurrentOffset;

    void ApplyOffset(const RectOffset& offset);
};

// Lets an element of such a layer reach out to the edges of the screen all the same: backgrounds
// and bars. Each edge is said by name.
class StretchToSafeRegion : public Component, public IUIScreenConfigComponent {
  public:
    bool StretchTop = false;
    bool StretchBottom = false;
    bool StretchLeft = false;
    bool StretchRight = false;
    bool AutoApply = false;  // as soon as it is there

    void OnStart() override;
    void ApplyScreenConfig(const QZUIScreenConfig& config) override;

    static constexpr auto Fields() {
        using S = StretchToSafeRegion;
        return FieldsOf<&S::StretchTop, &S::StretchBottom, &S::StretchLeft, &S::StretchRight,
                        &S::AutoApply>();
    }
};

// Moves and resizes an element by what is covered at each edge.
class UIRelativeToSafeRegion : public Component, public IUIScreenConfigComponent {
  public:
    bool TopOfssetToScreen = false;
    bool TopOffsetInverse = false;
    bool BottomOfssetToScreen = false;
    bool BottomOffsetInverse = false;
    bool LeftOfssetToScreen = false;
    bool LeftOffsetInverse = false;
    bool RightOfssetToScreen = false;
    bool RightOffsetInverse = false;
    bool AutoFindRootUi = false;  // and fits itself as soon as it is there

    void OnStart() override;
    void ApplyScreenConfig(const QZUIScreenConfig& config) override;

    static constexpr auto Fields() {
        using U = UIRelativeToSafeRegion;
        return FieldsOf<&U::TopOfssetToScreen, &U::TopOffsetInverse, &U::BottomOfssetToScreen,
                        &U::BottomOffsetInverse, &U::LeftOfssetToScreen, &U::LeftOffsetInverse,
                        &U::RightOfssetToScreen, &U::RightOffsetInverse, &U::AutoFindRootUi,
                        &U::moved_, &U::grown_>();
    }

  private:
    // How far the element was moved by what is covered. Copies of it have that in their place, too.
    glm::vec2 moved_{0};
    glm::vec2 grown_{0};
};

}  // namespace grindle
