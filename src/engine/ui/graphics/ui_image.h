#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/ui/graphics/fill.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/graphics/sprite.h"
#include "engine/ui/layout/layout_item.h"

namespace grindle {

// What an image without a sprite is: a box, or the largest disc that fits. Only discs fill up
// around their centre.
struct UiShape {
    float corner = 0;  // radius
    bool round = false;
    bool hollow = false;  // nothing but a border, in its colour times the image's
    float borderWidth = 0;
    Colour border;
    float edge = 0;  // how thick it looks: so much of a dark side is seen below it

    static constexpr auto Fields() {
        return FieldsOf<&UiShape::corner, &UiShape::round, &UiShape::hollow, &UiShape::borderWidth,
                        &UiShape::border, &UiShape::edge>();
    }
};

// An image shows a sprite, or a plain shape in its colour.
class UiImage : public Graphic, public LayoutSource {
  public:
    UiImage() : Graphic(true) {}

    const std::shared_ptr<const Sprite>& GetSprite() const { return sprite_; }
    void SetSprite(std::shared_ptr<const Sprite> sprite);
    // Shows one of the UI's icons; none when there is none of that name.
    void SetIcon(std::string_view name);
    const UiShape& Shape() const { return shape_; }
    void SetShape(const UiShape& shape);
    const Fill& GetFill() const { return fill_; }
    void SetFill(const Fill& fill);
    float FillAmount() const { return fill_.amount; }
    void SetFillAmount(float amount);
    // How grey a sprite is: from 0, in its colours, to 1, without any.
    void SetGreyness(float greyness);

    void OnCreate() override;
    void Draw(SpriteBatch& batch, const Rect& area, Colour tint) override;
    // An image wishes to be as large as its sprite.
    LayoutWish Wish(int axis) const override;

    static constexpr auto Fields() {
        return FieldsOf<&UiImage::icon_, &UiImage::shape_, &UiImage::fill_, &UiImage::keepsAspect_,
                        &UiImage::greyness_>(Graphic::Fields());
    }

  protected:
    // A stretched sprite, whose borders keep their size. Its left edge may be moved inwards.
    void DrawSliced(SpriteBatch& batch, const Rect& area, Colour tint, float cutLeft = 0) const;

  private:
    bool HidesWhatIsBehind(Colour tint) const;  // as a shape
    void DrawShape(SpriteBatch& batch, const Rect& area, Colour tint) const;
    void DrawSprite(SpriteBatch& batch, const Rect& area, Colour tint) const;

    std::string icon_;
    std::shared_ptr<const Sprite> sprite_;
    UiShape shape_;
    Fill fill_;
    bool keepsAspect_ = false;
    float greyness_ = 0;
};

}  // namespace grindle
