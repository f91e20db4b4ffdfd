#include "engine/render/picture/image.h"

#include <SDL_image.h>

#include <cstring>
#include <memory>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface Load(std::span<const uint8_t> file, SDL_Surface* (*read)(SDL_RWops*)) {
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    SDL_Surface* loaded = source ? read(source) : nullptr;
    if (source) SDL_RWclose(source);
    return Surface(loaded, &SDL_FreeSurface);
}

}  // namespace

std::optional<Image> DecodeImage(std::span<const uint8_t> file) {
    if (file.size() < 4) return std::nullopt;
    const bool jpeg = file[0] == 0xFF && file[1] == 0xD8;
    const Surface loaded = Load(file, jpeg ? IMG_LoadJPG_RW : IMG_LoadPNG_RW);
    if (!loaded) return std::nullopt;
    const Surface rgba(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0),
                       &SDL_FreeSurface);
    if (!rgba) return std::nullopt;

    Image image(rgba->w, rgba->h);
    for (int y = 0; y < image.height; ++y) {
        std::memcpy(&image.At(0, y), static_cast<const uint8_t*>(rgba->pixels) + y * rgba->pitch,
                    image.width * sizeof(Colour32));
    }
    return image;
}

void WritePng(const Image& image, const std::string& path) {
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
