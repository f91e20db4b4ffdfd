#pragma once

#include "worldview/overlays/emote_item.h"
#include "worldview/overlays/world_tracker_with_offscreen.h"
#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

class EntityView;

// What a hero says without a word, over his head for a while. It comes from a pool and returns
// there by itself.
class EmoteBubbleOverlay : public WorldTrackerWithOffscreen {
  public:
    EmoteItem* emoteItem = nullptr;
    AutoTeamColor* teamColors = nullptr;

    void Populate(EntityView& view, const EmoteTemplate& emote);
    // Shows what a script lets somebody say.
    void Populate(EntityView& view, float duration, std::string_view message,
                  const ScenoAsset* icon);
    void Populate(EntityView& view, float duration);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using B = EmoteBubbleOverlay;
        return FieldsOf<&B::emoteItem, &B::teamColors>(WorldTrackerWithOffscreen::Fields());
    }

  protected:
    void OnTrackingTransformLost() override;

  private:
    Routine LeaveAfter(Weak<EntityView> speaker, float seconds);

    const WorldScenoHooks* hooks_ = nullptr;
};

}  // namespace grindle
