/*
 * Lists the latest kills in a corner of the page. Deaths are noted as they happen, with names and
 * teams copied, so that a line needs neither player later. Draw drops what is too much or too old,
 * then writes the rest from the oldest to the newest.
 */
#include "match/hud/hud_parts.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"

namespace grindle {

KillStream::KillStream(GameWorld& world, const WorldScenoHooks& hooks) : hooks_(hooks) {
    world.Entities->Died.Add(Bind<&KillStream::OnEntityDied>(this));
}

void KillStream::OnEntityDied(Entity& entity) {
    const auto pair = GetVictimAndKiller(entity);
    if (!pair) return;
    const WorldPlayer& killer = pair->killer->Owner;
    const WorldPlayer& victim = pair->victim->Owner;
    // An empty killer's name marks players who beat themselves; Draw then writes "is out" in place
    // of "beat".
    kills_.push_back({&killer == &victim ? std::string() : killer.Name(), victim.Name(),
                      killer.Team, victim.Team});
}

void KillStream::Draw(const HudPage& page, double now) {
    constexpr size_t kMost = 5;
    constexpr double kSeconds = 6;
    while (kills_.size() > kMost) kills_.pop_front();
    // A negative time means that the line was not drawn yet, so it cannot be too old. Its six
    // seconds start with its first drawing below, not with the death.
    while (!kills_.empty() && kills_[0].time >= 0 && now - kills_[0].time > kSeconds) {
        kills_.pop_front();
    }
    glm::vec2 pen(page.Size().x - 330, page.Size().y - 34);
    for (Kill& kill : kills_) {
        if (kill.time < 0) kill.time = now;
        const auto write = [&](const std::string& text, Colour colour, glm::vec2 from) {
            return page.batch.Text(
                text, from,
                {.size = 17,
                 .ink = {.colour = colour, .border = palette::kInk, .borderWidth = 1.5f}});
        };
        glm::vec2 end = write(kill.killer, hooks_.GetTeamColor(kill.killerTeam), pen);
        // Each write returns where its text ended, and the next piece starts there.
        end = write(kill.killer.empty() ? "" : "  beat  ", palette::kPaper, end);
        end = write(kill.victim, hooks_.GetTeamColor(kill.victimTeam), end);
        if (kill.killer.empty()) write("  is out", palette::kPaper, end);
        pen.y -= 23;
    }
}

}  // namespace grindle
