#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "match/hud/overlays/world_tracker_with_offscreen.h"
#include "match/views/colour/auto_team_color.h"

namespace grindle {

class Container;
class EntityView;
class GameAssetLoader;
class WorldScenoHooks;
struct EmoteTemplate;

// What a hero says without a word, over his head for a while. It comes from a pool and returns
// there by itself.
class EmoteBubbleOverlay : public WorldTrackerWithOffscreen {
  public:
    Label* txtLbl = nullptr;
    UiImage* image = nullptr;
    AutoTeamColor* teamColors = nullptr;

    void Populate(EntityView& view, const EmoteTemplate& emote);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using B = EmoteBubbleOverlay;
        return FieldsOf<&B::txtLbl, &B::image, &B::teamColors>(WorldTrackerWithOffscreen::Fields());
    }

  protected:
    void OnTrackingTransformLost() override;

  private:
    Routine LeaveAfter(float seconds);

    const GameAssetLoader* assets_ = nullptr;
    const WorldScenoHooks* hooks_ = nullptr;
};

}  // namespace grindle
