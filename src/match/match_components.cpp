#include "match/match_components.h"

#include "engine/audio/audio_components.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/stage_components.h"
#include "engine/ui/ui_components.h"
#include "gameui/gameui_components.h"
#include "match/arena/arena_look.h"
#include "match/authoring/level_authoring.h"
#include "match/authoring/switchable_modules.h"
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
#include "match/ending/round_results_name_display.h"
#include "match/hud/cannon/cannon_overlay.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/choose_team/choose_team_dialog.h"
#include "match/hud/emotes/emote_bubble_overlay.h"
#include "match/hud/emotes/emote_selection_hud.h"
#include "match/hud/flags/flag_overlay.h"
#include "match/hud/flags/flag_overlay_creator.h"
#include "match/hud/flags/flag_point_scored_overlay.h"
#include "match/hud/flags/flag_position_hud.h"
#include "match/hud/flags/flags_count_overlay.h"
#include "match/hud/flags/level_hud_flags.h"
#include "match/hud/latency/world_latency_indicator.h"
#include "match/hud/level/level_hud_components.h"
#include "match/hud/overlays/combat_texts_manager.h"
#include "match/hud/overlays/extra/lives_left_overlay.h"
#include "match/hud/overlays/extra/stat_display_overlay.h"
#include "match/hud/overlays/health_bar_overlay.h"
#include "match/hud/overlays/health_bar_ring.h"
#include "match/hud/overlays/offscreen_entity_overlay.h"
#include "match/hud/overlays/taken_room.h"
#include "match/hud/screen/screen_effect_views.h"
#include "match/lessons/lesson_components.h"
#include "match/stage/in_game_choose_class_level_toggler.h"
#include "match/stage/round_end_characters.h"
#include "match/views/effect_components.h"
#include "match/views/level_event_toggler.h"
#include "match/views/marks/cooldown_display_vfx.h"
#include "match/views/marks/parkour_effect_prediction_view.h"
#include "match/views/marks/revive_mark.h"
#include "match/views/marks/targetted_auto_attack_view.h"
#include "match/views/marks/user_target_detonation_highlight_view.h"
#include "match/views/objectives/objective_components.h"
#include "match/views/projectile_view.h"
#include "match/views/skin/skin_components.h"
#include "scenekit/lighting/lighting_components.h"
#include "uikit/uikit_components.h"

namespace grindle {

void RegisterMatchComponents(Prototypes& prototypes) {
    RegisterStageComponents(prototypes);
    RegisterUiComponents(prototypes);
    RegisterAudioComponents(prototypes);
    RegisterLightingComponents(prototypes);
    RegisterUiKitComponents(prototypes);
    RegisterGameUiComponents(prototypes);
    prototypes.Register<ArenaLook, EntityView, BasicEntityView, ProjectileView>();
    RegisterObjectiveComponents(prototypes);
    RegisterSkinComponents(prototypes);
    prototypes.Register<EmoteItem, EmoteBubbleOverlay, EmoteSelectionItem, EmoteSelectionHud>();
    prototypes.Register<InGameChooseClassMenu, InGameChooseClassMenuItem, InGameChooseClassPoses,
                        ChooseClassNameDisplay, ChooseTeamDialog, InGameChooseClassLevelToggler>();
    prototypes.Register<RoundEndedDialog, RoundEndingScreen, RoundEndCharacters, RoundEndEmotes,
                        RoundEndedTopPlayers, RoundEndedTopPlayersEntry>();
    prototypes.Register<RoundEndedFastForward, RoundEndedRewards, RoundEndedSurvey,
                        RoundResultsNameDisplay, NextMatchJoinUi, NextMatchWaitingDialog>();
    RegisterLevelHudComponents(prototypes);
    prototypes.Register<FlagOverlay, FlagsCountOverlay, FlagOverlayCreator, FlagPointScoredOverlay,
                        LevelHudFlags, FlagPositionHud>();
    prototypes.Register<HealthBarOverlay, HealthBarRing, OffscreenEntityOverlay, KeepsPointersOff,
                        CombatText, CombatTextsManager>();
    prototypes.Register<HealthBarExtraElement, BuffDisplayView, ComboCounterView,
                        ComboCounterViewElement, LivesLeftOverlay, StatDisplayOverlay>();
    prototypes.Register<ScreenFlashEffectView, ScreenVignetteEffectView, ScreenDeathEffectView>();
    prototypes.Register<WorldLatencyIndicator, LevelEventToggler, CannonOverlay, CannonButton>();
    prototypes
        .Register<ParkourEffectPredictionView, TargettedAutoAttackView, WorldSpaceEffectLifeUIRing,
                  UserTargetDetonationHighlightView, CooldownDisplayVfx, ReviveMark>();
    prototypes.Register<LevelLayout, MirrorDuplicate, ArbitraryPitContainer, ArbitraryPitComponent,
                        SwitchableModule, SwitchableModuleSet>();
    RegisterEffectComponents(prototypes);
    RegisterControlComponents(prototypes);
    RegisterLessonComponents(prototypes);
}

}  // namespace grindle
