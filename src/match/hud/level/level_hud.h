#pragma once

#include "engine/ui/graphics/label.h"
#include "match/hud/level/world_view_play_linked.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class IMultiplayerMatchmaking;

// What stands over every match: the ways out and to another hero, and what the player must know of
// his own standing. Each part may be missing.
class LevelHud : public MatchPanel {
  public:
    ButtonSymbol* exitButton = nullptr;
    ButtonSymbol* ultimateButton = nullptr;  // fills the ultimate, for developers who play alone
    ButtonSymbol* cameraPresetButton = nullptr;
    ButtonSymbol* changeClassButton = nullptr;
    SceneObject* aiTakenOverHolder = nullptr;  // seen while a bot plays the user's hero
    SceneObject* overtimeDisplay = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using L = LevelHud;
        return FieldsOf<&L::exitButton, &L::ultimateButton, &L::cameraPresetButton,
                        &L::changeClassButton, &L::aiTakenOverHolder, &L::overtimeDisplay>();
    }

  private:
    void ExitClicked(ButtonSymbol&);
    void UltimateCheatClicked(ButtonSymbol&);
    void CameraPresetClicked(ButtonSymbol&);
    void ChangeClassButtonClicked(ButtonSymbol&);

    Container* scope_ = nullptr;
    size_t camPreset_ = 0;
    bool isInOvertime_ = false;
};

// The clock of the round.
class TimerHud : public MatchPanel {
  public:
    Label* timeLeftTxt = nullptr;

    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&TimerHud::timeLeftTxt>(); }
};

}  // namespace grindle
