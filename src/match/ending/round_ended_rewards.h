#pragma once

#include "engine/ui/graphics/label.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class GameAssetLoader;
class GameConfigHandle;
class WorldScenoHooks;

// The panel that tells what the match has brought, while the next match is awaited. It ends when
// that begins.
class RoundEndedRewards : public Component {
  public:
    SceneObject* rewardCardsHolder = nullptr;
    UIAnimSequence* introAni = nullptr;
    UIAnimSequence* outroAni = nullptr;
    std::vector<SceneObject*> canStayInRoomElements;
    Label* nextRoundTxt = nullptr;

    double NextRoundStartTime = 0;  // by the engine's wall clock
    void SetCanStayInRoom(bool canStay) const;
    TaskletPtr StartSequence() { return StartRoutine(ShowRewards()); }

    void Inject(Container& scope) override;
    void OnCreate() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using R = RoundEndedRewards;
        return FieldsOf<&R::rewardCardsHolder, &R::introAni, &R::outroAni,
                        &R::canStayInRoomElements, &R::nextRoundTxt>();
    }

  private:
    Routine ShowRewards();

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    WorldScenoHooks* worldHooks_ = nullptr;
};

}  // namespace grindle
