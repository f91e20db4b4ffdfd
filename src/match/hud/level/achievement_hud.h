#pragma once

#include <deque>

#include "engine/ui/graphics/label.h"
#include "match/hud/level/world_view_play_linked.h"
#include "simulation/level/achievement_detector.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class WorldPlayer;

// Announces special kills, one after the other.
class AchievementHud : public MatchPanel {
  public:
    SceneObject* banner = nullptr;
    Label* message = nullptr;
    UIAnimSequence* appearSequence = nullptr;

    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using A = AchievementHud;
        return FieldsOf<&A::banner, &A::message, &A::appearSequence>();
    }

  private:
    using Achievement = AchievementDetector::Achievement;
    // Called in the middle of a frame of the match: only takes a note.
    void OnAchievementGained(WorldPlayer&, const Achievement& achievement) {
        queue_.push_back(achievement);
    }

    std::deque<Achievement> queue_;
};

}  // namespace grindle
