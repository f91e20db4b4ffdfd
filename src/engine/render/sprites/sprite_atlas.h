#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/render/rect.h"
#include "engine/render/text/font.h"

namespace grindle {

// One picture with everything that sprites are cut from: a disc, and the characters of the font as
// they are needed. It holds distances to the outline, so shapes stay crisp at any size, and because
// all share it, a whole HUD is drawn in one go. Places are in pixels: the picture grows downwards,
// and what is in it never moves.
class SpriteAtlas {
  public:
    explicit SpriteAtlas(const Font& font);

    const Font& TextFont() const { return font_; }

    struct Character {
        Rect shape;  // from the pen on the baseline, in ems, y upwards; empty for a blank
        Rect place;  // min is the upper left corner
    };
    const Character& Find(char32_t character);

    // The disc: 1 in its centre, 0.5 on its outline and falling on evenly to kDiscReach radii.
    static constexpr float kDiscRadius = 40;
    static constexpr float kDiscReach = 1.5f;
    static constexpr glm::vec2 kDiscCentre{kDiscRadius * kDiscReach};

    static constexpr int kWidth = 1024;
    int Height() const { return static_cast<int>(pixels_.size()) / kWidth; }
    const std::vector<uint8_t>& Pixels() const { return pixels_; }
    // Counts the changes of the pixels.
    int Version() const { return version_; }

  private:
    Character Add(const Font::Glyph& glyph);
    glm::ivec2 Reserve(int width, int height);

    const Font& font_;
    std::vector<uint8_t> pixels_;
    std::unordered_map<char32_t, Character> characters_;
    glm::ivec2 next_{0};  // where the next picture goes
    int rowHeight_ = 0;
    int version_ = 0;
};

}  // namespace grindle
