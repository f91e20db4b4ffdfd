#pragma once

#include "engine/ui/graphics/label.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameWorld;
class InstantReplayManager;
class WorldScenoHooks;

// Whole seconds until the user's hero is back; 0 when it is there.
int GetSecondsToRespawn(const GameWorld& world);

// Counts down to the return of the user's hero, and ends then. Meanwhile his death can be seen
// again.
class SpawningInSecsHud : public Component {
  public:
    Label* timeLeftTxt = nullptr;
    ButtonSymbol* replayBtn = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&SpawningInSecsHud::timeLeftTxt, &SpawningInSecsHud::replayBtn>();
    }

  private:
    bool CanReplay() const;
    void OnReplayClicked(ButtonSymbol&);

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    InstantReplayManager* replays_ = nullptr;  // null where there are none
};

// Over the replay of the user's death: how long it may still last, and ways out of it.
class LevelHudInstantReplay : public Component {
  public:
    ButtonSymbol* skinButton = nullptr;       // skips the replay
    ButtonSymbol* changeBtnButton = nullptr;  // changes to another hero
    Label* timeLeftTxt = nullptr;
    SceneObject* respawningHolder = nullptr;
    SceneObject* respawnedHolder = nullptr;  // seen when the hero waits for the user
    SceneObject* curtain = nullptr;          // covers everything until the match is seen again

    Signal<> SkipClicked;
    Signal<> ChangeClassClicked;

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using L = LevelHudInstantReplay;
        return FieldsOf<&L::skinButton, &L::changeBtnButton, &L::timeLeftTxt, &L::respawningHolder,
                        &L::respawnedHolder, &L::curtain>();
    }

  private:
    void OnSkipClicked(ButtonSymbol&) { SkipClicked.Dispatch(); }
    void OnChangeClassClicked(ButtonSymbol&) { ChangeClassClicked.Dispatch(); }

    GameWorld* world_ = nullptr;
};

}  // namespace grindle
