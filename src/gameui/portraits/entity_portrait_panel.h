#pragma once

#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
struct EntityTemplate;

// Shows who a hero is.
class EntityPortraitPanel : public Component {
  public:
    UiImage* portraitImg = nullptr;

    // Heroes without a large picture are shown by their usual one.
    void Populate(const EntityTemplate& hero, bool useLargeImage);

    void Inject(Container& scope) override;

    static constexpr auto Fields() { return FieldsOf<&EntityPortraitPanel::portraitImg>(); }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
