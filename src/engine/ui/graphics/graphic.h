#pragma once

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/ui/layout/layout.h"

namespace grindle {

// A part of the UI that is seen: it fills the rectangle of its object. Canvases draw it anew only
// when it has changed.
class Graphic : public Component {
  public:
    const Colour& GetColour() const { return colour_; }
    void SetColour(const Colour& colour);
    float Alpha() const { return colour_.a; }
    void SetAlpha(float alpha) { SetColour(colour_.WithAlpha(alpha)); }

    // Colours the graphic once more, for those who show a state: a button that is pressed.
    void SetShade(const Colour& shade);
    const Colour& Shade() const { return shade_; }

    // Whether pointers meet the graphic, or what lies behind.
    bool Touchable() const { return touchable_; }
    void SetTouchable(bool touchable) { touchable_ = touchable; }

    // Draws in the units of its rectangle; the tint is its colour as the groups around leave it.
    virtual void Draw(SpriteBatch& batch, const Rect& area, Colour tint) = 0;

    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() { return FieldsOf<&Graphic::colour_, &Graphic::touchable_>(); }

  protected:
    explicit Graphic(bool touchable) : touchable_(touchable) {}
    void Changed() { changed_ = true; }

  private:
    friend class CanvasPicture;

    Colour colour_;
    Colour shade_;
    bool touchable_;
    bool changed_ = true;
};

}  // namespace grindle
