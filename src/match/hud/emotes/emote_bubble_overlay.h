#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {

class Container;
class EntityView;
class GameAssetLoader;
class WorldScenoHooks;
struct EmoteTemplate;

// What a hero says without a word, over his head for a while. It comes from a pool and returns
// there by itself.
class EmoteBubbleOverlay : public QZUIWorldTracker {
  public:
    Label* txtLbl = nullptr;
    UiImage* image = nullptr;

    void Populate(EntityView& view, const EmoteTemplate& emote);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&EmoteBubbleOverlay::txtLbl, &EmoteBubbleOverlay::image>(
            QZUIWorldTracker::Fields());
    }

  protected:
    void OnTrackingTransformLost() override;

  private:
    Routine LeaveAfter(float seconds);

    const GameAssetLoader* assets_ = nullptr;
    const WorldScenoHooks* hooks_ = nullptr;
};

}  // namespace grindle
