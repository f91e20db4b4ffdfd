#pragma once

#include "engine/ui/graphics/label.h"
#include "match/hud/level/world_view_play_linked.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "worldview/overlays/world_tracker_with_offscreen.h"

namespace grindle {

class Entity;
class LevelJuggernautMode;
class WorldView;

// The crown, in the mode in which one against all scores as long as he lives: the count that moves
// with it, who wears it, and where he is. Everybody hears when it changes hands.
class CrownHud : public MatchPanel {
  public:
    Label* scoreTxt = nullptr;
    Label* targetTxt = nullptr;
    Label* timeLeftTxt = nullptr;
    Label* wearerTxt = nullptr;
    Label* newsTxt = nullptr;
    UIAnimSequence* newsAnim = nullptr;            // shows the news for a while
    WorldTrackerWithOffscreen* pointer = nullptr;  // seen while somebody else wears the crown

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using C = CrownHud;
        return FieldsOf<&C::scoreTxt, &C::targetTxt, &C::timeLeftTxt, &C::wearerTxt, &C::newsTxt,
                        &C::newsAnim, &C::pointer>();
    }

  private:
    void ShowWearer(const Entity* wearer) const;
    void Point(const Entity* wearer) const;
    void Tell(const Entity* wearer) const;

    const LevelJuggernautMode* mode_ = nullptr;
    WorldView* worldView_ = nullptr;
    int wearer_ = 0;           // the wearer's uid
    bool isUpToDate_ = false;  // the first look after catching up only takes the state
};

}  // namespace grindle
