#include "engine/render/text/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_MODULE_H

#include <utility>

#include "foundation/bytes/buffer_io.h"
#include "foundation/core/errors.h"
#include "foundation/text/unicode.h"

namespace grindle {
namespace {

Font::Glyphs ReadGlyphs(std::span<const uint8_t> packed) {
    Font::Glyphs glyphs;
    BufferIO input(packed);
    while (input.Available() > 0) {
        Font::Glyph& glyph = glyphs[input.ReadUint()];
        for (int* number : {&glyph.width, &glyph.height, &glyph.left, &glyph.top}) {
            *number = input.ReadInt();
        }
        glyph.field = input.ReadSizedBytes();
    }
    return glyphs;
}

}  // namespace

std::vector<uint8_t> Font::Pack(const Glyphs& glyphs) {
    BufferIO output;
    for (const auto& [character, glyph] : glyphs) {
        output.Write(uint32_t{character});
        for (const int number : {glyph.width, glyph.height, glyph.left, glyph.top}) {
            output.Write(number);
        }
        output.WriteSized(glyph.field);
    }
    return output.GetBytes(0);
}

Font::Font(std::vector<uint8_t> file, std::span<const uint8_t> glyphs)
    : file_(std::move(file)), drawn_(ReadGlyphs(glyphs)) {
    if (FT_Init_FreeType(&library_) != 0) throw Error("The font library does not start.");
    FT_Int reach = kReach;
    FT_Property_Set(library_, "bsdf", "spread", &reach);
    if (FT_New_Memory_Face(library_, file_.data(), static_cast<FT_Long>(file_.size()), 0, &face_) !=
        0) {
        FT_Done_FreeType(library_);
        throw ArgumentError("This is no font.");
    }
    FT_Set_Pixel_Sizes(face_, 0, kEmPixels);
    const auto em = static_cast<float>(face_->units_per_EM);
    ascent_ = face_->ascender / em;
    descent_ = -face_->descender / em;
    lineHeight_ = face_->height / em;
}

Font::~Font() {
    FT_Done_Face(face_);
    FT_Done_FreeType(library_);
}

bool Font::Has(char32_t character) const {
    return FT_Get_Char_Index(face_, character) != 0;
}

bool Font::CanWrite(std::string_view text) const {
    while (!text.empty()) {
        if (!Has(NextCharacter(text))) return false;
    }
    return true;
}

float Font::Advance(char32_t character) const {
    const auto [entry, fresh] = advances_.try_emplace(character, 0.0f);
    if (fresh) {
        FT_Fixed units = 0;
        FT_Get_Advance(face_, FT_Get_Char_Index(face_, character), FT_LOAD_NO_SCALE, &units);
        entry->second = static_cast<float>(units) / face_->units_per_EM;
    }
    return entry->second;
}

float Font::Kerning(char32_t first, char32_t second) const {
    if (!first || !FT_HAS_KERNING(face_)) return 0;
    FT_Vector closer;
    FT_Get_Kerning(face_, FT_Get_Char_Index(face_, first), FT_Get_Char_Index(face_, second),
                   FT_KERNING_UNSCALED, &closer);
    return static_cast<float>(closer.x) / face_->units_per_EM;
}

float Font::Width(std::string_view text) const {
    float width = 0;
    char32_t before = 0;
    while (!text.empty()) {
        const char32_t character = NextCharacter(text);
        width += Kerning(before, character) + Advance(character);
        before = character;
    }
    return width;
}

Font::Glyph Font::Draw(char32_t character) const {
    Glyph glyph;
    // A letter's distance field is made from its drawn pixels, many times faster than from the
    // curves.
    if (FT_Load_Char(face_, character, FT_LOAD_RENDER | FT_LOAD_NO_HINTING) != 0 ||
        face_->glyph->bitmap.width == 0 || FT_Render_Glyph(face_->glyph, FT_RENDER_MODE_SDF) != 0) {
        return glyph;
    }
    const FT_Bitmap& bitmap = face_->glyph->bitmap;
    glyph.width = static_cast<int>(bitmap.width);
    glyph.height = static_cast<int>(bitmap.rows);
    glyph.left = face_->glyph->bitmap_left;
    glyph.top = face_->glyph->bitmap_top;
    glyph.field.reserve(static_cast<size_t>(bitmap.width) * bitmap.rows);
    for (int y = 0; y < glyph.height; ++y) {
        const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
        glyph.field.insert(glyph.field.end(), row, row + glyph.width);
    }
    return glyph;
}

}  // namespace grindle
