#pragma once

#include <glm/vec2.hpp>
#include <vector>

namespace grindle {

enum class ScreenOrientation { Portrait, Landscape };

inline ScreenOrientation OrientationOf(glm::ivec2 screen) {
    return screen.x < screen.y ? ScreenOrientation::Portrait : ScreenOrientation::Landscape;
}

struct RectOffset {
    int left = 0;
    int right = 0;
    int top = 0;
    int bottom = 0;
    bool operator==(const RectOffset&) const = default;
};

// How the UI lies on a screen that is held in one of these ways.
struct QZUIScreenConfig {
    std::vector<ScreenOrientation> ScreenOrientations;
    RectOffset Offset;                   // from the edges of the canvas to where all of it is seen
    float ScalerMatchWidthOrHeight = 0;  // from 0 to 1, as in CanvasScaler
};

// Elements below the root that fit themselves to the screen.
class IUIScreenConfigComponent {
  public:
    virtual void ApplyScreenConfig(const QZUIScreenConfig& config) = 0;

  protected:
    ~IUIScreenConfigComponent() = default;
};

}  // namespace grindle
