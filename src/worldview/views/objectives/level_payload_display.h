#pragma once

#include <optional>

#include "scenekit/pools/poolable.h"
#include "worldview/views/colour/manual_team_color.h"
#include "worldview/views/level_prototype_factory.h"

namespace grindle {

class EntityControlZone;
class GameWorld;

// Paints the road of the cart in the colour of who pushes it.
class LevelPayloadDisplay : public Component,
                            public IPoolableScenoObject,
                            public IPostInjectUpdate {
  public:
    ManualTeamColor* teamColor = nullptr;
    Colour contestedColor;
    Colour neutralizedColor;
    Colour noMoreWinningEntitiesColor;  // the road is somebody's, but nobody is there
    float duration = 0.5f;              // how long a change takes, in seconds

    void Inject(Container& scope) override;
    void PostInjectUpdate() override;
    void OnUpdate() override;
    void OnPoolSleep() override { zone_ = nullptr; }

    static constexpr auto Fields() {
        using L = LevelPayloadDisplay;
        return FieldsOf<&L::teamColor, &L::contestedColor, &L::neutralizedColor,
                        &L::noMoreWinningEntitiesColor, &L::duration>();
    }

  private:
    Colour ColourNow() const;

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    const EntityControlZone* zone_ = nullptr;
    std::optional<Colour> shown_;
};

}  // namespace grindle
