#pragma once

#include "engine/ui/graphics/ui_image.h"

namespace grindle {

// A picture, or a plain colour, that leans to the right: its upper and lower edge are shorter than
// the element by `shear` of its width. Of a picture with borders only the left one gives way.
class ImageSheared : public UiImage {
  public:
    void SetShear(float shear);

    void Draw(SpriteBatch& batch, const Rect& area, Colour tint) override;

    static constexpr auto Fields() {
        return FieldsOf<&ImageSheared::shear_, &ImageSheared::shearUVs_>(UiImage::Fields());
    }

  private:
    float shear_ = 0;
    bool shearUVs_ = true;  // the picture leans, too
};

}  // namespace grindle
