/*
 * Keeps one picture of distance values and fills it row after row. The constructor puts in the
 * disc and the glyphs that the font has drawn already; Find adds others when they are first asked
 * for. Reserve hands out the room and lengthens the picture, whose fixed width keeps old pixels in
 * their place. Each reservation raises the version, by which a copy can be known to be out of
 * date.
 */
#include "engine/render/sprites/sprite_atlas.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace grindle {

SpriteAtlas::SpriteAtlas(const Font& font) : font_(font) {
    const int side = static_cast<int>(2 * kDiscRadius * kDiscReach);
    const glm::ivec2 corner = Reserve(side, side);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const float away = glm::length(glm::vec2(x + 0.5f, y + 0.5f) - kDiscCentre);
            // Half a radius from the centre, at 20 pixels, the value is 1 - 0.5 * 20 / 40 = 0.75,
            // which is stored as 191.
            const float value = 1 - 0.5f * away / kDiscRadius;
            pixels_[(corner.y + y) * kWidth + corner.x + x] =
                static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
        }
    }
    for (const auto& [character, glyph] : font.Drawn()) characters_.emplace(character, Add(glyph));
}

glm::ivec2 SpriteAtlas::Reserve(int width, int height) {
    if (next_.x + width > kWidth) {
        next_ = {0, next_.y + rowHeight_};
        rowHeight_ = 0;
    }
    const glm::ivec2 corner = next_;
    next_.x += width;
    rowHeight_ = std::max(rowHeight_, height);
    int rows = std::max(Height(), 256);
    while (rows < corner.y + height) rows *= 2;
    // This may move the memory, so iterators into the pixels have to be taken after Reserve, as
    // Add does.
    pixels_.resize(static_cast<size_t>(rows) * kWidth);
    ++version_;
    return corner;
}

const SpriteAtlas::Character& SpriteAtlas::Find(char32_t character) {
    // All that the font lacks share one box: others may write in any script, and the picture must
    // not outgrow what graphics cards take. No font has this character.
    constexpr char32_t kMissing = 0xFFFF;
    // The returned reference stays valid when more characters come in, since an unordered_map does
    // not move its elements.
    const auto known = characters_.find(character);
    if (known != characters_.end()) return known->second;
    // The first test lets kMissing itself through to be drawn, or this call would repeat without
    // end.
    if (character != kMissing && !font_.Has(character)) return Find(kMissing);
    return characters_.emplace(character, Add(font_.Draw(character))).first->second;
}

SpriteAtlas::Character SpriteAtlas::Add(const Font::Glyph& glyph) {
    // A blank gets empty rectangles and takes no room in the picture.
    if (glyph.field.empty()) return {};
    const glm::ivec2 corner = Reserve(glyph.width, glyph.height);
    for (int y = 0; y < glyph.height; ++y) {
        std::copy_n(glyph.field.begin() + y * glyph.width, glyph.width,
                    pixels_.begin() + (corner.y + y) * kWidth + corner.x);
    }
    const glm::vec2 size(glyph.width, glyph.height);
    const glm::vec2 lower(glyph.left, glyph.top - glyph.height);
    return {{lower / float{Font::kEmPixels}, (lower + size) / float{Font::kEmPixels}},
            Rect::At(corner, size)};
}

}  // namespace grindle
