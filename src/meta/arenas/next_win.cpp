/*
 * Looks through the hero cards for the one unlocked in the lowest division that the player does
 * not own, and turns to the next division above only when no such hero is left.
 */
#include "meta/arenas/next_win.h"

#include <algorithm>

#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/player_profile.h"

namespace grindle {

NextWin FindNextWin(PlayerProfile& profile, int trophies) {
    const GameConfigCache& cache = profile.ConfigCache();
    const int reached = std::max(trophies, profile.Arenas.KeptTrophies());
    NextWin next;
    for (const CharacterCardTemplate* card : cache.AllCharacterCards) {
        const EntityTemplate* hero = card->entity();
        const TrophyDivision* division = cache.GetTrophyDivisionHeroUnlocked(hero);
        const bool isNearer =
            division && (!next.Division || division->minTrophies < next.Division->minTrophies);
        // Of heroes in the same division the first card stays, as a later one must be strictly
        // lower.
        if (isNearer && !profile.CharacterCards.FindACardForEntity(*hero)) {
            next = {.Hero = hero, .Division = division};
        }
    }
    if (!next.Hero) {
        const auto& divisions = cache.SortedTrophyDivisions;
        const auto above =
            std::ranges::upper_bound(divisions, reached, {}, &TrophyDivision::minTrophies);
        if (above != divisions.end()) next.Division = *above;
    }
    if (next.Division && next.Division->minTrophies > reached) {
        // Counted from the real trophies: with 90, a kept 100 and a division at 150, 60 are left.
        next.TrophiesLeft = next.Division->minTrophies - trophies;
    }
    return next;
}

}  // namespace grindle
