/*
 * Loads the sounds, icons and prototypes from one resource store and hands them out by reference,
 * so a SampleContent has to outlive whoever holds one of them.
 */
#include "engine/sample/sample_content.h"

#include "engine/animation/animator.h"
#include "engine/audio/audio_components.h"
#include "engine/render/stage/side_mark.h"
#include "engine/render/stage/stage_components.h"
#include "engine/sample/sample_components.h"
#include "engine/sample/sample_sounds.h"
#include "engine/ui/ui_components.h"
#include "foundation/core/errors.h"

namespace grindle {

SampleContent::SampleContent(const ResourceStore& resources)
    : sounds_(resources.ReadText("sounds/sounds")),
      icons_(resources.Read("icons").value()),
      prototypes_(resources) {
    // The component classes are registered before a caller can reach Find.
    RegisterStageComponents(prototypes_);
    RegisterUiComponents(prototypes_);
    RegisterAudioComponents(prototypes_);
    prototypes_.Register<Animator, Spin, SideMark, AimCone, Follow, ClickSound, MusicControls>();
}

const SceneObject& SampleContent::Find(std::string_view id) {
    const SceneObject* found = prototypes_.Find(id);
    // A missing prototype ends here with its id in the message, so callers use the answer without
    // a check.
    if (!found) throw Error("There is no prototype " + std::string(id) + ".");
    return *found;
}

}  // namespace grindle
