/*
 * Runs the game in a window, or without a display as far as a picture. Names are checked before
 * the program and window are built. For a wanted match, Launch is set on StartUp before
 * ForceRestart, which begins the start that reads it.
 */
#include "main/flow/play_game.h"

#include "main/flow/start_up.h"
#include "main/flow/straight_into_match.h"
#include "main/options.h"
#include "main/program/game_program.h"
#include "main/window/game_window.h"
#include "match/level_scene.h"
#include "match/runtime/level_runner.h"

namespace grindle {

void PlayGame(const Options& options, const std::filesystem::path& dataFolder) {
    CheckNames(options);
    const std::shared_ptr<void> quit = options.screenshot ? nullptr : Window::AwaitQuit();
    GameProgram program({.signsIn = true}, ServicesAt(options.connect), dataFolder);
    GameWindow window(program, options.screenshot.has_value(), options.PictureSize());
    auto& start = program.scopes.App()->Get<StartUp>();
    if (options.WantsMatch()) {
        start.Launch = [&, isFirst = true](Container& session) mutable {
            // Only the first start leads into the match; after a restart the player gets the
            // ordinary login.
            if (std::exchange(isFirst, false)) {
                return GoStraightIntoMatch(program, session, options);
            }
            session.Get<LoginSignal>().Dispatch();
        };
    }
    start.ForceRestart();
    // A hero is chosen for a picture, too: nobody is there to do so.
    const auto choose = [&, isWaiting = options.hero || options.screenshot]() mutable {
        // Tries again at each call until TakeWantedHero reports a match, and does nothing from
        // then on.
        if (isWaiting) isWaiting = !TakeWantedHero(program, options);
    };
    if (!options.screenshot) return window.Run(choose);
    window.TakePicture(*options.screenshot, options.after.value_or(20), choose);
    auto* match = program.engine.scenes.FindFirst<LevelScene>();
    if (match && match->Runner().MirroredFrames() < 0) {
        throw Error("The views have changed the match.");
    }
}

}  // namespace grindle
