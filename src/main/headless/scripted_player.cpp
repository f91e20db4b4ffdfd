/*
 * Plays a hero by sending at most one command in a step, chosen by how far the user has come: join
 * a team, choose a hero, or fight. Step may be called in every frame; the next frame to act in is
 * kept between calls and paces the commands.
 */
#include "main/headless/scripted_player.h"

#include "main/headless/hero_walk.h"
#include "simulation/entities/entity.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {
constexpr int kFramesBetweenSteps = 5;
constexpr int kFramesToWaitForAnswer = 30;  // until the same is asked for again
}  // namespace

void ScriptedPlayer::Step() {
    if (!world_.IO->CaughtUpToLive() || world_.Frame() < nextStep_) return;
    // Acting in frame 100 makes 105 the next. The branches that ask for something put this off to
    // 130, so that the request is not repeated while its answer is under way.
    nextStep_ = world_.Frame() + kFramesBetweenSteps;
    const WorldPlayer* user = world_.Players->User();
    if (!user || user->Team < 1) {
        nextStep_ = world_.Frame() + kFramesToWaitForAnswer;
        world_.IO->UserJoinTeam(profile_, -1);
    } else if (user->HasActiveEntity()) {
        Fight(*user->GetEntity());
    } else if (user->HeroWaitingToChoose) {
        nextStep_ = world_.Frame() + kFramesToWaitForAnswer;
        world_.IO->UserChooseHero(*profile_.characters[0], false);
    }
}

void ScriptedPlayer::Fight(const Entity& hero) {
    const FixedNumber kReach = FixedNumber::FromInt(6);
    const Entity* enemy = NearestEnemy(hero);
    if (!enemy) return;
    // Within a distance of 6 he uses his weapon, beyond it he walks closer.
    if (enemy->Position().InRange(hero.Position(), kReach)) {
        world_.IO->UserHeroUseWeapon(WeaponTypeAssignment::Primary, hero.Position(),
                                     enemy->Position(), world_.Frame());
    } else {
        WalkTo(world_, hero, enemy->Position());
    }
}

const Entity* ScriptedPlayer::NearestEnemy(const Entity& hero) const {
    const Entity* nearest = nullptr;
    FixedNumber distance;
    for (const WorldPlayer* player : world_.Players->ActivePlayers()) {
        if (player->Team == hero.Team() || !player->HasActiveEntity()) continue;
        const FixedNumber there = (player->GetEntity()->Position() - hero.Position()).Magnitude();
        // The distance means nothing until a first enemy is found, hence the check for one. On a
        // tie the earlier player stays.
        if (nearest && there >= distance) continue;
        nearest = player->GetEntity();
        distance = there;
    }
    return nearest;
}

}  // namespace grindle
