/*
 * Draws the next win as a portrait and a line of text, for the player's present trophies on each
 * update or, once Show has been called, for the number given there.
 */
#include "gameui/trophies/next_win_ui.h"

#include "config/gameplay/entities.h"
#include "config/meta/arenas.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "meta/arenas/next_win.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void NextWinUi::Inject(Container& scope) {
    scope.Find(user_);
}

void NextWinUi::Show(int trophies) {
    // Stays set, so OnUpdate no longer overwrites the number that Show was given.
    isTold_ = true;
    Draw(trophies);
}

void NextWinUi::OnUpdate() {
    if (!isTold_ && user_) Draw(user_->Profile.Monies.Trophies());
}

void NextWinUi::Draw(int trophies) {
    const NextWin next = user_ ? FindNextWin(user_->Profile, trophies) : NextWin();
    SetActiveIfExists(body, next.Division != nullptr);
    if (!next.Division) return;
    SetActiveIfExists(hero, next.Hero != nullptr);
    // The portrait is filled only when the hero changes. drawnHero_ keeps its value while a
    // division is next, as the portrait still holds that hero.
    if (hero && next.Hero && next.Hero != std::exchange(drawnHero_, next.Hero)) {
        hero->Populate(*next.Hero, false);
    }
    if (!text) return;
    // Without a hero the division lends its name.
    CharReplacer& values = CharReplacer::CleanShared()
                               .Bind("name", next.Hero ? next.Hero->name : next.Division->name)
                               .Bind("trophies", next.TrophiesLeft);
    const char* const id = next.TrophiesLeft == 0   ? "next-win-waits"
                           : next.TrophiesLeft == 1 ? "next-win-one"
                                                    : "next-win";
    text->SetText(WriteLoc(CharArray::CleanShared(), id, values).View());
}

}  // namespace grindle
