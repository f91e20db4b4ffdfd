#pragma once

#include <vector>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace grindle {

class GameWorld;
class WorldScenoHooks;

// Changes parts of the arena when the match ends, one way for winners and another for losers.
class LevelEventToggler : public Component {
  public:
    std::vector<SceneObject*> onWorldEndedEnableWin;
    std::vector<SceneObject*> onWorldEndedDisableWin;
    std::vector<SceneObject*> onWorldEndedEnableLose;
    std::vector<SceneObject*> onWorldEndedDisableLose;

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using L = LevelEventToggler;
        return FieldsOf<&L::onWorldEndedEnableWin, &L::onWorldEndedDisableWin,
                        &L::onWorldEndedEnableLose, &L::onWorldEndedDisableLose>();
    }

  private:
    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    bool toggled_ = false;
};

}  // namespace grindle
