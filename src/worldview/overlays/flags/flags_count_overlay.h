#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "worldview/overlays/flags/abstract_flag_overlay.h"

namespace grindle {

// How many flags somebody carries, and how long he still has to stay at home with them.
class FlagsCountOverlay : public AbstractFlagOverlay {
  public:
    SceneObject* rootVisible = nullptr;
    Label* countTxt = nullptr;
    UiImage* dropAreaProgressImg = nullptr;

    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using F = FlagsCountOverlay;
        return FieldsOf<&F::rootVisible, &F::countTxt, &F::dropAreaProgressImg>(
            AbstractFlagOverlay::Fields());
    }
};

}  // namespace grindle
