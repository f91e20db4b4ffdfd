#pragma once

#include "engine/ui/graphics/ui_image.h"

namespace grindle {

// The one picture of a block that many screens use.
class ImageSymbol : public Component {
  public:
    UiImage* image = nullptr;

    UiImage* Image() const { return image; }
    std::shared_ptr<const Sprite> Icon() const { return image ? image->GetSprite() : nullptr; }
    void SetIcon(std::shared_ptr<const Sprite> icon) const {
        if (image) image->SetSprite(std::move(icon));
    }

    static constexpr auto Fields() { return FieldsOf<&ImageSymbol::image>(); }
};

}  // namespace grindle
