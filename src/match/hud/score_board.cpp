/*
 * Draws the score strip at the top middle of the page: the time between two team-coloured score
 * boxes, with the user's or watched team on the left.
 */
#include "match/hud/hud_parts.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/core/world.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"

namespace grindle {

void DrawScores(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks) {
    const glm::vec2 top(page.Size().x / 2, page.Size().y - 14);
    const int mine = hooks.UserOrSpectateTeam();
    const int theirs = mine == 2 ? 1 : 2;
    // Half the height of 54, so the upper edge of the strip lies 14 below the top of the page.
    const glm::vec2 centre = top - glm::vec2(0, 27);
    page.batch.Box(Rect::Around(centre, {290, 54}), 14, {.colour = palette::kNight});
    const auto side = [&](int team, float x) {
        const glm::vec2 place = centre + glm::vec2(x, 0);
        page.batch.Box(Rect::Around(place, {96, 54}), 14, {.colour = hooks.GetTeamColor(team)});
        page.Centred(std::to_string(world.Scores->GetTeamScore(team)), place, 34);
    };
    // At 97 from the centre a box 96 wide reaches from 49 to 145, flush with the end of the 290
    // wide strip.
    side(mine, -97);
    side(theirs, 97);
    page.Centred(world.Rules->GetTimeForDisplay(), centre, 27);
}

}  // namespace grindle
