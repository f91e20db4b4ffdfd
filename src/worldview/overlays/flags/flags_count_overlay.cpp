#include "worldview/overlays/flags/flags_count_overlay.h"

#include "foundation/text/char_array.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/level/nodes/flag_node.h"

namespace grindle {

void FlagsCountOverlay::OnLateUpdate() {
    AbstractFlagOverlay::OnLateUpdate();
    const EntityFlagsPickedUp* flags = FlagsPickedUp();
    if (!flags) return;
    const size_t count = flags->FlagNodes.size();
    SetActiveIfExists(rootVisible, count > 0);
    if (count == 0) return;
    if (countTxt) countTxt->SetText(CharArray::CleanShared().Write(count).View());
    if (dropAreaProgressImg) {
        dropAreaProgressImg->SetFillAmount(
            flags->FlagNodes.front()->DropAreaProgress().FloatValue());
    }
}

}  // namespace grindle
