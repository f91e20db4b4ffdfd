/*
 * Draws an image over a rectangle 100 units wide into a sprite batch and compares the x of each
 * corner vertex, without and with a shear.
 */
#include "uikit/graphics/image_sheared.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/render/sprites/sprite_batch.h"
#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

TEST(ImageSheared, LeansToTheRight) {
    Engine engine;
    auto& image = engine.Create("image").Add<ImageSheared>();
    const Font font(PackedResources().Read("fonts/Lato-Black").value());
    SpriteAtlas atlas(font);
    const auto draw = [&](float shear) {
        SpriteBatch batch(atlas);
        image.SetShear(shear);
        image.Draw(batch, {{-50, -10}, {50, 10}}, {});
        std::vector<float> across;
        for (const SpriteVertex& corner : batch.Vertices()) across.push_back(corner.position.x);
        return across;
    };
    EXPECT_EQ(draw(0), (std::vector<float>{-50, -50, 50, 50}));
    // The second corner goes right and the last one left by 20, which is 0.2 of the width of 100,
    // so the leaning shape stays between -50 and 50.
    EXPECT_EQ(draw(0.2f), (std::vector<float>{-50, -30, 50, 30}));
}

}  // namespace
}  // namespace grindle
