#include "match/match_components.h"

#include "engine/animation/animator.h"
#include "engine/audio/audio_components.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/stage_components.h"
#include "engine/ui/ui_components.h"
#include "gameui/gameui_components.h"
#include "match/controls/control_components.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ended_rewards.h"
#include "match/ending/round_ended_screen_base.h"
#include "match/ending/round_ending_screen.h"
#include "match/ending/round_results_name_display.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/level/achievement_hud.h"
#include "match/hud/level/control_zone_hud.h"
#include "match/hud/level/kill_stream.h"
#include "match/hud/level/level_hud.h"
#include "match/hud/level/level_hud_2_team_portraits.h"
#include "match/hud/level/level_hud_2_team_scores.h"
#include "match/hud/level/other_score_huds.h"
#include "match/hud/level/rule_messages.h"
#include "match/hud/level/screen_effects_hud.h"
#include "match/hud/overlays/combat_texts_manager.h"
#include "match/hud/overlays/health_bar_overlay.h"
#include "match/hud/overlays/health_bar_ring.h"
#include "match/hud/overlays/offscreen_entity_overlay.h"
#include "match/views/effect_components.h"
#include "match/views/hero_view.h"
#include "match/views/projectile_view.h"
#include "match/views/thing_views.h"
#include "uikit/uikit_components.h"

namespace grindle {

void RegisterMatchComponents(Prototypes& prototypes) {
    RegisterStageComponents(prototypes);
    RegisterUiComponents(prototypes);
    RegisterAudioComponents(prototypes);
    RegisterUiKitComponents(prototypes);
    RegisterGameUiComponents(prototypes);
    prototypes.Register<Animator, EntityView, BasicEntityView, HeroView, ProjectileView,
                        ControlZoneView>();
    prototypes.Register<InGameChooseClassMenu, RoundEndedDialog, RoundEndingScreen>();
    prototypes.Register<RoundEndedFastForward, RoundEndedRewards, RoundResultsNameDisplay>();
    prototypes.Register<LevelHud, TimerHud, SpawningInSecsHud, RuleMessages, ScreenEffectsHud>();
    prototypes.Register<KillStream, KillStreamItem, AchievementHud, SegmentedBarElement>();
    prototypes.Register<LevelHud2TeamScores, LevelHud2TeamPortraits, HudPortrait>();
    prototypes.Register<LevelHudMultiTeamScores, LevelHudTwoTeamScoreDifferenceHud, StoreValueHud,
                        StatDisplayHud, LevelNameElement, ControlZoneHud, ControlZoneDisplay>();
    prototypes.Register<HealthBarOverlay, HealthBarRing, OffscreenEntityOverlay, CombatText,
                        CombatTextsManager>();
    RegisterEffectComponents(prototypes);
    RegisterControlComponents(prototypes);
}

}  // namespace grindle
