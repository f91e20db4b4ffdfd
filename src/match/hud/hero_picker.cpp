/*
 * Draws the key help during the first 12 seconds of a match and, as long as the user may change
 * his hero, a column of numbered boxes with the heroes to choose from. It keeps nothing between
 * frames and draws nothing without a user or after the end.
 */
#include "config/gameplay/entities.h"
#include "config/rules/cards.h"
#include "match/hud/hud_parts.h"
#include "match/runtime/world_sceno_runner.h"
#include "simulation/core/world.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void DrawHeroes(const HudPage& page, const GameWorld& world, const WorldScenoRunner& player) {
    constexpr glm::vec2 kSize(132, 46);
    constexpr float kSecondsOfHelp = 12;
    const WorldPlayer* user = world.Players->User();
    if (!user || world.HasEnded()) return;
    if (world.Rules->TimeSinceStart().FloatValue() < kSecondsOfHelp) {
        page.Centred("W A S D: move     Mouse: aim and fire     Space: ultimate",
                     {page.Size().x / 2, 34}, 20);
    }
    if (!user->CanChangeClassNow()) return;
    glm::vec2 centre(28 + kSize.x / 2, 40);
    const auto& characters = player.Characters();
    // Counts down without letting the unsigned index pass below 0. The last hero is drawn at y 40
    // and each one before it 54 units further: three heroes stand at 148, 94 and 40.
    for (size_t i = characters.size(); i-- > 0;) {
        // Before a hero has spawned, no box is marked.
        const bool isChosen = user->SpawnedHeroTO && user->SpawnedHeroTO->card->template_id ==
                                                         characters[i]->card->template_id;
        page.batch.Box(Rect::Around(centre, kSize), 12,
                       {.colour = isChosen ? palette::kFriend : palette::kNight,
                        .border = palette::kPaper.WithAlpha(isChosen ? 1 : 0.4f),
                        .borderWidth = 3});
        page.Centred(std::to_string(i + 1) + "  " + GetEntity(characters[i].Get())->name, centre,
                     21);
        centre.y += kSize.y + 8;
    }
}

}  // namespace grindle
