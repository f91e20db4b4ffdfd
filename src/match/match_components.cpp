#include "match/match_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/controls/control_components.h"
#include "match/ending/next_match_join_ui.h"
#include "match/ending/next_match_waiting_dialog.h"
#include "match/ending/round_end_emotes.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ended_rewards.h"
#include "match/ending/round_ended_screen_base.h"
#include "match/ending/round_ended_survey.h"
#include "match/ending/round_ended_top_players.h"
#include "match/ending/round_ending_screen.h"
#include "match/hud/abilities/user_target_detonation_highlight_view.h"
#include "match/hud/cannon/cannon_overlay.h"
#include "match/hud/choose_class/in_game_choose_class_level_toggler.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/choose_team/choose_team_dialog.h"
#include "match/hud/emotes/emote_selection_hud.h"
#include "match/hud/flags/flag_position_hud.h"
#include "match/hud/flags/level_hud_flags.h"
#include "match/hud/latency/world_latency_indicator.h"
#include "match/hud/level/level_hud_components.h"
#include "match/hud/screen/screen_effect_views.h"
#include "match/lessons/lesson_components.h"
#include "worldview/worldview_components.h"

namespace grindle {

void RegisterMatchComponents(Prototypes& prototypes) {
    RegisterWorldViewComponents(prototypes);
    RegisterLevelHudComponents(prototypes);
    RegisterControlComponents(prototypes);
    RegisterLessonComponents(prototypes);
    prototypes.Register<EmoteSelectionItem, EmoteSelectionHud, LevelHudFlags, FlagPositionHud>();
    prototypes.Register<InGameChooseClassMenu, InGameChooseClassMenuItem,
                        InGameChooseClassLevelToggler, ChooseTeamDialog>();
    prototypes.Register<RoundEndedDialog, RoundEndingScreen, RoundEndEmotes, RoundEndedTopPlayers,
                        RoundEndedTopPlayersEntry>();
    prototypes.Register<RoundEndedFastForward, RoundEndedRewards, RoundEndedSurvey, NextMatchJoinUi,
                        NextMatchWaitingDialog>();
    prototypes.Register<ScreenFlashEffectView, ScreenVignetteEffectView, ScreenDeathEffectView>();
    prototypes.Register<WorldLatencyIndicator, CannonOverlay, CannonButton,
                        UserTargetDetonationHighlightView>();
}

}  // namespace grindle
