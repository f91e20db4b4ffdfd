/*
 * Chooses which lesson a control of the menus should point out, and remembers by id which steps
 * are done. GetNextStep only looks: the same step comes back until MarkStepFinished is called for
 * it or it stops being eligible. DispatchAnalytic reports a step without finishing it, so the
 * caller has to do both.
 */
#include "meta/profile/player_tutorial.h"

#include "config/meta/tutorials.h"
#include "config/root/settings.h"
#include "foundation/utils/lists.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/requirements.h"
#include "meta/profile/player_profile.h"

namespace grindle {

bool PlayerTutorial::IsStepFinished(const TutorialStep* step) const {
    return !step || Contains(Read().finishedSteps, step->id);
}

// Null counts as finished, so it is ignored here, and a step that is marked twice is stored once.
void PlayerTutorial::MarkStepFinished(const TutorialStep* step) {
    if (IsStepFinished(step)) return;
    Data().finishedSteps.push_back(step->id);
}

bool PlayerTutorial::IsStepEligible(const TutorialStep& step) const {
    if (!Requirements::IsRequirementsMet(Profile(), step.requirement.Get())) return false;
    // A step about upgrading a card needs more than its requirement: the player must own the card
    // and have enough copies to upgrade it.
    if (!step.charCardUpgradable()) return true;
    const CharacterCardTO* owned = Profile().CharacterCards.FindCardTo(step.charCardUpgradable());
    return owned && Profile().CharacterCards.HasCardsToUpgrade(*owned);
}

const TutorialStep* PlayerTutorial::GetNextStep(std::string_view element) const {
    if (element.empty()) return nullptr;
    // The order in the config decides: of several steps for one control, the first that is open
    // and eligible wins.
    for (const auto& step : Profile().Config().tutorialSteps) {
        if (step->element == element && !IsStepFinished(step.Get()) && IsStepEligible(*step)) {
            return step.Get();
        }
    }
    return nullptr;
}

void PlayerTutorial::DispatchAnalytic(const TutorialStep& step) const {
    const auto& settings = Profile().Config().Settings;
    // The step's own flow goes before the one in the settings; when both are empty, the attribute
    // is left out.
    const std::string flow = !step.tutorialFlow.empty() ? step.tutorialFlow
                             : settings                 ? settings->tutorial_flow_name
                                                        : "";
    AnalyticEvent event("tutorial.progress");
    event.AddToAttribute("tutorial_phase_id", step.tutorialPhaseId.empty() ? std::to_string(step.id)
                                                                           : step.tutorialPhaseId);
    if (!step.tutorialPhaseName.empty()) {
        event.AddToAttribute("tutorial_phase_name", step.tutorialPhaseName);
    }
    if (!flow.empty()) event.AddToAttribute("tutorial_flow", flow);
    Profile().AnalyticalEvent.Dispatch(event);
}

}  // namespace grindle
