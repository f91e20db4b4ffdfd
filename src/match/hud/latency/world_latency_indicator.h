#pragma once

#include <chrono>
#include <memory>

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/signals/connection.h"
#include "match/hud/level/world_view_play_linked.h"

namespace grindle {

class GameUiTransition;
class Container;
class IMultiplayerMatchmaking;
class RootUI;

// How long it takes until others see what the user does. Warns when that stays long, and covers the
// match while nothing comes any more.
class WorldLatencyIndicator : public MatchPanel {
  public:
    Label* msTxt = nullptr;
    UiImage* imageToColor = nullptr;
    Colour goodColor;
    Colour okColor;
    Colour badColor;
    SceneObject* warningHolder = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    // The cover goes with the HUD: while that is hidden nobody could take it away.
    void OnDisable() override { cover_ = nullptr; }
    void OnDestroy() override;

    static constexpr auto Fields() {
        using W = WorldLatencyIndicator;
        return FieldsOf<&W::msTxt, &W::imageToColor, &W::goodColor, &W::okColor, &W::badColor,
                        &W::warningHolder>();
    }

  private:
    void OnLatencyReport(std::chrono::steady_clock::duration timeTaken);
    void OnFrameEndReceived();
    void UpdateDisplay();
    void UpdateWarning();
    void UpdateCover();

    Container* scope_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    RootUI* ui_ = nullptr;
    Connection frameEnded_;
    Connection latencyReport_;
    std::shared_ptr<void> cover_;
    float latencyMs_ = -1;
    bool newLatencyReceived_ = false;
    // When the last frame of the match came, in real seconds.
    double lastFrameEnd_ = 0;
    double sinceDisplayed_ = 1;
    double highFor_ = 0;
    double warnedAt_ = -1;
};

}  // namespace grindle
