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
    const glm::vec2 centre = top - glm::vec2(0, 27);
    page.batch.Box(Rect::Around(centre, {290, 54}), 14, {.colour = palette::kNight});
    const auto side = [&](int team, float x) {
        const glm::vec2 place = centre + glm::vec2(x, 0);
        page.batch.Box(Rect::Around(place, {96, 54}), 14, {.colour = hooks.GetTeamColor(team)});
        page.Centred(std::to_string(world.Scores->GetTeamScore(team)), place, 34);
    };
    side(mine, -97);
    side(theirs, 97);
    page.Centred(world.Rules->GetTimeForDisplay(), centre, 27);
}

void DrawResult(const HudPage& page, const GameWorld& world, const WorldScenoHooks& hooks) {
    const int winner = world.Scores->GetWinningTeam();
    const bool won = winner == hooks.UserOrSpectateTeam();
    const glm::vec2 centre = page.Size() * 0.5f + glm::vec2(0, 60);
    page.batch.Box(Rect::Around(centre, {560, 210}), 26,
                   {.colour = palette::kNight.WithAlpha(0.94f),
                    .border = winner == 0 ? palette::kNeutral : hooks.GetTeamColor(winner),
                    .borderWidth = 6});
    page.Centred(winner == 0 ? "Draw"
                 : won       ? "Victory"
                             : "Defeat",
                 centre + glm::vec2(0, 50), 72, won ? palette::kGold : palette::kPaper);
    const int mine = hooks.UserOrSpectateTeam();
    page.Centred(std::to_string(world.Scores->GetTeamScore(mine)) + "-" +
                     std::to_string(world.Scores->GetTeamScore(mine == 2 ? 1 : 2)),
                 centre - glm::vec2(0, 18), 40);
    page.Centred("Enter: next match      Escape: leave", centre - glm::vec2(0, 70), 22);
}

}  // namespace grindle
