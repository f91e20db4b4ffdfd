#pragma once

#include <string_view>

#include "meta/profile/player_component.h"

namespace grindle {

struct TutorialStep;

// The steps of the lessons outside matches that the player has finished.
class PlayerTutorial : public AbstractPlayerTOComponent<&PlayerProfileTO::tutorial> {
  public:
    // Whether a step is finished; no step at all is, too.
    bool IsStepFinished(const TutorialStep* step) const;
    void MarkStepFinished(const TutorialStep* step);

    // Whether the player could do now what the step is about.
    bool IsStepEligible(const TutorialStep& step) const;
    // What to point out about a control of the menus, by its name; null when there is nothing.
    const TutorialStep* GetNextStep(std::string_view element) const;
    // Reports that a step has been shown.
    void DispatchAnalytic(const TutorialStep& step) const;
};

}  // namespace grindle
