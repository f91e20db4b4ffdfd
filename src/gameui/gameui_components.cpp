#include "gameui/gameui_components.h"

#include "engine/prototypes/prototypes.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"
#include "gameui/texts/full_text_ui.h"

namespace grindle {

void RegisterGameUiComponents(Prototypes& prototypes) {
    prototypes.Register<GameRootUI, WorldSpaceUI, BasicDialog, FullTextOverlay>();
}

}  // namespace grindle
