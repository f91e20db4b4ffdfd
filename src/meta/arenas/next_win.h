#pragma once

namespace grindle {

class PlayerProfile;
struct EntityTemplate;
struct TrophyDivision;

// What the player's trophies bring next that he does not have: a hero, or just a division when all
// that wait on the road are his.
struct NextWin {
    const EntityTemplate* Hero = nullptr;
    const TrophyDivision* Division = nullptr;  // null at the end of the road
    int TrophiesLeft = 0;                      // 0: the hero waits in an arena that can be opened
};

// Finds it for other trophies than the player has, as of the moment before a match.
NextWin FindNextWin(PlayerProfile& profile, int trophies);

}  // namespace grindle
