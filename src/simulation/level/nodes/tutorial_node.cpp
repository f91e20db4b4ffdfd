/*
 * Gives tutorial scripts their common steps as routines and helpers that run over frames.
 * WaitForPlayerToChoose() comes first, because it sets user_, on which stopping the enemies
 * depends. A script then calls EnsureAiEnemiesAreStopped() and HoldRound() in each frame of a step
 * and StopAiEnemiesFromStoping() once at its end. The remaining methods tell friendly bots where
 * to go, depending on where the user's hero is.
 */
#include "simulation/level/nodes/tutorial_node.h"

#include "config/gameplay/bots.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {
constexpr auto kCountdown = FixedNumber::FromInt(5);
constexpr auto kHeldAt = FixedNumber::FromInt(60);
}  // namespace

Routine TutorialNode::WaitForPlayerToChoose(const AiTemplate* forceAiTemplate) {
    if (World->Frame() < 1) co_await NextFrame{};
    auto* bots = World->FindComponent<LevelAiManager>();
    if (forceAiTemplate && bots) {
        bots->OverrideAiTemplate(forceAiTemplate);
        bots->AiFillStartTimeShift += World->Rules->StartTime();
    }
    while (!user_) {
        FindUser();
        // Keeps the clock at 5 seconds before the start as long as nobody is found. The pass that
        // finds the user no longer holds it, so the countdown runs from there.
        if (!user_) World->Rules->HoldAt(-kCountdown);
        co_await NextFrame{};
    }
    co_await FixedNumber::Half;
}

void TutorialNode::FindUser() {
    const auto& players = World->Players->ActivePlayers();
    // Runs from the last player to the first and stops at the first match. Testing before the
    // decrement takes effect is what lets an unsigned index end at 0.
    for (size_t i = players.size(); i-- > 0 && !user_;) {
        WorldPlayer* player = players[i];
        if (!player->IsFillerAi && player->Team > 0 && player->HasActiveEntity()) user_ = player;
    }
}

Routine TutorialNode::TriggerActionAndWait(const LvlOnEventActionTemplate* marker,
                                           int tillGameTimeSecs) {
    TriggerAction(marker, nullptr);
    // Returns at once if the round is already past that second.
    while (World->Rules->TimeSinceStart() < FixedNumber::FromInt(tillGameTimeSecs)) {
        co_await NextFrame{};
    }
}

void TutorialNode::HoldRound() {
    World->Rules->HoldAt(kHeldAt);
}

void TutorialNode::EnsureAiEnemiesAreStopped() {
    const auto& players = World->Players->ActivePlayers();
    for (size_t i = players.size(); i-- > 0;) {
        const WorldPlayer& player = *players[i];
        if (!player.IsFillerAi || player.Team == user_->Team || !player.HasActiveEntity()) continue;
        EntityPosition& hero = *player.GetEntity()->Positioning;
        // Callers run this each frame to catch heroes that come in later. The check keeps one that
        // already stands still from collecting another lock every time.
        if (hero.CanMove()) {
            enemyLocks_.push_back(hero.SpeedModifiers.Multiply(FixedNumber::Zero));
        }
    }
}

void TutorialNode::StopAiEnemiesFromStoping() {
    // Has to come after the last EnsureAiEnemiesAreStopped() of a step, which would stop them all
    // over again.
    for (LockToken& token : enemyLocks_) token.Release();
    enemyLocks_.clear();
}

void TutorialNode::ResetAiGoals() {
    const auto& players = World->Players->ActivePlayers();
    for (size_t i = players.size(); i-- > 0;) {
        if (players[i]->HasActiveAi()) players[i]->Ai()->ResetCurrentGoals();
    }
}

Entity* TutorialNode::UserHero() const {
    // Null before the user is found and whenever his hero is not active, so callers ask again each
    // frame instead of keeping the pointer.
    return user_ && user_->HasActiveEntity() ? user_->GetEntity() : nullptr;
}

FVector TutorialNode::PlaceAmongFriends(const Entity& bot, FVector place) const {
    constexpr int kApart = 4;
    int before = 0;
    for (const WorldPlayer* mate : World->Players->EachTeamMember(bot.Team())) {
        if (mate == &bot.Owner) break;
        // Only bots ahead of this one in the team's list take up a place, the user does not: the
        // first bot gets an offset of 0, the second 4 and the third 8.
        if (mate->HasActiveAi()) ++before;
    }
    return place + FVector::FromWhole(kApart * before, 0);
}

FVector TutorialNode::WhereFriendsGo() const {
    constexpr FixedNumber kAround = FixedNumber::FromInt(5);
    const Entity* hero = UserHero();
    if (!hero) return LevelNode::Position;
    const CircleShape* home = World->Layout->GetMainTeamSpawnPoint(user_->Team);
    // Without a main spawn point nobody counts as at home, and the friends follow the hero at
    // once.
    const bool isAtHome = home && hero->Position().InRange(home->Position, kAround);
    return isAtHome ? LevelNode::Position : hero->Position();
}

FVector TutorialNode::PlaceOfFriend(const Entity& bot, FVector place) const {
    // The exact comparison works because WhereFriendsGo() hands back the node's position unchanged
    // when the bots are to wait.
    return place == LevelNode::Position ? PlaceAmongFriends(bot, place) : place;
}

}  // namespace grindle
