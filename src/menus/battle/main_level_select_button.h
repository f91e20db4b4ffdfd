#pragma once

#include "uikit/controls/button_symbol.h"
#include "uikit/symbols/image_symbol.h"

namespace grindle {

class GameAssetLoader;
struct LevelTemplate;
struct MultiplayerRoom;

// A row of a list of levels: one to be played, or a room where it is played now.
class MainLevelSelectButton : public Component {
  public:
    ButtonSymbol* Button = nullptr;  // the one on the same object, unless it is another
    ButtonSymbol* SpectateButton = nullptr;
    bool showNewOld = true;
    SceneObject* oldHolder = nullptr;  // whether it was played
    SceneObject* newHolder = nullptr;

    // Shows a level, locked for the reason that is given, if there is one.
    void Populate(const LevelTemplate& level, std::string_view lockedStr, bool hasPlayed) const;
    void PopulateExistingRoom(const LevelTemplate* level, const MultiplayerRoom& room) const;

    void OnCreate() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using M = MainLevelSelectButton;
        return FieldsOf<&M::Button, &M::SpectateButton, &M::showNewOld, &M::oldHolder,
                        &M::newHolder>();
    }

  private:
    void PopulateCommon(const LevelTemplate& level, std::string_view name) const;

    GameAssetLoader* assets_ = nullptr;
    const ImageSymbol* icon_ = nullptr;
};

}  // namespace grindle
