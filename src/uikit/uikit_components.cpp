/*
 * Hands the component types of the UI kit to the prototype registry, and the sequencer's actions
 * to a registration of their own. It is one plain function made of type lists. The types are
 * template arguments, so their headers have to be included here.
 */
#include "uikit/uikit_components.h"

#include "engine/animation/clip_player.h"
#include "engine/prototypes/prototypes.h"
#include "engine/video/video_player.h"
#include "uikit/controls/anim_sequencer_button.h"
#include "uikit/controls/anim_sequencer_toggle.h"
#include "uikit/controls/button_effects.h"
#include "uikit/controls/button_looks.h"
#include "uikit/controls/struck_button.h"
#include "uikit/dialogs/qz_ui_dialogs.h"
#include "uikit/effects/timed_effects.h"
#include "uikit/graphics/image_sheared.h"
#include "uikit/graphics/touchable.h"
#include "uikit/layouts/layout_grid_cell_stretch.h"
#include "uikit/layouts/orientation_layout.h"
#include "uikit/layouts/sibling_alignment_layout.h"
#include "uikit/layouts/stretchy_tabs_ui.h"
#include "uikit/layouts/stretchy_width.h"
#include "uikit/layouts/tabbed_ui.h"
#include "uikit/light_rooms/camera_view_image.h"
#include "uikit/light_rooms/qz_post.h"
#include "uikit/lists/qz_pooled_table_viewport.h"
#include "uikit/root/markers.h"
#include "uikit/root/ordering.h"
#include "uikit/root/safe_region_components.h"
#include "uikit/sequencer/actions/custom_action.h"
#include "uikit/sequencer/actions/event_actions.h"
#include "uikit/sequencer/actions/motion_actions.h"
#include "uikit/sequencer/actions/object_actions.h"
#include "uikit/sequencer/actions/swing_actions.h"
#include "uikit/sequences/shared_ui_anim_sequence.h"
#include "uikit/symbols/image_symbol.h"
#include "uikit/symbols/texts_symbol.h"
#include "uikit/tracking/gyro_2d_tracker.h"
#include "uikit/tracking/qz_ui_world_tracker.h"
#include "uikit/transitions/qz_ui_default_transition.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

void RegisterUiKitComponents(Prototypes& prototypes) {
    // QZUISceneLoadPersisted is also the base of QZUITransition; here it is registered as a
    // component in its own right.
    prototypes.Register<QZUIOrdering, QZUISceneLoadPersisted, QZUITouchPassthrough,
                        StretchToSafeRegion, UIRelativeToSafeRegion>();
    prototypes.Register<ButtonSymbol, ButtonColorSwap, ButtonObjectSwap, ButtonImageSwap,
                        ButtonStateDisplay, ButtonSound, ButtonAnimSequence, SetButtonDisabled,
                        OnlyByHand, TextsSymbol, ImageSymbol, Touchable, ImageSheared>();
    prototypes.Register<OrientationLayout, OrientationGrid, OrientationGridStretch, StretchyContent,
                        StretchyWidth, StretchyTabsUI, TabbedUI, AnimatedTabbedUI,
                        SiblingAlignmentLayout, LayoutGridCellStretch, QZPooledTableViewport>();
    prototypes.Register<UIAnimSequence, SharedUIAnimSequence, SharedUIAnimSequenceSource>();
    prototypes.Register<UIAnimSequencer, ClipPlayer, AnimSequencerButton, AnimSequencerToggle>();
    // Gyro2DTracker offers six settings through its Fields. Its starting pose and running sum are
    // not among them; they are set when it wakes and is enabled.
    prototypes.Register<RenderingLightRoom, CameraViewImage, QZPost, Gyro2DTracker>();
    prototypes.Register<TriggerAnimationAfterTime, UnParentAfterDelay, ParticleDestroyOnComplete,
                        VideoPlayer>();
    // This call does not take the registry passed in: the action types are registered through
    // UIAnimAction itself, so a new action belongs in this list and not in those around it.
    UIAnimAction::Register<
        UIAnimAnimationAction, UIAnimColorAction, UIAnimFlyAction, UIAnimEventAction,
        UIAnimFadeAction, UIAnimHideAction, UIAnimPunchAction, UIAnimRotateAction,
        UIAnimScaleAction, UIAnimSequencerAction, UIAnimCustomAction, UIAnimShakeAction,
        UIAnimShowAction, UIAnimMoveToObjectAction, UIAnimParticleAction, UIAnimSoundEventAction>();
    // QZUITransition has pure virtual methods and cannot be created itself, so the default cover
    // stands here. QZUITransitions gets its named covers later, through RegisterTransitionType. Of
    // QZUIWorldTracker only the two offsets are Fields; its camera and its target have to be set
    // by code.
    prototypes.Register<QZUITransitions, QZUIDefaultTransition, QZUIDialogs, QZBaseDialog,
                        QZUIWorldTracker>();
}

}  // namespace grindle
