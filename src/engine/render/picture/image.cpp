/*
 * Halves pictures, and decodes and writes them with SDL_image. Both directions go through an SDL
 * surface in RGBA32, whose bytes lie in the same order as those of Colour32, so rows are copied or
 * lent without conversion. A unique_ptr frees each surface on every way out.
 */
#include "engine/render/picture/image.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface Load(std::span<const uint8_t> file, SDL_Surface* (*read)(SDL_RWops*)) {
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    SDL_Surface* loaded = source ? read(source) : nullptr;
    // The loaders of SDL_image that are passed in leave the source open, so it is closed here
    // whether or not the reading worked.
    if (source) SDL_RWclose(source);
    return Surface(loaded, &SDL_FreeSurface);
}

// The 2 rounds to the nearest value: 1, 1, 0 and 0 give (2 + 2) / 4 = 1 instead of 0.
uint8_t Mean(int a, int b, int c, int d) {
    return static_cast<uint8_t>((a + b + c + d + 2) / 4);
}

}  // namespace

Image Halved(const Image& image) {
    Image half(std::max(image.width / 2, 1), std::max(image.height / 2, 1));
    // For a side of one pixel the offset is 0, so that pixel is averaged with itself and nothing
    // past the edge is read. Of a longer odd side the last pixel is left out: five columns become
    // two, made of the first four.
    const int right = image.width > 1;  // where the neighbours lie
    const int below = image.height > 1 ? image.width : 0;
    for (int y = 0; y < half.height; ++y) {
        const Colour32* from = &image.pixels[static_cast<size_t>(2 * y) * image.width];
        Colour32* to = &half.At(0, y);
        for (int x = 0; x < half.width; ++x, from += 2, ++to) {
            const Colour32 a = from[0], b = from[right], c = from[below], d = from[below + right];
            *to = {Mean(a.r, b.r, c.r, d.r), Mean(a.g, b.g, c.g, d.g), Mean(a.b, b.b, c.b, d.b),
                   Mean(a.a, b.a, c.a, d.a)};
        }
    }
    return half;
}

std::optional<Image> DecodeImage(std::span<const uint8_t> file) {
    if (file.size() < 4) return std::nullopt;
    // A JPEG begins with these two bytes. All else is tried as a PNG, whose loader turns down what
    // is none.
    const bool jpeg = file[0] == 0xFF && file[1] == 0xD8;
    const Surface loaded = Load(file, jpeg ? IMG_LoadJPG_RW : IMG_LoadPNG_RW);
    if (!loaded) return std::nullopt;
    const Surface rgba(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0),
                       &SDL_FreeSurface);
    if (!rgba) return std::nullopt;

    Image image(rgba->w, rgba->h);
    for (int y = 0; y < image.height; ++y) {
        // Copied row by row, because a surface may pad its rows: the pitch can be more than the
        // width in bytes.
        std::memcpy(&image.At(0, y), static_cast<const uint8_t*>(rgba->pixels) + y * rgba->pitch,
                    image.width * sizeof(Colour32));
    }
    return image;
}

void WritePng(const Image& image, const std::string& path) {
    // The surface borrows the pixels, so the image has to outlive it. SDL asks for a pointer that
    // is not const, but saving only reads.
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(
            const_cast<Colour32*>(image.pixels.data()), image.width, image.height, 32,
            image.width * static_cast<int>(sizeof(Colour32)), SDL_PIXELFORMAT_RGBA32),
        &SDL_FreeSurface);
    if (!surface || IMG_SavePNG(surface.get(), path.c_str()) != 0) {
        throw Error("Cannot write the picture " + path + ": " + SDL_GetError());
    }
}

}  // namespace grindle
