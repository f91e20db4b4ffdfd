#pragma once

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace grindle {

class GameWorld;
class WorldScenoHooks;
class WorldView;

// Shows its object only while the match is shown and, when asked, ends it with the match.
class WorldViewPlayLinked : public Component {
  public:
    bool autoDestroyOnWorldEnd = false;  // to be set before the first frame

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        return FieldsOf<&WorldViewPlayLinked::autoDestroyOnWorldEnd>();
    }

  private:
    void OnPlayerChanged(bool playing) { Object().SetActive(playing); }
    void OnWorldEnded();

    WorldView* worldView_ = nullptr;
    GameWorld* world_ = nullptr;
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
