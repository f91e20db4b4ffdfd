#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class CharArray;
class GameAssetLoader;
struct LevelTemplate;

// What a map is. Each part may be missing.
class LevelPanelUi : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    Label* teamsTxt = nullptr;  // "3V3"
    UiImage* typeIconImg = nullptr;
    UiImage* image = nullptr;

    void Populate(const LevelTemplate& level);
    static CharArray& PopulateSizeString(const LevelTemplate& level, CharArray& chars);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using L = LevelPanelUi;
        return FieldsOf<&L::nameTxt, &L::descTxt, &L::teamsTxt, &L::typeIconImg, &L::image>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
