// Films a prototype, with all that is heard of it, or takes a picture of what its camera sees:
//
//     clipmaker PROTOTYPE SECONDS FILE.ogv
//     clipmaker PROTOTYPE WIDTHxHEIGHT FILE.jpg
//
// A film lies on a canvas of 640 by 360 pixels, and its sequencers play.

#include <SDL_image.h>

#include <cmath>
#include <iostream>

#include "clipmaker/clip_writer.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/stage_components.h"
#include "engine/render/stage/stage_painter.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/graphics/icon_sheet.h"
#include "engine/ui/ui_components.h"
#include "engine/window/window.h"
#include "foundation/core/errors.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/platform/packed_resources.h"
#include "uikit/uikit_components.h"

namespace grindle {
namespace {

// All that draws a prototype.
struct Studio {
    // The engine keeps the addresses of the font and the icons, so a Studio has to stay where it
    // was built. Component types are registered before Place looks for a prototype.
    explicit Studio(glm::ivec2 size) : window({.size = size, .offscreen = true, .samples = 4}) {
        RegisterStageComponents(prototypes);
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
        engine.stage.screen = window.GetScreen();
        engine.ui.font = &font;
        engine.ui.icons = &icons;
        engine.audio.SetBook(SoundBook(resources.ReadText("sounds/sounds")));
    }
    // Film hangs its subject below a canvas, Photograph passes null and has none. An unknown name
    // throws, and main prints the message.
    void Place(const char* prototype, SceneObject* parent) {
        SceneObject* subject = prototypes.Find(prototype);
        if (!subject) throw Error("There is no such prototype.");
        engine.Instantiate(*subject, parent);
    }
    // Time moves on before the stage is drawn, so even the first picture shows the prototype one
    // step after its start.
    Image TakePicture(double secondsLater) {
        engine.RunFrame(secondsLater);
        painter.Draw(engine.stage, static_cast<float>(engine.time.game));
        return painter.GetRenderer().Read();
    }

    // Members are built in this order and destroyed in reverse: the resources come before all that
    // is read from them, and the engine goes before the font and icons that it points to.
    Window window;
    const PackedResources resources;
    const Font font{resources.Read("fonts/Lato-Black").value()};
    const IconSheet icons{resources.Read("icons").value()};
    Prototypes prototypes{resources};
    Engine engine;
    StagePainter painter{font};
};

void Film(const char* prototype, double seconds, const char* file) {
    constexpr int kWidth = 640, kHeight = 360, kPictures = 24;
    Studio studio({kWidth, kHeight});
    Engine& engine = studio.engine;
    engine.audio.heard = true;  // by the film
    SceneObject& top = engine.Create("film");
    top.Add<UiRect>();
    top.Add<Canvas>();
    studio.Place(prototype, &top);

    ClipWriter clip(kWidth, kHeight, kPictures);
    std::vector<float> sound;
    std::vector<float> stereo(2 * kSampleRate / kPictures);
    // Rounds to whole pictures: 2.5 seconds make 60 of them, 0.01 seconds make none.
    for (int i = 0; i < std::lround(seconds * kPictures); ++i) {
        clip.Add(studio.TakePicture(1.0 / kPictures));
        // Sound is mixed after the frame has run, one picture's length at a time, so that it keeps
        // step with the pictures.
        engine.audio.mixer.Mix(stereo.data(), stereo.size() / 2);
        // Left and right alternate in the buffer; their mean is the one channel that Finish takes.
        for (size_t j = 0; j < stereo.size(); j += 2) {
            sound.push_back((stereo[j] + stereo[j + 1]) / 2);
        }
    }
    WriteFileSafely(file, clip.Finish(sound));
}

void WriteJpg(Image picture, const char* file) {
    constexpr int kQuality = 88;
    // The surface borrows these pixels without copying them, so the picture must outlive it.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        picture.pixels.data(), picture.width, picture.height, 32,
        picture.width * static_cast<int>(sizeof(Colour32)), SDL_PIXELFORMAT_RGBA32);
    const bool isWritten = surface && IMG_SaveJPG(surface, file, kQuality) == 0;
    // Freed before the throw, so that a failure leaks nothing. SDL takes a null surface here too.
    SDL_FreeSurface(surface);
    if (!isWritten) throw Error("Cannot write the picture.");
}

// Smooth edges: each pixel is the mean of four.
Image Halve(const Image& large) {
    Image half(large.width / 2, large.height / 2);
    for (int y = 0; y < half.height; ++y) {
        for (int x = 0; x < half.width; ++x) {
            // Starting from 2 rounds the mean to the nearest: 10, 10, 11 and 11 give 44 / 4 = 11,
            // where 42 / 4 would be cut to 10.
            glm::ivec3 sum(2);
            for (const int i : {0, 1, 2, 3}) {
                const Colour32 part = large.At(2 * x + i % 2, 2 * y + i / 2);
                sum += glm::ivec3(part.r, part.g, part.b);
            }
            const auto mean = glm::u8vec3(sum / 4);
            half.At(x, y) = {mean.r, mean.g, mean.b};
        }
    }
    return half;
}

void Photograph(const char* prototype, glm::ivec2 size, const char* file) {
    // Drawn at twice the width and height, as Halve makes one pixel of each two by two.
    Studio studio(2 * size);
    studio.Place(prototype, nullptr);
    // These 30 steps pass 1.5 seconds and their pictures are dropped; the one kept is taken at
    // 1.55 seconds.
    for (int i = 0; i < 30; ++i) studio.TakePicture(0.05);  // until fires burn
    WriteJpg(Halve(studio.TakePicture(0.05)), file);
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    if (count != 4) {
        std::cerr << "clipmaker PROTOTYPE SECONDS FILE.ogv\n"
                     "clipmaker PROTOTYPE WIDTHxHEIGHT FILE.jpg\n";
        return 2;
    }
    try {
        glm::ivec2 size;
        // Only a size fills both numbers. "12.5" fills one and is read as seconds, and std::stod
        // throws on what is no number.
        if (std::sscanf(words[2], "%dx%d", &size.x, &size.y) == 2) {
            grindle::Photograph(words[1], size, words[3]);
        } else {
            grindle::Film(words[1], std::stod(words[2]), words[3]);
        }
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
