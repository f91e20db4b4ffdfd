#include "menus/main/main_menu.h"

#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "menus/start/game_starting_utils.h"
#include "meta/arenas/player_arenas.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void MainMenu::Inject(Container& scope) {
    scope.Get(user_, starter_);
}

void MainMenu::OnStart() {
    playBtn->Clicked.Add(Bind<&MainMenu::OnPlay>(this));
    quitBtn->Clicked.Add(Bind<&MainMenu::OnQuit>(this));
    PlayerArenas& arenas = user_->Profile.Arenas;
    nameTxt->SetText(user_->Profile.Name());
    if (const TrophyDivision* division = arenas.TrophiesDivision()) {
        divisionTxt->SetText(division->name);
    }
    const ArenaTemplate* arena = arenas.LastUnlockedArena();
    const LevelTemplate* level = arena ? arenas.GetLevelNow(*arena) : nullptr;
    if (level) playBtn->SetText(level->name, 1);
}

void MainMenu::OnPlay(ButtonSymbol&) {
    starter_->StartArenaLevel();
}
void MainMenu::OnQuit(ButtonSymbol&) {
    GetEngine().application.Quit();
}

}  // namespace grindle
