// Films a prototype, with all that is heard of it:
//
//     clipmaker PROTOTYPE SECONDS FILE.ogv
//
// The prototype lies on a canvas of 640 by 360 pixels, and its sequencers play.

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

void Film(const char* prototype, double seconds, const char* file) {
    constexpr int kWidth = 640, kHeight = 360, kPictures = 24;
    Window window({.size = {kWidth, kHeight}, .offscreen = true, .samples = 4});
    const PackedResources resources;
    const Font font(resources.Read("fonts/Lato-Black").value());
    const IconSheet icons(resources.ReadText("icons/icons"));
    Prototypes prototypes(resources);
    RegisterStageComponents(prototypes);
    RegisterUiComponents(prototypes);
    RegisterUiKitComponents(prototypes);

    Engine engine;
    engine.stage.screen = window.GetScreen();
    engine.ui.font = &font;
    engine.ui.icons = &icons;
    engine.audio.SetBook(SoundBook(resources.ReadText("sounds/sounds")));
    engine.audio.heard = true;  // by the film
    StagePainter painter(font);
    SceneObject& top = engine.Create("film");
    top.Add<UiRect>();
    top.Add<Canvas>();
    SceneObject* subject = prototypes.Find(prototype);
    if (!subject) throw Error("There is no such prototype.");
    engine.Instantiate(*subject, &top);

    ClipWriter clip(kWidth, kHeight, kPictures);
    std::vector<float> sound;
    std::vector<float> stereo(2 * kSampleRate / kPictures);
    for (int i = 0; i < std::lround(seconds * kPictures); ++i) {
        engine.RunFrame(1.0 / kPictures);
        painter.Draw(engine.stage, static_cast<float>(engine.time.game));
        clip.Add(painter.GetRenderer().Read());
        engine.audio.mixer.Mix(stereo.data(), stereo.size() / 2);
        for (size_t j = 0; j < stereo.size(); j += 2) {
            sound.push_back((stereo[j] + stereo[j + 1]) / 2);
        }
    }
    WriteFileSafely(file, clip.Finish(sound));
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    if (count != 4) {
        std::cerr << "clipmaker PROTOTYPE SECONDS FILE.ogv\n";
        return 2;
    }
    try {
        grindle::Film(words[1], std::stod(words[2]), words[3]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
