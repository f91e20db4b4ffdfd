#pragma once

#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"
#include "foundation/signals/connection.h"
#include "match/hud/level/world_view_play_linked.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class Entity;

// The scores of both sides, the user's first. A new score is shown half a second late, when the eye
// has come back from the fight; points that are still on their flight to it are held back.
class LevelHud2TeamScores : public MatchPanel {
  public:
    Label* team1ScoreTxt = nullptr;
    Label* team2ScoreTxt = nullptr;
    bool setTextColours = true;
    Label* maxScoreTxt = nullptr;
    Slider* team1Bar = nullptr;
    Slider* team2Bar = nullptr;
    Label* timeLeftTxt = nullptr;
    UIAnimSequence* team1ScoreChanged = nullptr;
    UIAnimSequence* team2ScoreChanged = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using L = LevelHud2TeamScores;
        return FieldsOf<&L::team1ScoreTxt, &L::team2ScoreTxt, &L::setTextColours, &L::maxScoreTxt,
                        &L::team1Bar, &L::team2Bar, &L::timeLeftTxt, &L::team1ScoreChanged,
                        &L::team2ScoreChanged>();
    }

  private:
    struct Side {
        Label* text;
        Slider* bar;
        UIAnimSequence* changed;
        const char* sound;
        int heldBack = 0;
        int shown = -1;   // -1: nothing was shown yet
        int counted = 0;  // the score when it was looked at last
        double animateAt = 0;
    };
    int TeamOf(size_t side) const;
    void OnTemporaryScore(Entity& entity, int points);
    void OnTemporaryScoreReset();
    void Draw();

    Connection temporaryScore_;
    Connection temporaryScoreReset_;
    std::array<Side, 2> sides_;
    double changedAt_ = 0;  // the first time since the scores were drawn
    double drawAt_ = 0;
};

}  // namespace grindle
