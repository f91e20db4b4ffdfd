/*
 * Packs a sheet of drawn icons into bytes and unpacks them into sprites that share one texture.
 * Pack and the constructor mirror each other: size, count, each name with its corner, and the
 * image last, so their order must change together.
 */
#include "engine/ui/graphics/icon_sheet.h"

#include "engine/render/picture/flat_image.h"

namespace grindle {

std::vector<uint8_t> IconSheet::Pack(const Drawn& drawn) {
    BufferIO output;
    output.Write(drawn.size);
    output.Write(static_cast<uint32_t>(drawn.corners.size()));
    for (const auto& [name, corner] : drawn.corners) {
        output.Write(name);
        output.Write(corner.x);
        output.Write(corner.y);
    }
    WriteFlatImage(drawn.sheet, output);
    return output.GetBytes(0);
}

IconSheet::IconSheet(std::span<const uint8_t> packed) {
    BufferIO input(packed);
    const int size = input.ReadInt();
    std::vector<std::pair<std::string, glm::ivec2>> corners(input.ReadUint());
    for (auto& [name, corner] : corners) {
        name = input.ReadString();
        corner.x = input.ReadInt();
        corner.y = input.ReadInt();
    }
    const auto texture = std::make_shared<Texture>(ReadFlatImage(input));
    const glm::vec2 sheet(texture->Width(), texture->Height());
    for (const auto& [name, corner] : corners) {
        // Pixels become fractions of the sheet: an icon of 64 at (64, 128) on a sheet of 256 gets
        // the part from (0.25, 0.5) to (0.5, 0.75).
        const Rect part{glm::vec2(corner) / sheet, glm::vec2(corner + size) / sheet};
        icons_.emplace(name, std::make_shared<Sprite>(Sprite{texture, part}));
    }
}

std::shared_ptr<const Sprite> IconSheet::Find(std::string_view name) const {
    const auto found = icons_.find(name);
    return found == icons_.end() ? nullptr : found->second;
}

}  // namespace grindle
