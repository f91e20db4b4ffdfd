#include "match/match_components.h"

#include "engine/animation/animator.h"
#include "engine/audio/audio_components.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/stage_components.h"
#include "engine/ui/ui_components.h"
#include "gameui/gameui_components.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ended_rewards.h"
#include "match/ending/round_ended_screen_base.h"
#include "match/ending/round_ending_screen.h"
#include "match/ending/round_results_name_display.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/views/ability_vfx.h"
#include "match/views/effect_parts.h"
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
    prototypes.Register<AbilityVfx, FlatRing, LineRendererHelper, Spinning>();
}

}  // namespace grindle
