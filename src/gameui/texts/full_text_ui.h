#pragma once

#include "app/config/game_config_handle.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/ui_rect.h"
#include "protostore/assets/assets.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

class FullTextUI;
class RootUI;
class ScenoObjectPooling;

// A big text that is seen for some seconds, fades, and goes back to its pool.
class FullTextOverlay : public Component, public RectListener {
  public:
    Label* textTxt = nullptr;
    UIAnimSequencer* outro = nullptr;  // how it goes where it has no canvas group to fade

    void Inject(Container& scope) override;
    // Shows a text, without a time as long as texts usually stay. May be called again.
    void Populate(std::string_view text, float seconds);
    // The text may need more lines now.
    void OnRectResized() override;

    static constexpr auto Fields() {
        return FieldsOf<&FullTextOverlay::textTxt, &FullTextOverlay::outro>();
    }

  private:
    friend FullTextUI;

    Routine GoAfter(double seconds);

    GameConfigHandle* gameConfig_ = nullptr;
    FullTextUI* column_ = nullptr;  // the column in which the text stands
    TaskletPtr going_;
};

// Tells players things in big letters: behind the HUD, in a form of its own, in front of
// everything, or smaller. All of them stand in one column, each as high as its prototype says or
// right below what stands there.
class FullTextUI {
  public:
    void Inject(Container& scope);

    FullTextOverlay* Show(std::string_view text, float seconds = 0);
    FullTextOverlay* ShowAs(const ScenoAsset* overlay, std::string_view text);
    FullTextOverlay* ShowAtTop(std::string_view text, float seconds = 0);
    FullTextOverlay* ShowSmall(std::string_view text, float seconds = 0);

    // Arranges the texts after each change, so that none lies on another.
    void Arrange();

  private:
    struct Shown {
        Weak<FullTextOverlay> text;
        const ScenoAsset* overlay;
        float place;    // place from the top, where nothing covers the screen
        float covered;  // how much is covered above its layer
    };

    FullTextOverlay* Show(const ScenoAsset* overlay, SceneObject& layer, std::string_view text,
                          float seconds);
    float CoveredAbove(const SceneObject& layer) const;

    std::vector<Shown> shown_;
    RootUI* ui_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
};

}  // namespace grindle
