#pragma once

#include <array>

#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "match/hud/level/world_view_play_linked.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

class EntityStatsTracker;
class LvlStoreValueNode;

// Everybody's score, the best first: for modes without sides.
class LevelHudMultiTeamScores : public Component {
  public:
    Label* txt = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&LevelHudMultiTeamScores::txt>(); }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnTeamScoreChanged(int, int) { changed_ = true; }
    std::string Describe() const;

    GameWorld* world_ = nullptr;
    bool changed_ = true;
};

// How far one side is ahead, where the rules say how far it may get.
class LevelHudTwoTeamScoreDifferenceHud : public MatchPanel {
  public:
    Label* team1ScoreTxt = nullptr;
    Label* team2ScoreTxt = nullptr;
    std::vector<Label*> capScoresTxt;
    Slider* team1Bar = nullptr;
    Slider* team2Bar = nullptr;
    UIAnimSequence* team1ScoreChanged = nullptr;
    UIAnimSequence* team2ScoreChanged = nullptr;
    SceneObject* atCapTeam1 = nullptr;
    SceneObject* atCapTeam2 = nullptr;
    float lerpSpeed = 5;

    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using L = LevelHudTwoTeamScoreDifferenceHud;
        return FieldsOf<&L::team1ScoreTxt, &L::team2ScoreTxt, &L::capScoresTxt, &L::team1Bar,
                        &L::team2Bar, &L::team1ScoreChanged, &L::team2ScoreChanged, &L::atCapTeam1,
                        &L::atCapTeam2, &L::lerpSpeed>();
    }

  private:
    void Draw(float part);

    std::array<int, 2> scores_{};  // the scores of teams 1 and 2
};

// A value that is being stored: how full it is, and who stores it.
class StoreValueHud : public MatchPanel {
  public:
    AutoTeamColor* currentlyHoldingColor = nullptr;
    Label* percentText = nullptr;
    UiImage* fill = nullptr;

    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using S = StoreValueHud;
        return FieldsOf<&S::currentlyHoldingColor, &S::percentText, &S::fill>();
    }

  private:
    const LvlStoreValueNode* node_ = nullptr;
};

// The kills that the user's hero has on him, and a shout when they become points.
class StatDisplayHud : public MatchPanel {
  public:
    Label* killsThisSpawn = nullptr;
    Label* killsThisSpawnScored = nullptr;
    UIAnimSequence* killsThisSpawnScoredAnim = nullptr;

    void OnStart() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using S = StatDisplayHud;
        return FieldsOf<&S::killsThisSpawn, &S::killsThisSpawnScored,
                        &S::killsThisSpawnScoredAnim>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnKillsChanged(int amount, bool fromDeath);

    EntityStatsTracker* tracker_ = nullptr;
    int scored_ = 0;  // kills that became points since the last picture
};

// The name of the mode that is played. Who comes back later needs no introduction.
class LevelNameElement : public Component {
  public:
    Label* levelNameTxt = nullptr;
    Label* levelDescriptionTxt = nullptr;

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&LevelNameElement::levelNameTxt, &LevelNameElement::levelDescriptionTxt>();
    }

  private:
    const GameWorld* world_ = nullptr;
};

}  // namespace grindle
