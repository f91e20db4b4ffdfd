#pragma once

#include <deque>

#include "engine/ui/graphics/label.h"
#include "match/hud/level/world_view_play_linked.h"
#include "simulation/level/achievement_detector.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class WorldPlayer;

// The banner that announces a special kill.
class AchievementHudElement : public Component {
  public:
    SceneObject* RootScenoObject = nullptr;  // shown by the animation
    Label* Message = nullptr;
    UIAnimSequence* AppearSequence = nullptr;
    Signal<> AnimationFinished;

    bool IsAnimationPlaying() const { return AppearSequence && AppearSequence->IsPlaying(); }
    void Populate(const std::string& message, const Colour& colour) const;

    void OnStart() override;

    static constexpr auto Fields() {
        using A = AchievementHudElement;
        return FieldsOf<&A::RootScenoObject, &A::Message, &A::AppearSequence>();
    }

  private:
    void OnAnimationFinished() { AnimationFinished.Dispatch(); }
};

// Announces special kills, one after the other, in the colour of whoever made them.
class AchievementHud : public MatchPanel {
  public:
    AchievementHudElement* element = nullptr;

    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&AchievementHud::element>(); }

  private:
    using Achievement = AchievementDetector::Achievement;
    // Called in the middle of a frame of the match: only takes a note.
    void OnAchievementGained(WorldPlayer& player, const Achievement& achievement);
    void OnAnimationFinished() { ++occasions_; }
    void TryAndShow();

    struct Announcement : Achievement {
        Colour colour;
    };
    std::deque<Announcement> achievementQueue_;
    int occasions_ = 0;  // occasions to show the next: one has come, or a banner has gone
};

}  // namespace grindle
