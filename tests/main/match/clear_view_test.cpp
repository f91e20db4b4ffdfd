// The player always sees his own hero, whatever else there is to see.
#include <gtest/gtest.h>

#include <set>

#include "config/gameplay/levels.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/root/game_root_ui.h"
#include "main/support/game.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "uikit/tracking/qz_ui_world_tracker.h"
#include "worldview/overlays/flags/flag_point_scored_overlay.h"
#include "worldview/overlays/health_bar_overlay.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/objectives/capture_point_sequencer.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

struct Watcher : Game {
    void Enter(const std::string& level, glm::ivec2 size) {
        engine.stage.screen.size = size;
        match = Start(level, false);
    }

    // The hero's place on the screen, from his feet to the top of his hat. Empty while he is not
    // seen.
    Rect Hero() const {
        const EntityView* hero = match->Services().Get<WorldScenoHooks>().UserEntityView();
        const Camera* camera = engine.stage.MainCamera();
        const bool isAlive = match->World().Players->User()->HasActiveEntity();
        const bool isCovered = match->Services().Get<GameRootUI>().Transitions().Transitioning();
        if (!hero || !camera || !isAlive || isCovered) return {};
        const View view = camera->GetView();
        const glm::vec2 feet(view.ToScreen(hero->Position()));
        const glm::vec2 head(view.ToScreen(hero->Position() + glm::vec3(0, 1.9f, 0)));
        const glm::vec2 half(glm::distance(feet, head) * 0.2f, 0);
        return {glm::min(feet, head) - half, glm::max(feet, head) + half};
    }
    // The names of all that lies on the hero.
    std::set<std::string> Covers() const {
        std::set<std::string> covers;
        const Rect hero = Hero();
        std::vector<Graphic*> graphics;
        match->Services().Get<GameRootUI>().Object().FindAll(graphics);
        for (const Graphic* graphic : graphics) {
            if (!hero.Empty() && IsSeen(*graphic) && !Area(*graphic).Intersection(hero).Empty()) {
                covers.insert(GetHierarchicalPath(graphic->Object()));
            }
        }
        return covers;
    }

    LevelScene* match = nullptr;

  private:
    // Whether something of the HUD is in the way. What follows somebody belongs to the picture, a
    // point leaves him at once, and what covers all of it is an effect.
    bool IsSeen(const Graphic& graphic) const {
        if (!graphic.Running() || graphic.Alpha() < 0.1f) return false;
        for (const SceneObject* at = &graphic.Object(); at; at = at->Parent()) {
            const auto* group = at->Get<CanvasGroup>();
            if ((group && group->alpha < 0.1f) || at->Get<QZUIWorldTracker>() ||
                at->Get<FlagPointScoredOverlay>()) {
                return false;
            }
        }
        const auto* image = dynamic_cast<const UiImage*>(&graphic);
        if (image && image->Shape().hollow) return false;
        return Area(graphic).Width() < static_cast<float>(engine.stage.screen.size.x) * 0.95f;
    }
    static Rect Area(const Graphic& graphic) {
        const UiRect& rect = *graphic.Object().Get<UiRect>();
        Rect area = rect.Area();
        if (const auto* label = dynamic_cast<const Label*>(&graphic)) {
            if (label->Text().empty()) return {};
            const glm::vec2 box = area.Size();
            const glm::vec2 size =
                glm::min(box, glm::vec2(label->Wish(0).preferred, label->Wish(1).preferred));
            const glm::vec2 align(label->Style().align.x, 1 - label->Style().align.y);
            area = Rect::At(area.min + (box - size) * align, size);
        }
        const Transform& place = graphic.Object().transform;
        return {glm::vec2(place.PointToWorld(glm::vec3(area.min, 0))),
                glm::vec2(place.PointToWorld(glm::vec3(area.max, 0)))};
    }
};

TEST(ClearView, NothingLiesOnTheOwnHero) {
    Watcher watcher;
    std::vector<std::string> levels;
    for (const auto& level : watcher.config.Game.Data().levels) levels.push_back(level->id);
    const Key kWays[] = {Key::W, Key::D, Key::S, Key::A};
    for (const std::string& level : levels) {
        for (const glm::ivec2 size : {glm::ivec2(1280, 720), {2400, 1080}, {600, 1000}}) {
            watcher.Enter(level, size);
            std::set<std::string> covers;
            int pictures = 0;
            for (int step = 0; step < 60; ++step) {
                const Key way = kWays[step / 4 % 4];
                watcher.Hold(way, true);
                watcher.Run(0.5);
                watcher.Hold(way, false);
                pictures += !watcher.Hero().Empty();
                covers.merge(watcher.Covers());
            }
            EXPECT_GT(pictures, 30) << level;
            EXPECT_EQ(covers, std::set<std::string>())
                << level << " at " << size.x << " x " << size.y;
        }
    }
}

// The hero's name is as large in tall windows, though the camera is farther away there.
TEST(ClearView, HisNameIsAsLargeInEveryWindow) {
    Watcher watcher;
    for (const glm::ivec2 size : {glm::ivec2(1280, 720), {600, 1000}, {720, 1560}}) {
        watcher.Enter("scrapyard", size);
        watcher.Run(6);
        const Entity* hero = watcher.match->Services().Get<WorldScenoHooks>().UserEntity();
        std::vector<HealthBarOverlay*> bars;
        watcher.match->Services().Get<GameRootUI>().Object().FindAll(bars);
        std::erase_if(bars, [&](const auto* bar) { return !hero || bar->GetEntity() != hero; });
        ASSERT_EQ(bars.size(), 1u) << size.y;
        EXPECT_EQ(bars[0]->Object().transform.Local().scale.x, 1) << size.y;
    }
}

// A flag that lies on its side reads as an arrow.
TEST(ClearView, FlagsOnZonesStandUprightForTheViewer) {
    constexpr double kAlmost = 0.1;  // degrees
    Watcher watcher;
    watcher.Enter("clockworks", {1280, 720});
    watcher.Run(6);
    std::vector<CapturePointSequencer*> zones;
    for (const SceneObject* object : watcher.match->Object().GetScene()->Objects()) {
        object->FindAll(zones);
    }
    ASSERT_EQ(zones.size(), 3u);
    const glm::quat camera = watcher.engine.stage.MainCamera()->Object().transform.Rotation();
    for (const CapturePointSequencer* zone : zones) {
        const glm::quat flag = zone->teamCaptured->transform.Rotation();
        EXPECT_NEAR(ToEuler(flag).y, ToEuler(camera).y, kAlmost);
    }
}

}  // namespace
}  // namespace grindle
