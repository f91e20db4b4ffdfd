#pragma once

#include "gameui/symbols/currency_symbol.h"
#include "menus/tournaments/base_tournament_panel_ui.h"
#include "menus/tournaments/tournament_reward_panel.h"
#include "meta/tournaments/player_knock_out_tournament.h"

namespace grindle {

// A step of the ladder. What it pays is on it.
class TournamentStepPanel : public Component {
  public:
    std::vector<SceneObject*> completeObjects;
    std::vector<SceneObject*> currentObjects;  // the one that the next win leads to
    std::vector<SceneObject*> notCompletedObjects;
    Label* stepTxt = nullptr;
    TournamentRewardPanel* reward = nullptr;

    // Steps are counted from 0.
    void Populate(const PlayerKnockOutTournament& tournament, int prestigeIndex, int stepIndex,
                  int playerStep) const;

    static constexpr auto Fields() {
        using T = TournamentStepPanel;
        return FieldsOf<&T::completeObjects, &T::currentObjects, &T::notCompletedObjects,
                        &T::stepTxt, &T::reward>();
    }
};

class TournamentLifePanel : public Component {
  public:
    std::vector<SceneObject*> activeObjects;

    static constexpr auto Fields() { return FieldsOf<&TournamentLifePanel::activeObjects>(); }
};

// A knock-out tournament: the ladder, the lives, and what waits to be claimed.
class KnockOutTournamentPanelUi : public BaseTournamentPanelUi {
  public:
    std::vector<SceneObject*> enrolledObjects;
    std::vector<SceneObject*> notEnrolledObjects;
    std::vector<SceneObject*> livesLeftObjects;
    std::vector<SceneObject*> noLivesObjects;
    std::vector<SceneObject*> completedObjects;
    std::vector<SceneObject*> allCompletedObjects;  // in place of these, where no ladder follows
    std::vector<SceneObject*> nextLadderObjects;    // while he climbs: another one follows
    std::vector<SceneObject*> canPrestigeObjects;
    Label* prestigeTxt = nullptr;
    Label* stepTxt = nullptr;   // "3 / 8"
    Label* livesTxt = nullptr;  // those that he has bought, too
    TournamentStepPanel* stepPrototype = nullptr;
    SceneObject* stepContainer = nullptr;
    TournamentLifePanel* lifePrototype = nullptr;
    SceneObject* lifeContainer = nullptr;
    TournamentRewardPanel* rewardPrototype = nullptr;
    SceneObject* rewardContainer = nullptr;  // holds rewards of the steps that he has reached
    TournamentRewardPanel* nextReward = nullptr;
    CurrencySymbol* enrolCost = nullptr;
    CurrencySymbol* lifeCost = nullptr;
    CurrencySymbol* prestigeCost = nullptr;
    ButtonSymbol* buyLifeBtn = nullptr;

    void TournamentButtonClicked() override;

    void OnCreate() override;

    static constexpr auto Fields() {
        using K = KnockOutTournamentPanelUi;
        return FieldsOf<&K::enrolledObjects, &K::notEnrolledObjects, &K::livesLeftObjects,
                        &K::noLivesObjects, &K::completedObjects, &K::allCompletedObjects,
                        &K::nextLadderObjects, &K::canPrestigeObjects, &K::prestigeTxt, &K::stepTxt,
                        &K::livesTxt, &K::stepPrototype, &K::stepContainer, &K::lifePrototype,
                        &K::lifeContainer, &K::rewardPrototype, &K::rewardContainer, &K::nextReward,
                        &K::enrolCost, &K::lifeCost, &K::prestigeCost, &K::buyLifeBtn>(
            BaseTournamentPanelUi::Fields());
    }

  protected:
    Facts GetFacts() const override;
    void Draw() override;

  private:
    PlayerKnockOutTournament& Own() const {
        return static_cast<PlayerKnockOutTournament&>(*Tournament());
    }
    void DrawSteps();
    void DrawLives();
    void DrawRewards() const;
    void DrawPrices() const;

    std::vector<TournamentStepPanel*> steps_;
    std::vector<TournamentLifePanel*> lives_;
};

}  // namespace grindle
