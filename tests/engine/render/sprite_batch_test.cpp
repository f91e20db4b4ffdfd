/*
 * Checks how flat shapes become runs, each drawn with one texture and one clip rectangle, and how
 * letters get their places in the atlas. A SpriteBatch stores four vertices for a quad, which the
 * tests read directly, so no window is needed. AppendSeen copies a finished batch into a blank
 * one, leaves out what is hidden and brings quads of a kind together. It may change the order only
 * where shapes do not touch.
 */
#include "engine/render/sprites/sprite_batch.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/support/test_font.h"

namespace grindle {
namespace {

class SpriteBatchTest : public testing::Test {
  protected:
    // Declared before the batch, which is built from it and must go first.
    SpriteAtlas atlas{TestFont()};
    SpriteBatch batch{atlas};
};

TEST_F(SpriteBatchTest, OnlyTexturesAndClipRectanglesBeginANewRun) {
    const Texture picture{Image(2, 2)};
    batch.Box({{0, 0}, {100, 50}}, 8, {});
    batch.Text("Abc", {5, 5}, {});
    batch.Disc({20, 20}, 5, {});
    // Letters, boxes and discs share a run, as none of them brings a texture of its own.
    EXPECT_EQ(batch.Runs().size(), 1u);
    batch.Picture(picture, {{0, 0}, {10, 10}});
    batch.PushClip({{0, 0}, {50, 50}});
    batch.PushClip({{40, 40}, {90, 90}});
    batch.Text("x", {45, 45}, {});
    // Nested rectangles are intersected. The first two leave 40 to 50, and this one has nothing in
    // common with that, so the text under it adds neither quads nor a run.
    batch.PushClip({{60, 60}, {90, 90}});
    batch.Text("cut away", {45, 45}, {});
    batch.PopClip();
    batch.PopClip();
    batch.PopClip();
    batch.Text("x", {45, 45}, {});
    ASSERT_EQ(batch.Runs().size(), 4u);
    EXPECT_EQ(batch.Runs()[1].texture, &picture);
    EXPECT_EQ(batch.Runs()[2].clip, (Rect{{40, 40}, {50, 50}}));
    // With every clip popped the same text needs a fourth run, now without a rectangle.
    EXPECT_EQ(batch.Runs()[3].clip, std::nullopt);
}

TEST_F(SpriteBatchTest, TextEndsWhereItsMeasureSays) {
    const glm::vec2 end = batch.Text("AVATAR: Ünïcödé", {10, 20}, {.size = 20});
    // The font measures for a size of 1, so the width is multiplied by 20 and added to the start.
    EXPECT_FLOAT_EQ(end.x, 10 + 20 * TestFont().Width("AVATAR: Ünïcödé"));
    // Kerning draws this pair together, so widths of single letters cannot simply be added up.
    EXPECT_LT(TestFont().Width("AV"), TestFont().Width("A") + TestFont().Width("V"));
    EXPECT_EQ(TestFont().Width("é"), TestFont().Width("e"));
}

TEST(SpriteAtlas, PackedLettersLookLikeThoseThatAreDrawn) {
    const std::vector<uint8_t> packed = Font::Pack({{U' ', {}}, {U'g', TestFont().Draw(U'g')}});
    const Font font(ReadWholeFile("content/fonts/Lato-Black.ttf").value(), packed);
    SpriteAtlas ahead(font);
    SpriteAtlas late(TestFont());
    // Taken before any letter is looked up: packed letters are there from the start, and finding
    // them must not change the atlas again.
    const int version = ahead.Version();
    for (const char32_t letter : {U'g', U' '}) {
        EXPECT_EQ(ahead.Find(letter).shape, late.Find(letter).shape);
        EXPECT_EQ(ahead.Find(letter).place, late.Find(letter).place);
    }
    // The other atlas draws letters when they are first asked for, so the pixels can be compared
    // only after the loop.
    EXPECT_EQ(ahead.Pixels(), late.Pixels());
    EXPECT_EQ(ahead.Version(), version);
}

// Somebody's message in another script must neither stop the picture nor outgrow it.
TEST(SpriteAtlas, WhatTheFontLacksSharesOneBox) {
    SpriteAtlas atlas(TestFont());
    const Rect box = atlas.Find(U'\u4e00').place;
    EXPECT_NE(box, Rect());
    const int version = atlas.Version();
    // Nearly 17000 letters are asked for. If each took a place of its own the atlas would keep
    // growing; the unchanged version shows that nothing was added.
    for (char32_t letter = U'\u4e01'; letter < U'\u9000'; ++letter) {
        ASSERT_EQ(atlas.Find(letter).place, box);
    }
    EXPECT_EQ(atlas.Version(), version);
}

// Outlines lie below all letters, or each letter would cut a piece off the one before it.
TEST_F(SpriteBatchTest, WideOutlinesLieBelowAllLetters) {
    const Colour navy = Colour::Hex(0x102030);
    batch.Text("la", {0, 0}, {.size = 20, .ink = {.border = navy, .borderWidth = 3}});
    // Two letters give four quads: both outlines first, then both fills.
    ASSERT_EQ(batch.Runs()[0].quads, 4u);
    const auto& corners = batch.Vertices();
    for (size_t quad = 0; quad < 4; ++quad) {
        EXPECT_EQ(corners[4 * quad].fill, Colour32(quad < 2 ? navy : Colour())) << quad;
    }
    // Vertex 8 begins the third quad, the fill of the first letter, which must lie exactly on its
    // outline.
    EXPECT_EQ(corners[8].position, corners[0].position);
}

// Neither a letter below a panel costs anything, nor the part of a cover that lies below it.
TEST_F(SpriteBatchTest, WhatALargePanelHidesIsLeftOut) {
    const auto pixels = [](const SpriteBatch& drawn) {
        float sum = 0;
        for (size_t i = 0; i < drawn.Vertices().size(); i += 4) {
            // The third vertex of a quad lies opposite the first, so their difference is the size
            // of an upright rectangle.
            const glm::vec2 size = drawn.Vertices()[i + 2].position - drawn.Vertices()[i].position;
            sum += size.x * size.y;
        }
        return sum;
    };
    batch.Box({{0, 0}, {1000, 1000}}, 0, {.colour = {0, 0, 0, 0.5f}});
    batch.Text("ab", {400, 400}, {});
    batch.Box({{200, 300}, {800, 700}}, 0, {});
    batch.Text("cd", {400, 400}, {});
    SpriteBatch seen = batch.Blank();
    seen.AppendSeen(batch);
    ASSERT_EQ(seen.Runs().size(), 3u);
    // The panel of 600 by 400 cuts a hole into the cover, which leaves four strips with 760000
    // pixels. The panel's 240000 bring the sum back to a million, and the letters above it fit
    // into the tolerance. "ab" is gone.
    EXPECT_EQ(seen.Runs()[0].quads, 4u) << "around the panel";
    EXPECT_EQ(seen.Runs()[2].quads, 2u);
    EXPECT_NEAR(pixels(seen), 1000 * 1000, 2000) << "each is drawn once";
}

TEST_F(SpriteBatchTest, LinesOfAListAreDrawnTogether) {
    const Texture heart(Image(2, 2));
    for (int line = 0; line < 20; ++line) {
        // Lines are 50 apart and 44 high, so they never touch and may be reordered.
        const glm::vec2 corner(0, line * 50);
        batch.Box(Rect::At(corner, {300, 44}), 8, {});
        batch.Text("Well played!", corner + glm::vec2(10, 10), {});
        batch.Picture(heart, Rect::At(corner + glm::vec2(250, 4), {36, 36}));
    }
    SpriteBatch seen = batch.Blank();
    seen.AppendSeen(batch);
    // Drawn as they came, boxes with text and hearts would alternate in 40 runs. The equal number
    // of vertices shows that joining them loses nothing.
    EXPECT_LE(seen.Runs().size(), 4u);
    EXPECT_EQ(seen.Vertices().size(), batch.Vertices().size());
}

// Whatever is drawn with others of its kind still lies on all that lay below it.
TEST_F(SpriteBatchTest, WhatTouchesKeepsItsOrder) {
    const Texture pictures[] = {Texture(Image(2, 2)), Texture(Image(2, 2))};
    // A fixed seed gives the same shapes in each run of the test.
    std::mt19937 random(7);
    const auto draw = [&](int below) { return static_cast<float>(random() % below); };
    // The number of a shape travels in the blue byte of its colour, so there can be no more than
    // 256.
    constexpr size_t kCount = 250;
    for (size_t i = 0; i < kCount; ++i) {
        const Rect box = Rect::At({draw(400), draw(400)}, {5 + draw(40), 5 + draw(40)});
        const Colour number{0, 0, static_cast<float>(i) / 255, 1};
        const size_t kind = random() % 3;
        if (kind == 2) {
            batch.Box(box, 0, {.colour = number});
        } else {
            batch.Picture(pictures[kind], box, number);
        }
    }
    SpriteBatch seen = batch.Blank();
    seen.AppendSeen(batch);
    ASSERT_EQ(seen.Vertices().size(), kCount * 4);
    EXPECT_LT(seen.Runs().size(), batch.Runs().size() / 2);
    std::vector<Rect> drawn(kCount);
    std::vector<bool> isThere(kCount);
    for (size_t i = 0; i < kCount; ++i) {
        const std::span<const SpriteVertex, 4> quad(&seen.Vertices()[i * 4], 4);
        const size_t number = quad[0].fill.b;
        drawn[number] = SeenPart(quad, {});
        isThere[number] = true;
        // Quads are read in drawing order. If a shape with a higher number is already there and
        // touches this one, the older shape was wrongly drawn on top of it.
        for (size_t later = number + 1; later < kCount; ++later) {
            const bool touches = !drawn[later].Intersection(drawn[number]).Empty();
            EXPECT_FALSE(isThere[later] && touches) << number << " lies on " << later;
        }
    }
}

}  // namespace
}  // namespace grindle
