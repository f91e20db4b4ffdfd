/*
 * Hands the component types of the objectives to the prototypes in two batches, one for the zones
 * and one for the payload. It keeps no state of its own, so a new component of this kind needs its
 * header and an entry here.
 */
#include "worldview/views/objectives/objective_components.h"

#include "engine/prototypes/prototypes.h"
#include "worldview/views/objectives/capture_point_sequencer.h"
#include "worldview/views/objectives/control_zone_display.h"
#include "worldview/views/objectives/control_zone_view.h"
#include "worldview/views/objectives/level_payload_checkpoint_view.h"
#include "worldview/views/objectives/level_payload_display.h"
#include "worldview/views/objectives/level_payload_view.h"
#include "worldview/views/objectives/payload_controller.h"

namespace grindle {

void RegisterObjectiveComponents(Prototypes& prototypes) {
    prototypes.Register<CapturePointSequencer, ControlZoneDisplay, ControlZoneView>();
    prototypes.Register<LevelPayloadCheckpointView, LevelPayloadDisplay, LevelPayloadView,
                        PayloadController>();
}

}  // namespace grindle
