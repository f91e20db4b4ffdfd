#include "menus/menu_components.h"

#include "engine/prototypes/prototypes.h"
#include "menus/arenas/screen_arenas.h"
#include "menus/main/main_menu.h"
#include "menus/profile/main_profile_panel.h"
#include "menus/profile/profile_dialog.h"

namespace grindle {

void RegisterMenuComponents(Prototypes& prototypes) {
    prototypes.Register<MainMenu, ScreenArenas, MainArenaSelectButton>();
    prototypes.Register<ProfileDialog, MainProfilePanel>();
}

}  // namespace grindle
