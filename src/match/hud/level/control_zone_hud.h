#pragma once

#include "engine/ui/graphics/label.h"
#include "foundation/math/fvector.h"
#include "match/hud/level/world_view_play_linked.h"
#include "match/runtime/match_signals.h"

namespace grindle {

class ControlZoneDisplay;
class FullTextUI;
class GameAssetLoader;

// The zones of the arena in the order in which the user sees them, from left to right, and what
// changes about them; and, for a mode that shows them here, the clock and both scores.
class ControlZoneHud : public MatchPanel {
  public:
    Label* timeLeftTxt = nullptr;
    Label* score1 = nullptr;  // the user's score
    Label* score2 = nullptr;
    SceneObject* tutorialMyScore = nullptr;   // points out the user's score
    SceneObject* displayRoot = nullptr;       // none: its own object
    SceneObject* displayPrototype = nullptr;  // a ControlZoneDisplay

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using C = ControlZoneHud;
        return FieldsOf<&C::timeLeftTxt, &C::score1, &C::score2, &C::tutorialMyScore,
                        &C::displayRoot, &C::displayPrototype>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnMessage(const std::string& text) {
        if (Running()) messages_.push_back(text);
    }
    void OnTutorialPointer(HudPointAt target, float seconds);
    void ShowScores() const;
    void Sort();

    GameAssetLoader* assets_ = nullptr;
    FullTextUI* fullText_ = nullptr;
    bool hasScores_ = false;  // whether zones give the scores
    std::vector<std::string> messages_;
    std::vector<ControlZoneDisplay*> displays_;
    FVector right_;  // the camera's right when zones were sorted last
};

}  // namespace grindle
