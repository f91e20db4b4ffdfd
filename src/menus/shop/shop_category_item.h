#pragma once

#include "engine/ui/graphics/ui_image.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameAssetLoader;
struct ShopCategoryTemplate;

// A tab of the shop.
class ShopCategoryItem : public ButtonSymbol {
  public:
    UiImage* iconImg = nullptr;

    const ShopCategoryTemplate* ShopCategory = nullptr;
    void Populate(const ShopCategoryTemplate& category);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&ShopCategoryItem::iconImg>(ButtonSymbol::Fields());
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
