// Who rests the pointer on somebody hits him, from wherever he stands.
#include <gtest/gtest.h>

#include "main/support/shooting_range.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

struct Marksman : ShootingRange {
    // Fires three shots with the pointer at that height of where the target is seen now. It rests
    // there.
    bool FireAt(float height) {
        const WorldView& views = match->Services().Get<WorldView>();
        const glm::vec3 place = views.Get(straw)->Position() + glm::vec3(0, height, 0);
        const glm::vec2 pixel(engine.stage.MainCamera()->GetView().ToScreen(place));
        const glm::vec2 screen = engine.stage.screen.size;
        if (pixel.x < 0 || pixel.y < 0 || pixel.x > screen.x || pixel.y > screen.y) return false;
        counter.shots = counter.hits = 0;
        Point(WindowEvent::Kind::PointerMove, pixel);
        Point(WindowEvent::Kind::PointerDown, pixel);
        Run(1.8);
        Point(WindowEvent::Kind::PointerUp, pixel);
        Run(1.2);
        return true;
    }
};

TEST(Aim, WhoRestsThePointerOnSomebodyHitsHim) {
    constexpr float kBody = 0.9f, kHead = 1.7f;
    Marksman range;
    const FVector target = range.straw->Position();
    int tried = 0, missed = 0, outOfSight = 0;
    for (int degrees = 0; degrees < 360; degrees += 45) {
        const float angle = glm::radians(static_cast<float>(degrees));
        for (const float distance : {2.0f, 5.0f, 9.0f}) {
            const FVector place = target + FVector::FromUnreliable(std::cos(angle) * distance,
                                                                   std::sin(angle) * distance);
            for (const float height : {kBody, kHead}) {
                for (const bool hasWalked : {false, true}) {
                    const FVector start = hasWalked ? place - FVector::FromWhole(5, 0) : place;
                    range.PutHero(start);
                    if (hasWalked) {
                        range.Hold(Key::D, true);
                        for (int i = 0; i < 90 && range.Hero().Position().X() < place.X(); ++i) {
                            range.Run(0.01);
                        }
                        range.Hold(Key::D, false);
                        range.Run(0.01);
                    }
                    if (!range.FireAt(height)) {
                        ++outOfSight;
                        continue;
                    }
                    ++tried;
                    const auto [shots, hits] = std::pair(range.counter.shots, range.counter.hits);
                    missed += shots - hits;
                    EXPECT_GT(shots, 1);
                    EXPECT_EQ(hits, shots) << degrees << " degrees, " << distance << " away, at "
                                           << height << (hasWalked ? ", after a walk" : "");
                }
            }
        }
    }
    std::cout << tried << " places, " << missed << " missed, " << outOfSight << " out of sight\n";
    EXPECT_GT(tried, 60);
}

}  // namespace
}  // namespace grindle
