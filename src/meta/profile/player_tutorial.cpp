#include "meta/profile/player_tutorial.h"

#include "config/meta/tutorials.h"
#include "foundation/utils/lists.h"
#include "meta/profile/player_profile.h"

namespace grindle {

bool PlayerTutorial::IsStepFinished(const TutorialStep* step) const {
    return !step || Contains(Data().finishedSteps, step->id);
}

void PlayerTutorial::MarkStepFinished(const TutorialStep* step) {
    if (IsStepFinished(step)) return;
    Data().finishedSteps.push_back(step->id);
    Profile().MarkDirty();
}

}  // namespace grindle
