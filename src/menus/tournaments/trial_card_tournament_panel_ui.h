#pragma once

#include "gameui/symbols/currency_symbol.h"
#include "menus/tournaments/base_tournament_panel_ui.h"
#include "meta/tournaments/player_trial_card_tournament.h"

namespace grindle {

// One card, with the score that was played into it.
class TrialCardItemUi : public Component {
  public:
    Label* scoreTxt = nullptr;
    Colour replaceableColour;
    Colour belowAverageColour;
    Colour aboveAverageColour;
    std::vector<SceneObject*> replaceableObjects;
    std::vector<SceneObject*> belowAverageObjects;
    std::vector<SceneObject*> aboveAverageObjects;
    std::vector<SceneObject*> unplayedObjects;  // in front of the others

    // Shows a score; a negative one is none.
    void Populate(int score, PlayerTrialCardTournament::CardRank rank) const;

    static constexpr auto Fields() {
        using T = TrialCardItemUi;
        return FieldsOf<&T::scoreTxt, &T::replaceableColour, &T::belowAverageColour,
                        &T::aboveAverageColour, &T::replaceableObjects, &T::belowAverageObjects,
                        &T::aboveAverageObjects, &T::unplayedObjects>();
    }
};

// A trial-card tournament: the cards, their sum, and the place that it has brought.
class TrialCardTournamentPanelUi : public BaseTournamentPanelUi {
  public:
    Label* totalScoreTxt = nullptr;
    Label* cardsTxt = nullptr;  // "2 / 5"
    Label* rankTxt = nullptr;
    TrialCardItemUi* cardPrototype = nullptr;
    SceneObject* cardsHolder = nullptr;
    CurrencySymbol* clearCost = nullptr;
    std::vector<SceneObject*> canClearObjects;
    std::vector<SceneObject*> freeCardsObjects;
    std::vector<SceneObject*> noFreeCardsObjects;
    ButtonSymbol* rankingsBtn = nullptr;

    void TournamentButtonClicked() override;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using T = TrialCardTournamentPanelUi;
        return FieldsOf<&T::totalScoreTxt, &T::cardsTxt, &T::rankTxt, &T::cardPrototype,
                        &T::cardsHolder, &T::clearCost, &T::canClearObjects, &T::freeCardsObjects,
                        &T::noFreeCardsObjects, &T::rankingsBtn>(BaseTournamentPanelUi::Fields());
    }

  protected:
    Facts GetFacts() const override;
    void Draw() override;

  private:
    PlayerTrialCardTournament& Own() const {
        return static_cast<PlayerTrialCardTournament&>(*Tournament());
    }
    void Claim();
    void OnLeaderboardClicked(ButtonSymbol& button);

    UserProfile* user_ = nullptr;
    std::vector<TrialCardItemUi*> cards_;
};

}  // namespace grindle
