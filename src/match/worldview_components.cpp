/*
 * Makes the component types of the match's world view known to one Prototypes registry.
 * RegisterWorldViewComponents is the way in: it calls the registration functions of the engine,
 * the interface and the view folders, and lists the remaining types itself. The types are template
 * arguments, so their headers must be included here; a misspelt name stops the build, while a
 * forgotten one does not.
 */
#include "match/worldview_components.h"

#include "engine/audio/audio_components.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/stage_components.h"
#include "engine/ui/ui_components.h"
#include "gameui/gameui_components.h"
#include "match/arena/arena_look.h"
#include "match/authoring/level_authoring.h"
#include "match/authoring/switchable_modules.h"
#include "match/hud/overlays/clear_place.h"
#include "match/hud/overlays/combat_texts_manager.h"
#include "match/hud/overlays/emote_bubble_overlay.h"
#include "match/hud/overlays/extra/lives_left_overlay.h"
#include "match/hud/overlays/extra/stat_display_overlay.h"
#include "match/hud/overlays/flags/flag_overlay.h"
#include "match/hud/overlays/flags/flag_overlay_creator.h"
#include "match/hud/overlays/flags/flag_point_scored_overlay.h"
#include "match/hud/overlays/flags/flags_count_overlay.h"
#include "match/hud/overlays/health_bar_overlay.h"
#include "match/hud/overlays/health_bar_ring.h"
#include "match/hud/overlays/offscreen_entity_overlay.h"
#include "match/hud/overlays/taken_room.h"
#include "match/replay/respawn_huds.h"
#include "match/script/lvl_text_dialog.h"
#include "match/script/world_sceno_rule_messaging.h"
#include "match/stage/in_game_choose_class_poses.h"
#include "match/stage/round_end_characters.h"
#include "match/views/effect_components.h"
#include "match/views/level_event_toggler.h"
#include "match/views/marks/cooldown_display_vfx.h"
#include "match/views/marks/parkour_effect_prediction_view.h"
#include "match/views/marks/revive_mark.h"
#include "match/views/marks/targetted_auto_attack_view.h"
#include "match/views/objectives/objective_components.h"
#include "match/views/projectile_view.h"
#include "match/views/skin/skin_components.h"
#include "scenekit/lighting/lighting_components.h"
#include "uikit/uikit_components.h"

namespace grindle {
namespace {

// Reached only through RegisterWorldViewComponents, hence the unnamed namespace. An overlay is
// listed together with the smaller elements that belong to it, such as the segments of a health
// bar or the single emote, since each is a component type of its own.
void RegisterOverlays(Prototypes& prototypes) {
    prototypes.Register<HealthBarOverlay, HealthBarRing, SegmentedBarElement, HealthBarExtraElement,
                        BuffDisplayView, ComboCounterView, ComboCounterViewElement>();
    prototypes.Register<LivesLeftOverlay, StatDisplayOverlay, CombatText, CombatTextsManager>();
    prototypes.Register<EmoteItem, EmoteBubbleOverlay, WorldTrackerWithOffscreen,
                        OffscreenEntityOverlay, KeepsPointersOff, ClearPlace>();
    prototypes
        .Register<FlagOverlay, FlagsCountOverlay, FlagOverlayCreator, FlagPointScoredOverlay>();
}

}  // namespace

void RegisterWorldViewComponents(Prototypes& prototypes) {
    // ViewContent registers the stage, interface and audio groups as well, but with its own
    // registry; a type added to that one does not appear in this one.
    RegisterStageComponents(prototypes);
    RegisterUiComponents(prototypes);
    RegisterAudioComponents(prototypes);
    RegisterLightingComponents(prototypes);
    RegisterUiKitComponents(prototypes);
    RegisterGameUiComponents(prototypes);
    // The types of the level itself: its look, its layout, and its pits and switchable modules.
    prototypes.Register<ArenaLook, LevelLayout, MirrorDuplicate, ArbitraryPitContainer,
                        ArbitraryPitComponent, SwitchableModule, SwitchableModuleSet>();
    prototypes.Register<EntityView, BasicEntityView, ProjectileView, LevelEventToggler>();
    prototypes.Register<ParkourEffectPredictionView, TargettedAutoAttackView,
                        WorldSpaceEffectLifeUIRing, CooldownDisplayVfx, ReviveMark>();
    // These three keep their lists beside their own components, so a new objective, skin or effect
    // component belongs there and not here.
    RegisterObjectiveComponents(prototypes);
    RegisterSkinComponents(prototypes);
    RegisterEffectComponents(prototypes);
    RegisterOverlays(prototypes);
    // The characters shown outside of play, each with the display of their names.
    prototypes.Register<InGameChooseClassPoses, ChooseClassNameDisplay, RoundEndCharacters,
                        RoundResultsNameDisplay>();
    prototypes.Register<SpawningInSecsHud, LevelHudInstantReplay, LvlTextDialog,
                        WorldScenoRuleMessaging>();
}

}  // namespace grindle
