#pragma once

#include <vector>

#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "match/hud/level/world_view_play_linked.h"
#include "match/hud/payload/tug_of_war_sides.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class LevelPayloadManager;

// The cart between the two sides, who pushes it, and what both have scored. Team 1 of its fields is
// the side on the left.
class LevelHudTugOfWarScores : public MatchPanel {
  public:
    Slider* myTeamBar = nullptr;
    Slider* enemyTeamBar = nullptr;
    UiImage* tugKart = nullptr;  // moves along its parent
    Colour kartNeutralColor;
    std::vector<SceneObject*> kartMyTeamArrows;  // one for each who pushes
    std::vector<SceneObject*> kartEnemyArrows;
    SceneObject* contestedHolder = nullptr;
    Label* contestedCountTxt = nullptr;
    Label* team1ScoreTxt = nullptr;
    Label* team2ScoreTxt = nullptr;
    UIAnimSequence* team1ScoreVfx = nullptr;
    UIAnimSequence* team2ScoreVfx = nullptr;
    std::vector<Graphic*> ColorUserImages;  // in the colour of the left side
    std::vector<Graphic*> ColorEnemyImages;

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    // The label that counts the points of that team.
    const Label* ScoreOf(int team) const;
    void ShowScored(int team) const;

    static constexpr auto Fields() {
        using L = LevelHudTugOfWarScores;
        return FieldsOf<&L::myTeamBar, &L::enemyTeamBar, &L::tugKart, &L::kartNeutralColor,
                        &L::kartMyTeamArrows, &L::kartEnemyArrows, &L::contestedHolder,
                        &L::contestedCountTxt, &L::team1ScoreTxt, &L::team2ScoreTxt,
                        &L::team1ScoreVfx, &L::team2ScoreVfx, &L::ColorUserImages,
                        &L::ColorEnemyImages>();
    }

  private:
    void ShowProgress(const TugOfWarSides& sides);
    void ShowPushers(const TugOfWarSides& sides) const;
    void ShowScores(const TugOfWarSides& sides) const;

    const LevelPayloadManager* payloadManager_ = nullptr;
    float lastPercent_ = -1;
};

}  // namespace grindle
