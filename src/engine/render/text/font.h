#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

struct FT_LibraryRec_;
struct FT_FaceRec_;

namespace grindle {

// The measures and the shapes of a typeface. All lengths are in ems: times the font size they are
// pixels. Needs no window.
class Font {
  public:
    // Takes the content of a font file, and glyphs that were packed; throws when they are none.
    explicit Font(std::vector<uint8_t> file, std::span<const uint8_t> glyphs = {});
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    float Ascent() const { return ascent_; }          // from the baseline up
    float Descent() const { return descent_; }        // from the baseline down
    float LineHeight() const { return lineHeight_; }  // from baseline to baseline

    // Whether the font has a letter of its own for a character, or for all of a text.
    bool Has(char32_t character) const;
    bool CanWrite(std::string_view text) const;
    float Advance(char32_t character) const;
    // How much closer the second character stands to the first than their advances say.
    float Kerning(char32_t first, char32_t second) const;
    // The width of one line without markup.
    float Width(std::string_view text) const;

    // A character as a distance field: 0.5 on the outline, more inside, reaching 0 and 1 kReach
    // pixels away from it, when an em has kEmPixels.
    struct Glyph {
        int width = 0;
        int height = 0;
        int left = 0;  // of the first column, from the pen
        int top = 0;   // of the first row, from the baseline up
        std::vector<uint8_t> field;
    };
    static constexpr int kEmPixels = 40;
    static constexpr int kReach = 6;
    Glyph Draw(char32_t character) const;

    // Glyphs that nearly every text needs take long to draw, so the build does it
    // (tools/glyphdrawer).
    using Glyphs = std::map<char32_t, Glyph>;
    static std::vector<uint8_t> Pack(const Glyphs& glyphs);
    const Glyphs& Drawn() const { return drawn_; }

  private:
    std::vector<uint8_t> file_;
    Glyphs drawn_;
    FT_LibraryRec_* library_ = nullptr;
    FT_FaceRec_* face_ = nullptr;
    float ascent_ = 0;
    float descent_ = 0;
    float lineHeight_ = 0;
    mutable std::unordered_map<char32_t, float> advances_;
};

}  // namespace grindle
