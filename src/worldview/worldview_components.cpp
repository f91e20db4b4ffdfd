/*
 * Adds the component types of the world view to a Prototypes registry, so that prototypes can name
 * them. The entry point first passes the registry to the registration functions of the stage, UI,
 * audio, lighting, UI kit and game UI, then registers the types listed here in groups. Objectives,
 * skins and effects go through functions of their own, called in between, and the overlays through
 * a file-local helper. No state is kept here: whatever is registered ends up in the registry that
 * the caller passed in.
 */
#include "worldview/worldview_components.h"

#include "engine/audio/audio_components.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/stage_components.h"
#include "engine/ui/ui_components.h"
#include "gameui/gameui_components.h"
#include "scenekit/lighting/lighting_components.h"
#include "uikit/uikit_components.h"
#include "worldview/arena/arena_look.h"
#include "worldview/authoring/level_authoring.h"
#include "worldview/authoring/switchable_modules.h"
#include "worldview/overlays/clear_place.h"
#include "worldview/overlays/combat_texts_manager.h"
#include "worldview/overlays/emote_bubble_overlay.h"
#include "worldview/overlays/extra/lives_left_overlay.h"
#include "worldview/overlays/extra/stat_display_overlay.h"
#include "worldview/overlays/flags/flag_overlay.h"
#include "worldview/overlays/flags/flag_overlay_creator.h"
#include "worldview/overlays/flags/flag_point_scored_overlay.h"
#include "worldview/overlays/flags/flags_count_overlay.h"
#include "worldview/overlays/health_bar_overlay.h"
#include "worldview/overlays/health_bar_ring.h"
#include "worldview/overlays/offscreen_entity_overlay.h"
#include "worldview/overlays/taken_room.h"
#include "worldview/replay/respawn_huds.h"
#include "worldview/script/lvl_text_dialog.h"
#include "worldview/script/world_sceno_rule_messaging.h"
#include "worldview/stage/in_game_choose_class_poses.h"
#include "worldview/stage/round_end_characters.h"
#include "worldview/views/effect_components.h"
#include "worldview/views/level_event_toggler.h"
#include "worldview/views/marks/cooldown_display_vfx.h"
#include "worldview/views/marks/parkour_effect_prediction_view.h"
#include "worldview/views/marks/revive_mark.h"
#include "worldview/views/marks/targetted_auto_attack_view.h"
#include "worldview/views/objectives/objective_components.h"
#include "worldview/views/projectile_view.h"
#include "worldview/views/skin/skin_components.h"

namespace grindle {
namespace {

// Sits in the unnamed namespace, so other files reach these overlays only through
// RegisterWorldViewComponents. A new overlay joins one of these lists, and its header joins the
// includes above.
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

// Each function called here gets the same registry by reference, so the caller needs this one call
// and not the list of modules behind it.
void RegisterWorldViewComponents(Prototypes& prototypes) {
    RegisterStageComponents(prototypes);
    RegisterUiComponents(prototypes);
    RegisterAudioComponents(prototypes);
    RegisterLightingComponents(prototypes);
    RegisterUiKitComponents(prototypes);
    RegisterGameUiComponents(prototypes);
    // The types are template arguments, so a type that is renamed or removed stops the build here
    // and does not wait until a prototype asks for it.
    prototypes.Register<ArenaLook, LevelLayout, MirrorDuplicate, ArbitraryPitContainer,
                        ArbitraryPitComponent, SwitchableModule, SwitchableModuleSet>();
    prototypes.Register<EntityView, BasicEntityView, ProjectileView, LevelEventToggler>();
    prototypes.Register<ParkourEffectPredictionView, TargettedAutoAttackView,
                        WorldSpaceEffectLifeUIRing, CooldownDisplayVfx, ReviveMark>();
    // Objective, skin and effect types are not listed in this function; look in these three before
    // adding such a type here.
    RegisterObjectiveComponents(prototypes);
    RegisterSkinComponents(prototypes);
    RegisterEffectComponents(prototypes);
    RegisterOverlays(prototypes);
    prototypes.Register<InGameChooseClassPoses, ChooseClassNameDisplay, RoundEndCharacters,
                        RoundResultsNameDisplay>();
    prototypes.Register<SpawningInSecsHud, LevelHudInstantReplay, LvlTextDialog,
                        WorldScenoRuleMessaging>();
}

}  // namespace grindle
