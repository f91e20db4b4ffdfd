#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
struct EntityAbilityInfoTemplate;

// Tells in a few words what one of the hero's abilities does.
class ControlTooltipUi : public Component {
  public:
    Label* nameLbl = nullptr;
    Label* typeLbl = nullptr;
    UiImage* icon = nullptr;

    void Inject(Container& scope) override;
    void Populate(const EntityAbilityInfoTemplate& info) const;

    static constexpr auto Fields() {
        using C = ControlTooltipUi;
        return FieldsOf<&C::nameLbl, &C::typeLbl, &C::icon>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
