#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/players/player_avatar_panel.h"
#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {

class WorldPlayer;

// Stands over a hero who poses at the end of a match, and tells whose it is.
class RoundResultsNameDisplay : public QZUIWorldTracker {
  public:
    Label* Name = nullptr;
    Label* Level = nullptr;
    PlayerAvatarPanel* AvatarPanel = nullptr;
    SceneObject* MvpHolder = nullptr;

    void Populate(const WorldPlayer& profile, bool mvp) const;

    static constexpr auto Fields() {
        using R = RoundResultsNameDisplay;
        return FieldsOf<&R::Name, &R::Level, &R::AvatarPanel, &R::MvpHolder>(
            QZUIWorldTracker::Fields());
    }
};

}  // namespace grindle
