#pragma once

#include <optional>
#include <vector>

#include "engine/tweens/ease.h"
#include "foundation/signals/connection.h"
#include "match/hud/payload/level_hud_tug_of_war_scores.h"

namespace grindle {

class GameAssetLoader;
class LevelPayloadManager;

// A checkpoint on the bar: in the colour of who defends it, until the cart has come by.
class LevelHudPayloadCheckpoint : public Component {
  public:
    Graphic* colorImg = nullptr;
    SceneObject* ownedVfx = nullptr;  // once the cart was there

    // Shows whether the cart was there. True when that is news.
    bool SetOwned(bool owned, const Colour& defender);
    // Moves the checkpoint along the bar.
    void SetProgress(float progress) const;
    void SetProgressSmooth(float progress) const;

    void OnWake() override;

    static constexpr auto Fields() {
        return FieldsOf<&LevelHudPayloadCheckpoint::colorImg,
                        &LevelHudPayloadCheckpoint::ownedVfx>();
    }

  private:
    Colour neutralColor_;
    bool isOwned_ = false;
};

// The checkpoints along the bar of the cart. One that is reached flies to the score that it counts
// for.
class LevelHudPayloadCheckpoints : public MatchPanel {
  public:
    LevelHudTugOfWarScores* scores = nullptr;
    LevelHudPayloadCheckpoint* checkpointPrototype = nullptr;
    Graphic* checkpointToScoreVfxPrototype = nullptr;
    Ease checkpointToScoreEase = Ease::InQuad;
    float checkpointToScoreDuration = 1;
    UIAnimSequence* scoreMessageYourTeamAnim = nullptr;
    UIAnimSequence* scoreMessageOtherTeamAnim = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;
    void OnDestroy() override { pauses_.Disconnect(); }

    static constexpr auto Fields() {
        using L = LevelHudPayloadCheckpoints;
        return FieldsOf<&L::scores, &L::checkpointPrototype, &L::checkpointToScoreVfxPrototype,
                        &L::checkpointToScoreEase, &L::checkpointToScoreDuration,
                        &L::scoreMessageYourTeamAnim, &L::scoreMessageOtherTeamAnim>();
    }

  private:
    void OnFramesPauseChanged(bool) { isUpToDate_ = false; }
    void Place(const TugOfWarSides& sides);
    void OnReached(const LevelHudPayloadCheckpoint& checkpoint, int scorer);
    void Fly(const LevelHudPayloadCheckpoint& checkpoint, int scorer);

    GameAssetLoader* assets_ = nullptr;
    const LevelPayloadManager* payloadManager_ = nullptr;
    std::vector<LevelHudPayloadCheckpoint*> checkpoints_;  // in their order along the road
    std::optional<TugOfWarSides> placedFor_;
    Connection pauses_;
    bool isUpToDate_ = false;  // the first look after catching up only takes the state over
};

}  // namespace grindle
