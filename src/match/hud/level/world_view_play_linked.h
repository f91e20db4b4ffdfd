#pragma once

#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"

namespace grindle {

class GameWorld;
class WorldScenoHooks;
class WorldView;

// Shows its object only while the match is shown and, when asked, ends it with the match.
class WorldViewPlayLinked : public Component {
  public:
    void SetAutoDestroyOnWorldEnd();

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnDestroy() override;

  private:
    void OnPlayerChanged(bool playing) { Object().SetActive(playing); }
    void OnWorldEnded();

    WorldView* worldView_ = nullptr;
    GameWorld* world_ = nullptr;
    bool endsWithWorld_ = false;
};

// A part of the HUD that is seen as long as the match is.
class MatchPanel : public Component {
  public:
    void OnWake() override;
    void Inject(Container& scope) override;

  protected:
    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
};

}  // namespace grindle
