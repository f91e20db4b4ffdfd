#pragma once

#include "engine/objects/component.h"
#include "engine/objects/fields.h"

namespace grindle {

struct ShopItemTemplate;

// Something that the shop offers. Each kind is a widget of its own, and has a row in FindWidget.
class ShopItemUi : public Component {
  public:
    virtual void Populate(const ShopItemTemplate& item) = 0;
};

}  // namespace grindle
