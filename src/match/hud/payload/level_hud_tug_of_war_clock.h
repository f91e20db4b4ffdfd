#pragma once

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/ui_rect.h"
#include "foundation/signals/connection.h"
#include "match/hud/level/world_view_play_linked.h"

namespace grindle {

class FullTextUI;
class LevelPayloadManager;

// The clock of a match about the cart. In overtime a banner takes its place; where overtime only
// lasts while the cart is fought for, the clock comes back as soon as it is not.
class LevelHudTugOfWarClock : public MatchPanel {
  public:
    Label* timeLeftTxt = nullptr;
    CanvasGroup* overtimeHolder = nullptr;
    Label* overTimeText = nullptr;
    UiRect* overtimeResizeRect = nullptr;  // the banner begins in the size of this

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;
    void OnDestroy() override { overtime_.Disconnect(); }

    static constexpr auto Fields() {
        using L = LevelHudTugOfWarClock;
        return FieldsOf<&L::timeLeftTxt, &L::overtimeHolder, &L::overTimeText,
                        &L::overtimeResizeRect>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnOvertimeEntered();
    void ShowOvertime();

    FullTextUI* fullText_ = nullptr;
    const LevelPayloadManager* payloadManager_ = nullptr;
    Connection overtime_;
    bool hasEntered_ = false;
    bool isNews_ = false;
};

}  // namespace grindle
