#pragma once

#include "app/config/game_config_handle.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "protostore/assets/assets.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

class RootUI;
class ScenoObjectPooling;

// A big text that is seen for some seconds, fades, and goes back to its pool.
class FullTextOverlay : public Component {
  public:
    Label* textTxt = nullptr;
    UIAnimSequencer* outro = nullptr;  // how it goes where it has no canvas group to fade

    void Inject(Container& scope) override;
    // Without a time it stays as long as texts usually do. May be called again for another text.
    void Populate(std::string_view text, float seconds);

    static constexpr auto Fields() {
        return FieldsOf<&FullTextOverlay::textTxt, &FullTextOverlay::outro>();
    }

  private:
    Routine GoAfter(double seconds);

    GameConfigHandle* gameConfig_ = nullptr;
    TaskletPtr going_;
};

// Tells players things in big letters: behind the HUD, in a form of its own, in front of
// everything, or smaller.
class FullTextUI {
  public:
    void Inject(Container& scope);

    FullTextOverlay* Show(std::string_view text, float seconds = 0);
    FullTextOverlay* ShowAs(const ScenoAsset* overlay, std::string_view text) const;
    FullTextOverlay* ShowAtTop(std::string_view text, float seconds = 0);
    FullTextOverlay* ShowSmall(std::string_view text, float seconds = 0);

  private:
    struct Shown {
        Weak<FullTextOverlay> text;
        const ScenoAsset* overlay;
    };

    FullTextOverlay* Take(const ScenoAsset* overlay, SceneObject& layer, std::string_view text,
                          float seconds) const;
    FullTextOverlay* Show(const ScenoAsset* overlay, SceneObject& layer, std::string_view text,
                          float seconds);
    void MakeRoom(FullTextOverlay& next);

    std::vector<Shown> shown_;
    RootUI* ui_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
};

}  // namespace grindle
