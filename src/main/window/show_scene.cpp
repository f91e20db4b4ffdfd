#include "main/window/show_scene.h"

#include "devtools/samples/sample_scenes.h"
#include "gameui/root/game_root_ui.h"
#include "main/options.h"
#include "main/program/game_program.h"
#include "main/window/game_window.h"

namespace grindle {

void ShowScene(const Options& options) {
    const bool isCharacters = *options.scene == "characters";
    if (!isCharacters && *options.scene != "effects") {
        throw UsageError("There is no scene " + *options.scene +
                         ". Choose \"characters\" or \"effects\".");
    }
    GameProgram program({}, MatchServices());
    GameWindow window(program, options.screenshot.has_value(), options.PictureSize());
    program.scopes.App()->Get<GameRootUI>();  // tells buttons of clicks
    program.engine.scenes.Load(isCharacters ? kCharacterLoadTest : kEffectBrowser);
    if (options.screenshot)
        return window.TakePicture(*options.screenshot, options.after.value_or(1));
    window.Run([&] {
        if (program.engine.input.Pressed(Key::Escape)) program.engine.application.Quit();
    });
}

}  // namespace grindle
