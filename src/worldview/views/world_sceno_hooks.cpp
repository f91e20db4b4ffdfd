/*
 * Answers the questions of views about the user, the team colours and the wait for the next match,
 * mostly by asking the world's players. Inject must come first, as it sets the world and builds
 * the colour list that the other methods rely on. The view of the user's hero is handed in from
 * outside, and listeners hear of it only when it changes.
 */
#include "worldview/views/world_sceno_hooks.h"

#include <algorithm>

#include "config/gameplay/gameplay_settings.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/render/colour_text.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_players.h"
#include "worldview/views/entity_view.h"

namespace grindle {

void WorldScenoHooks::Inject(Container& scope) {
    scope.Get(world_);
    teamColors_ = {Colour(0.5f, 0.5f, 0.5f), DEFAULT_BLUE, DEFAULT_RED};
    const auto& colours = InGameUiOf(world_->Setup.Config).teamColors;
    // The list never gets shorter than the three defaults, which stay wherever the settings name
    // fewer colours. GetTeamColor needs that third entry, or it would divide by zero.
    teamColors_.resize(std::max(teamColors_.size(), colours.size()));
    std::transform(colours.begin(), colours.end(), teamColors_.begin(), GetColorFromHexString);
}

Entity* WorldScenoHooks::UserEntity() const {
    return world_->Players->UserEntity();
}
int WorldScenoHooks::UserTeam() const {
    return world_->Players->UserTeam();
}
int WorldScenoHooks::UserOrSpectateTeam() const {
    return world_->Players->UserOrSpectateTeam();
}

void WorldScenoHooks::SetUserEntityView(EntityView* view) {
    if (view == userEntityView_.Get()) return;
    userEntityView_ = view;
    UserEntityViewChanged.Dispatch(view);
}

Entity* WorldScenoHooks::FindClosestFriendlyHero() const {
    const Entity& hero = *UserEntity();
    Entity* closest = nullptr;
    FixedNumber least;
    world_->Entities->ForEachTargetable([&](Entity& entity) {
        if (&entity == &hero || entity.Parent() || entity.Team() != UserTeam()) return true;
        // Squares order the distances just as well and save the root; of two equally near the
        // first stays.
        const FixedNumber distance = (entity.Position() - hero.Position()).SqrMagnitude();
        if (!closest || distance < least) {
            closest = &entity;
            least = distance;
        }
        return true;
    });
    return closest;
}

Colour WorldScenoHooks::GetTeamColor(int team, int myTeam) const {
    // Without a team of his own the user sees team 1 as his.
    if (team == (myTeam == 0 ? 1 : myTeam)) return teamColors_[1];
    if (team <= 0) return teamColors_[0];
    // The other teams share the entries from the third on: with five colours, team 4 gets 2 + 4 %
    // 3 = 3.
    return teamColors_[2 + static_cast<size_t>(team) % (teamColors_.size() - 2)];
}

// The wait is shorter for who sees the end later than the others, as he was away or has just come.
FixedNumber WorldScenoHooks::GetSecondsToWaitTillNextRoundConsideringServerTime() const {
    constexpr FixedNumber kLeast = FixedNumber::FromInt(5);
    const FixedNumber behind = std::max(FixedNumber::Zero, ServerStartTimeOffset - world_->Time());
    const auto wait = FixedNumber::FromUnreliable(world_->Setup.Gameplay.nextMatchWaitTimeSecs);
    // With a wait of 20 seconds, who is 8 behind waits 12, and who is 18 behind still waits 5.
    return std::max(kLeast, wait - behind);
}

}  // namespace grindle
