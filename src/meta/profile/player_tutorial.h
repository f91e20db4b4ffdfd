#pragma once

#include "meta/profile/player_component.h"

namespace grindle {

struct TutorialStep;

// The steps of the lessons outside matches that the player has finished.
class PlayerTutorial : public AbstractPlayerTOComponent<&PlayerProfileTO::tutorial> {
  public:
    // No step is a finished one.
    bool IsStepFinished(const TutorialStep* step) const;
    void MarkStepFinished(const TutorialStep* step);
};

}  // namespace grindle
