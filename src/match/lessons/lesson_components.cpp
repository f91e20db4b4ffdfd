/*
 * Hands the component types of the lessons, their indicators and the objectives list to one
 * Prototypes registry. A new type needs a place in one of these lists and a header that declares
 * it.
 */
#include "match/lessons/lesson_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/hud/objectives/objective_help.h"
#include "match/hud/objectives/objectives_hud.h"
#include "match/hud/objectives/objectives_hud_item.h"
#include "match/lessons/control_tutorials.h"
#include "match/lessons/landscape_mode_advice.h"
#include "match/lessons/tutorial_complete_dialog.h"
#include "match/lessons/tutorial_friends_indicator.h"
#include "match/lessons/tutorial_mode_indicators.h"
#include "match/lessons/walking_keys.h"

namespace grindle {

void RegisterLessonComponents(Prototypes& prototypes) {
    prototypes.Register<AimTutorial, MoveTutorial, UltimateTutorial, ZoneTutorial, ScoreTutorial,
                        LandscapeModeAdvice, TutorialCompleteDialog, WalkingKeys>();
    // No include above bears the name of LevelTutorialIndicator; it comes in through another
    // header, so dropping one that looks unneeded can break this list.
    prototypes.Register<LevelTutorialIndicator, TutorialEntityPointer, TutorialFriendsIndicator,
                        TutorialControlZoneIndicator, TutorialDeathmatchFlagIndicator,
                        TutorialPayloadIndicator>();
    prototypes.Register<ObjectivesHud, ObjectivesHudItem, ObjectivesHudItemCheckbox,
                        ObjectiveHelpButton, ObjectiveHelpDialog>();
}

}  // namespace grindle
