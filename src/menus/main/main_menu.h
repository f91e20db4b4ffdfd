#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/graphics/label.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameStartingUtils;
class UserProfile;

// Where the player is at home between matches.
class MainMenu : public Component {
  public:
    ButtonSymbol* playBtn = nullptr;  // its second text is the map
    ButtonSymbol* quitBtn = nullptr;
    Label* nameTxt = nullptr;
    Label* divisionTxt = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using M = MainMenu;
        return FieldsOf<&M::playBtn, &M::quitBtn, &M::nameTxt, &M::divisionTxt>();
    }

  private:
    void OnPlay(ButtonSymbol& button);
    void OnQuit(ButtonSymbol& button);

    UserProfile* user_ = nullptr;
    GameStartingUtils* starter_ = nullptr;
};

}  // namespace grindle
