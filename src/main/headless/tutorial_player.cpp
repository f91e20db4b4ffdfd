#include "main/headless/tutorial_player.h"

#include "config/gameplay/level_nodes_actions.h"
#include "config/meta/cards.h"
#include "config/root/game_config.h"
#include "main/headless/hero_walk.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/nodes/action_nodes.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/tutorial_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {
constexpr int kFramesBetweenLooks = 5;
constexpr int kFramesOfPractice = 150;  // after the lesson, before leaving
}  // namespace

bool TutorialPlayer::IsWantedIn(const GameWorld& world) {
    return world.Nodes->FindNodeType<TutorialNode>() != nullptr;
}

void TutorialPlayer::Step() {
    const WorldPlayer* user = world_.Players->User();
    if (!user || world_.Frame() % kFramesBetweenLooks != 0) return;
    if (user->Team < 1) {
        if (!std::exchange(joined_, true)) world_.IO->UserJoinTeam(user->PlayerTO(), 1);
        return;
    }
    if (user->HeroWaitingToChoose && !std::exchange(chose_, true)) {
        world_.IO->UserChooseHero(*user->OwnedCharacters()[0], false);
    }
    if (!user->HasActiveEntity()) return;
    const Lesson lesson = CurrentLesson(*user->GetEntity());
    if (!lesson.learnt) return WalkTo(world_, *user->GetEntity(), lesson.goal);
    if (learntSince_ == 0) learntSince_ = world_.Frame();
    if (world_.Frame() - learntSince_ >= kFramesOfPractice) EndLevel();
}

TutorialPlayer::Lesson TutorialPlayer::CurrentLesson(const Entity& hero) const {
    if (const auto* zones = world_.Nodes->FindNodeType<LvlTutorialControlZonesNode>()) {
        const EntityControlZone& zone = *zones->CurrentControlZone;
        return {zone.Position(),
                !zones->IsInFirstControlZonePhase() && zone.WithinZoneRadius(hero)};
    }
    if (const auto* flag = world_.Nodes->FindNodeType<LvlPickupFlagSpawnNode>()) {
        return {flag->Position(), flag->CarryingEntity() == &hero || learntSince_ > 0};
    }
    const auto* payload = world_.FindComponent<LevelPayloadManager>();
    if (!payload) return {hero.Position(), true};
    const EntityControlZone& cart = payload->KartControlZone();
    return {cart.Position(), cart.WithinZoneRadius(hero) && cart.OwningTeam() == hero.Team()};
}

void TutorialPlayer::EndLevel() {
    if (const auto* end = world_.Nodes->FindNodeType<LvlActEndLevelNode>()) {
        world_.IO->UserNodeInteraction(end->Uid());
    }
}

}  // namespace grindle
