#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
struct CharacterEntityTemplate;

// The ultimate of a hero: what he can do when he has charged it.
class UltimatePanel : public Component {
  public:
    Label* nameTxt = nullptr;
    UiImage* iconImg = nullptr;

    // The panel is hidden for a hero without an ultimate of that level.
    void Populate(const CharacterEntityTemplate& hero, int ultimateLevel) const;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&UltimatePanel::nameTxt, &UltimatePanel::iconImg>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
