#include "menus/shop/shop_category_item.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/shop.h"
#include "engine/ui/graphics/ui_image.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ShopCategoryItem::Inject(Container& scope) {
    scope.Get(assets_);
}

void ShopCategoryItem::Populate(const ShopCategoryTemplate& category) {
    ShopCategory = &category;
    SetText(category.name);
    SetActiveIfExists(iconImg, category.icon() != nullptr);
    if (iconImg && category.icon()) iconImg->SetSprite(assets_->Load<Sprite>(category.icon()));
}

}  // namespace grindle
