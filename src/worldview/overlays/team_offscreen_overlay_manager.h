#pragma once

#include "worldview/overlays/offscreen_entity_overlay.h"

namespace grindle {

class GameWorld;
class LvlPickupFlagSpawnNode;
class ScenoObjectPooling;
class WorldPlayer;
class WorldView;
struct ScenoAsset;
struct UIOverlayConfig;

// Keeps a bubble at the edge of the screen for each of the user's team mates, for control zones and
// for the flag or whoever carries it.
class TeamOffscreenOverlayManager : public Component {
  public:
    // All bubbles, the newest first.
    const OffscreenEntityOverlay::Overlays& CurrentOverlays() const { return currentOverlays_; }

    // Leaves the objectives to a lesson, which points at them itself.
    void LeaveOutObjectives();

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

  private:
    void OnEntityViewAdded(EntityView& view);
    void OnTeamChanged(WorldPlayer&) { teamsChanged_ = true; }
    void AddAllAnew();
    void UpdateFlag();
    OffscreenEntityOverlay* AddOverlay(EntityView& view, const ScenoAsset* asset);
    void OnOverlayEnded(OffscreenEntityOverlay& overlay);
    const UIOverlayConfig& Look() const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    GameRootUI* gameUi_ = nullptr;
    ScenoObjectPooling* goPool_ = nullptr;
    const LvlPickupFlagSpawnNode* flagNode_ = nullptr;  // null in modes without a flag
    OffscreenEntityOverlay* flagBubble_ = nullptr;
    OffscreenEntityOverlay::Overlays currentOverlays_;
    Connection teamChanged_;
    bool teamsChanged_ = false;  // noted in the middle of a frame of the match
    bool leavesOutObjectives_ = false;
};

}  // namespace grindle
