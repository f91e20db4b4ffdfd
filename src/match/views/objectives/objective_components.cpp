/*
 * Makes the components of capture points, control zones and payloads known to a Prototypes
 * registry. RegisterWorldViewComponents calls it as one step among its own.
 */
#include "match/views/objectives/objective_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/views/objectives/capture_point_sequencer.h"
#include "match/views/objectives/control_zone_display.h"
#include "match/views/objectives/control_zone_view.h"
#include "match/views/objectives/level_payload_checkpoint_view.h"
#include "match/views/objectives/level_payload_display.h"
#include "match/views/objectives/level_payload_view.h"
#include "match/views/objectives/payload_controller.h"

namespace grindle {

// A new objective component needs its header above and its name in one of these lists.
void RegisterObjectiveComponents(Prototypes& prototypes) {
    prototypes.Register<CapturePointSequencer, ControlZoneDisplay, ControlZoneView>();
    prototypes.Register<LevelPayloadCheckpointView, LevelPayloadDisplay, LevelPayloadView,
                        PayloadController>();
}

}  // namespace grindle
