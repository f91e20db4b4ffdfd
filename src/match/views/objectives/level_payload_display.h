#pragma once

#include "foundation/signals/connection.h"
#include "match/views/colour/manual_team_color.h"
#include "match/views/level_prototype_factory.h"
#include "scenekit/pools/poolable.h"

namespace grindle {

class EntityControlZone;
class GameWorld;

// Paints the road of the cart in the colour of who pushes it.
class LevelPayloadDisplay : public Component, public IPoolableScenoObject, public IPostInjectUpdate {
  public:
    ManualTeamColor* teamColor = nullptr;
    Colour contestedColor;
    Colour neutralizedColor;
    Colour noMoreWinningEntitiesColor;
    float duration = 0.5f;  // of a change, in seconds

    void Inject(Container& scope) override;
    void PostInjectUpdate() override;
    void OnUpdate() override;
    void OnPoolSleep() override { CleanUp(); }
    void OnDestroy() override { CleanUp(); }

    static constexpr auto Fields() {
        using L = LevelPayloadDisplay;
        return FieldsOf<&L::teamColor, &L::contestedColor, &L::neutralizedColor,
                        &L::noMoreWinningEntitiesColor, &L::duration>();
    }

  private:
    // Called in the middle of a frame of the match: they only take notes, and the last one counts.
    void OnCapture(EntityControlZone&, int team) { next_ = {Change::Taken, team}; }
    void OnNeutralize(EntityControlZone&, int, int) { next_ = {Change::Neutral, 0}; }
    void OnContestedChanged(bool contested);
    void OnNoMoreWinningEntities(int) { next_ = {Change::Left, 0}; }
    void CleanUp();

    enum class Change { None, Taken, Neutral, Contested, Left };
    struct Next {
        Change change = Change::None;
        int team = 0;
    };

    GameWorld* world_ = nullptr;
    const EntityControlZone* zone_ = nullptr;
    Next next_;
    Connection captured_;
    Connection neutralized_;
    Connection contested_;
    Connection left_;
};

}  // namespace grindle
