#include "menus/menu_components.h"

#include "engine/prototypes/prototypes.h"
#include "menus/arenas/screen_arenas.h"
#include "menus/main/main_menu.h"

namespace grindle {

void RegisterMenuComponents(Prototypes& prototypes) {
    prototypes.Register<MainMenu, ScreenArenas, MainArenaSelectButton>();
}

}  // namespace grindle
