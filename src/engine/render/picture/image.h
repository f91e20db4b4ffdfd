#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/render/colour.h"

namespace grindle {

// Pixels in memory, the top row first.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<Colour32> pixels;

    Image() = default;
    Image(int w, int h, Colour32 fill = {0, 0, 0, 0})
        : width(w), height(h), pixels(static_cast<size_t>(w) * h, fill) {}

    Colour32& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    Colour32 At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }
};

// The picture half as wide and high, but at least a pixel; each pixel is what four were.
Image Halved(const Image& image);

// Reads a PNG or JPEG file's content; nothing when it is neither or broken.
std::optional<Image> DecodeImage(std::span<const uint8_t> file);

// Writes a PNG file; throws when that fails.
void WritePng(const Image& image, const std::string& path);

}  // namespace grindle
