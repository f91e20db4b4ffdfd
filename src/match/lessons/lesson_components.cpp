#include "match/lessons/lesson_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/hud/objectives/objective_help.h"
#include "match/hud/objectives/objectives_hud.h"
#include "match/hud/objectives/objectives_hud_item.h"
#include "match/lessons/clear_place.h"
#include "match/lessons/control_tutorials.h"
#include "match/lessons/landscape_mode_advice.h"
#include "match/lessons/tutorial_complete_dialog.h"
#include "match/lessons/tutorial_friends_indicator.h"
#include "match/lessons/tutorial_mode_indicators.h"
#include "match/lessons/walking_keys.h"
#include "match/script/lvl_text_dialog.h"

namespace grindle {

void RegisterLessonComponents(Prototypes& prototypes) {
    prototypes.Register<AimTutorial, MoveTutorial, UltimateTutorial, ZoneTutorial, ScoreTutorial,
                        LandscapeModeAdvice, TutorialCompleteDialog, WalkingKeys>();
    prototypes.Register<WorldTrackerWithOffscreen, LevelTutorialIndicator, TutorialEntityPointer,
                        TutorialFriendsIndicator, ClearPlace, TutorialControlZoneIndicator,
                        TutorialDeathmatchFlagIndicator, TutorialPayloadIndicator>();
    prototypes.Register<ObjectivesHud, ObjectivesHudItem, ObjectivesHudItemCheckbox,
                        ObjectiveHelpButton, ObjectiveHelpDialog, LvlTextDialog>();
}

}  // namespace grindle
