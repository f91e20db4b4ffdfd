#pragma once

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/ui/canvas/canvas_picture.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

// How large a unit is on the screen: so that a screen of the reference size has just that many
// units. On others the width decides (match 0), or the height (1), or both.
class CanvasScaler : public Component {
  public:
    glm::vec2 reference{1280, 720};
    float match = 0;

    float ScaleFor(glm::vec2 screen) const;

    static constexpr auto Fields() {
        return FieldsOf<&CanvasScaler::reference, &CanvasScaler::match>();
    }
};

// The top of a UI that lies flat on the screen: it covers it, and shows every graphic below its
// object. In its world a unit is a pixel, counted from the lower left of the screen.
class Canvas : public Component {
  public:
    // Canvases with a higher order lie on top.
    int Order() const { return order_; }

    // How many pixels one of the canvas's own units has.
    float Scale() const { return scale_; }
    Rect PixelRect() const;

    Graphic* Find(glm::vec2 pixel, bool byFinger);

    void OnCreate() override { FitScreen(); }
    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() { return FieldsOf<&Canvas::order_>(); }

  private:
    friend class Ui;
    // The canvas takes the size of the screen and the scale that the scaler gives.
    void FitScreen();
    void Draw(SpriteBatch& batch);

    CanvasPicture picture_;
    int order_ = 0;
    float scale_ = 1;
};

}  // namespace grindle
