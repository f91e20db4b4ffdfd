#pragma once

#include <cmath>
#include <map>

#include "app/signals/scene_signals.h"
#include "engine/render/stage/camera.h"
#include "main/support/played_game.h"
#include "match/level_scene.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/nodes/objective_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/world_tracker_with_offscreen.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

// Plays with the keys and the mouse that a lesson asks him for.
class Newcomer : public PlayedGame {
  public:
    // Begins with the newcomer's first visit, or with that lesson.
    explicit Newcomer(const char* lesson = nullptr, const Screen& screen = {})
        : PlayedGame({.signsIn = true}) {
        engine.stage.screen = screen;
        if (lesson) {
            scopes.App()->Get<StartUp>().Launch = [this, lesson](Container& session) {
                session.Get<UserProfile>().EnsureLoaded({});
                const auto* level = config.Game.Data().GetLevelById(lesson);
                session.Get<LoadLevelSignal>().Dispatch(LoginMode::Offline,
                                                        {.levelTemplate = level}, nullptr);
            };
        }
        Begin();
    }

    // Runs until the condition is met, with what he does meanwhile.
    template <class Condition, class Play>
    bool PlayUntil(double seconds, Condition condition, Play play) {
        return RunUntil(
            [&] {
                if (condition()) return true;
                if (Hero()) play();
                return false;
            },
            seconds);
    }

    GameWorld& World() { return Find<LevelScene>()->World(); }
    Entity* Hero() {
        if (!Find<LevelScene>()) return nullptr;
        const WorldPlayer* user = World().Players->User();
        return user && user->HasActiveEntity() ? user->GetEntity() : nullptr;
    }
    // How many objectives he has reached.
    int Reached() {
        if (!Find<LevelScene>()) return 0;
        int reached = 0;
        for (const auto& node : World().Nodes->AllNodes()) {
            const auto* objective = dynamic_cast<const LvlObjectiveNode*>(node.get());
            if (objective && objective->Count() >= objective->TargetCount()) ++reached;
        }
        return reached;
    }

    void Hold(Key key, bool down) {
        if (std::exchange(held_[key], down) != down) PlayedGame::Hold(key, down);
    }
    // Walks there, around what stands right in his way, as anybody would.
    void WalkTo(FVector place) {
        constexpr float kThere = 0.7f;
        constexpr int kPatience = 20, kAside = 40;  // frames
        const FVector here = Hero()->Position();
        glm::vec2 way = WorldViewUtils::ToVector2(place - here);
        const float moved = (here - std::exchange(before_, here)).Magnitude().FloatValue();
        const bool stands = moved < 0.05f && glm::length(way) > 2 * kThere;
        standing_ = stands || standing_ > kPatience ? standing_ + 1 : 0;
        if (standing_ > kPatience) {
            way = std::abs(way.x) > std::abs(way.y) ? glm::vec2(0, 1) : glm::vec2(1, 0);
        }
        if (standing_ > kPatience + kAside) standing_ = 0;
        Steer({std::abs(way.x) > kThere ? way.x : 0, std::abs(way.y) > kThere ? way.y : 0});
    }
    // Walks after the arrow, as he knows no more than what is shown. Without one he stays.
    void FollowArrow() {
        std::vector<WorldTrackerWithOffscreen*> arrows;
        Ui().HudLayer().FindAll(arrows);
        std::erase_if(arrows, [](const auto* arrow) { return !arrow->Object().Active(); });
        FVector goal = Hero()->Position();
        if (!arrows.empty()) {
            const glm::vec2 pixel(arrows.front()->Object().transform.Position());
            const Ray sight = engine.stage.MainCamera()->GetView().ThroughScreen(pixel);
            // An arrow at the edge only shows the way.
            const float height = arrows.front()->IsOnScreen() ? arrows.front()->WorldOffset.y : 0;
            const auto ground = sight.Hit({0, height, 0}, {0, 1, 0});
            if (ground) goal = WorldViewUtils::ToVectorXZ(*ground);
        }
        WalkTo(goal);
    }
    // Fires at the nearest enemy that he sees.
    void Fire() {
        const Entity* enemy = NearestEnemy();
        if (!enemy) return FireAt({});
        FireAt(PixelOf(*enemy));
    }
    virtual void UseUltimate(bool isPressing) { Hold(Key::Space, isPressing); }

  protected:
    // Walks by keys; the way leads up the screen, and to the right.
    virtual void Steer(glm::vec2 way) {
        Hold(Key::D, way.x > 0);
        Hold(Key::A, way.x < 0);
        Hold(Key::W, way.y > 0);
        Hold(Key::S, way.y < 0);
    }
    virtual void FireAt(std::optional<glm::vec2> pixel) {
        if (pixel) {
            mouse_ = *pixel;
            Point(WindowEvent::Kind::PointerMove, mouse_);
        }
        const bool fires = pixel.has_value();
        if (std::exchange(fires_, fires) == fires) return;
        Point(fires ? WindowEvent::Kind::PointerDown : WindowEvent::Kind::PointerUp, mouse_);
    }
    // Where somebody's chest is on the screen.
    glm::vec2 PixelOf(const Entity& somebody) {
        constexpr glm::vec3 kChest(0, 1, 0);
        const glm::vec3 place = WorldViewUtils::ToVector3XZ(somebody.Position()) + kChest;
        return glm::vec2(engine.stage.MainCamera()->GetView().ToScreen(place));
    }

  private:
    const Entity* NearestEnemy() {
        constexpr float kSeen = 10;
        const Entity* nearest = nullptr;
        float least = kSeen;
        for (const Ref<Entity>& entity : World().Entities->Entities()) {
            if (entity->Team() != 2 || entity->Parent() || !entity->IsActive() ||
                !entity->HasBaseHealth() || entity->IsDead()) {
                continue;
            }
            const float there = (entity->Position() - Hero()->Position()).Magnitude().FloatValue();
            if (there >= least) continue;
            least = there;
            nearest = entity;
        }
        return nearest;
    }

    std::map<Key, bool> held_;
    FVector before_;
    int standing_ = 0;
    glm::vec2 mouse_{0};
    bool fires_ = false;
};

}  // namespace grindle
