#include "main/window/edit_scene.h"

#include <optional>

#include "devtools/leveleditor/level_editor.h"
#include "main/options.h"
#include "main/program/game_program.h"
#include "main/window/game_window.h"

namespace grindle {

void EditScene(const Options& options) {
    GameProgram program({}, MatchServices());
    std::optional<LevelEditor> editor;
    try {
        editor.emplace(*program.scopes.App(), *options.edit);
    } catch (const ArgumentError& error) {
        throw UsageError(error.what());
    }
    GameWindow window(program, options.screenshot.has_value(), options.PictureSize());
    if (options.screenshot) {
        window.TakePicture(*options.screenshot, options.after.value_or(1));
    } else {
        window.Run([&] {
            std::erase_if(program.engine.input.incoming, [&](const WindowEvent& event) {
                return event.kind == WindowEvent::Kind::Quit && !editor->MayClose();
            });
        });
    }
}

}  // namespace grindle
