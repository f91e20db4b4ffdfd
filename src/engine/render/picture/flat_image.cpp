/*
 * Packs a picture as its width, its height and a sized block of five-byte runs: a length less one,
 * then red, green, blue and alpha. Runs pass over the ends of rows, and reading throws unless they
 * fill the picture.
 */
#include "engine/render/picture/flat_image.h"

#include <algorithm>
#include <cstring>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

constexpr size_t kLongest = 256;  // pixels of a run, whose length less one takes a byte
constexpr size_t kRun = 1 + sizeof(Colour32);
constexpr int kLargest = 1 << 14;  // pixels of a side

}  // namespace

void WriteFlatImage(const Image& image, BufferIO& output) {
    std::vector<uint8_t> runs;
    for (auto at = image.pixels.begin(); at != image.pixels.end();) {
        // The limit keeps the stored length within a byte: 300 equal pixels become runs of 256 and
        // 44, stored as 255 and 43.
        const auto most = std::min<ptrdiff_t>(kLongest, image.pixels.end() - at);
        const auto end = std::find_if(at, at + most, [&](Colour32 pixel) { return pixel != *at; });
        runs.push_back(static_cast<uint8_t>(end - at - 1));
        runs.insert(runs.end(), {at->r, at->g, at->b, at->a});
        at = end;
    }
    output.Write(image.width);
    output.Write(image.height);
    output.WriteSized(runs);
}

Image ReadFlatImage(BufferIO& input) {
    const int width = input.ReadInt();
    const int height = input.ReadInt();
    const BufferIO runs = input.ReadView(input.ReadUint());
    const auto isSide = [](int side) { return side > 0 && side <= kLargest; };
    // Tested before the image is made, because the sides decide how much memory it takes.
    if (!isSide(width) || !isSide(height)) throw Error("This picture has no size.");
    Image image(width, height);
    auto pixel = image.pixels.begin();
    const std::span<const uint8_t> bytes = runs.Unread();
    for (size_t at = 0; at + kRun <= bytes.size(); at += kRun) {
        const ptrdiff_t length = bytes[at] + 1;
        // A longer run than there is room for would write past the pixels. If the picture is still
        // short at this point, the check below throws.
        if (image.pixels.end() - pixel < length) break;
        Colour32 colour;
        std::memcpy(&colour, &bytes[at + 1], sizeof colour);
        pixel = std::fill_n(pixel, length, colour);
    }
    if (pixel != image.pixels.end()) throw Error("This picture is not whole.");
    return image;
}

}  // namespace grindle
