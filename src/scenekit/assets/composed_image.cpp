/*
 * Decodes a colour picture and, when alpha bytes are given, takes its transparency from the green
 * channel of a second one.
 */
#include "scenekit/assets/composed_image.h"

#include <utility>

#include "foundation/logging/logger.h"

namespace grindle {

namespace {

Image Decode(std::span<const uint8_t> file) {
    std::optional<Image> image = DecodeImage(file);
    if (image) return std::move(*image);
    Logger::Warn("Asset", "Invalid JPEG data");
    return Image(1, 1, {255, 255, 255});
}

}  // namespace

Image ComposeImage(std::span<const uint8_t> colours, std::span<const uint8_t> alpha) {
    Image image = Decode(colours);
    if (alpha.empty()) return image;
    const Image mask = Decode(alpha);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            // The mask is stretched over the picture.
            const int maskX = x * mask.width / image.width;
            // Integer division rounds down and so stays inside the mask: for a picture 4 high and
            // a mask 2 high, y = 3 gives 3 * 2 / 4 = 1.
            const int maskY = y * mask.height / image.height;
            image.At(x, y).a = mask.At(maskX, maskY).g;
        }
    }
    return image;
}

}  // namespace grindle
