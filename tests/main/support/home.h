#pragma once

#include "main/support/played_game.h"
#include "menus/main/main_menu.h"
#include "menus/menu_loader.h"

namespace grindle {

// A player at home: without services, and with his own profile.
struct Home : PlayedGame {
    explicit Home(const std::filesystem::path& folder)
        : PlayedGame({.signsIn = true}, MatchServices(), folder) {
        Begin();
    }
    Home() : PlayedGame({.signsIn = true}) { BeginInMenu(); }

    // Begins in the menu, as somebody who needs no guidance any more.
    void BeginInMenu() {
        scopes.App()->Get<StartUp>().Launch = [this](Container& session) {
            session.Get<UserProfile>().EnsureLoaded({});
            FinishTutorial();
            session.Get<MenuLoader>().Load();
        };
        Begin();
    }
};

}  // namespace grindle
